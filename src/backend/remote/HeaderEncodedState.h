// What every answer of the game server says in its headers: when it closes, and who it is.
#pragma once
#include "backend/wire/ServerState.h"
#include "engine/net/HttpMessage.h"

class HeaderEncodedMaintenanceState {
public:
    bool Synced = false;  // a server has said something
    bool Allowed = false;
    DateTime StartDate = NoDate;

    bool IsMaintenanceScheduled() const;  // still ahead
    bool IsMaintenanceActive() const;
    void SyncFromResponseHeader(const HttpResponse& response);  // what cannot be read changes nothing
};

class HeaderEncodedGameServerDetails {
public:
    bool HasGameServerDetails = false;  // the last answer was complete
    ::GameServerDetails GameServerDetails;

    void SyncFromResponseHeader(const HttpResponse& response);
};
