// All calls of the server, by what they are about.
#pragma once
#include "localserver/calls/CallTable.h"

void AddDetailsCalls(
    CallTable& table);                  // before anybody has signed in: who serves, which versions fit, what time it is
void AddAccessCalls(CallTable& table);  // signing in, and the session
void AddAccountCalls(CallTable& table);
