// All calls of the server, by what they are about.
#pragma once
#include "localserver/calls/CallTable.h"

using WhichCar = Operations::Car;

void AddDetailsCalls(
    CallTable& table);                  // before anybody has signed in: who serves, which versions fit, what time it is
void AddAccessCalls(CallTable& table);  // signing in, and the session
void AddEmailCalls(CallTable& table);
void AddAccountCalls(CallTable& table);
void AddMailCalls(CallTable& table);
void AddCarCalls(CallTable& table);
void AddPurchaseCalls(CallTable& table);
void AddProgressCalls(CallTable& table);  // missions, milestones, lessons, race passes
void AddContractCalls(CallTable& table);
void AddActivityCalls(CallTable& table);  // races and challenges, driven for contracts
void AddRaceReplayCalls(CallTable& table);
void AddShareCalls(CallTable& table);
void AddDeveloperCalls(CallTable& table);

void AddAllCalls(CallTable& table, bool withDeveloperCalls);
