// What a game server says of itself: who it is, when it closes, where its content lies.
#pragma once
#include "foundation/DateTime.h"
#include "foundation/EnvironmentType.h"
#include "foundation/PlatformUtility.h"
#include "foundation/SemVer.h"

struct MaintenanceState {
    bool Allowed = false;  // maintenance is set, running or to come
    DateTime StartDate = NoDate;
    std::string Message;  // for the players; may be empty

    bool IsMaintenanceActiveOrScheduled() const { return Allowed; }
    bool HasMessage() const { return !Message.empty(); }
    FIELDS(MaintenanceState, Allowed, StartDate, Message)
};

struct GameServerDetails {
    std::string Name;
    ::EnvironmentType EnvironmentType = ::EnvironmentType::Development;
    SemVer BuildVersion;  // of the program that it serves
    SemVer PackVersion;   // of the content that it expects

    std::string ToString() const;
    FIELDS(GameServerDetails, Name, EnvironmentType, BuildVersion, PackVersion)
};

// Where the content for one platform can be had: addresses to be tried in turn.
struct PlatformDownload {
    std::vector<std::string> UriOptions;
    ::Platform Platform = ::Platform::iOS;
    FIELDS(PlatformDownload, UriOptions, Platform)
};
