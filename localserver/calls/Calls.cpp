/*
 * Fills the table group by group. CallTable takes the first entry that matches, so this order
 * decides between paths that overlap.
 */
#include "localserver/calls/Calls.h"

void AddAllCalls(CallTable& table, bool withDeveloperCalls) {
    AddDetailsCalls(table);
    AddAccessCalls(table);
    AddEmailCalls(table);
    AddAccountCalls(table);
    AddMailCalls(table);
    AddCarCalls(table);
    AddPurchaseCalls(table);
    AddProgressCalls(table);
    AddContractCalls(table);
    AddActivityCalls(table);
    AddRaceReplayCalls(table);
    AddShareCalls(table);
    if (withDeveloperCalls) AddDeveloperCalls(table);
}
