#include "localserver/calls/Calls.h"

void AddAllCalls(CallTable& table) {
    AddDetailsCalls(table);
    AddAccessCalls(table);
    AddAccountCalls(table);
    AddCarCalls(table);
    AddPurchaseCalls(table);
    AddProgressCalls(table);
    AddContractCalls(table);
    AddActivityCalls(table);
}
