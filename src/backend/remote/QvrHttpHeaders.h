// The headers that the game server and its clients exchange beside the usual ones.
#pragma once

class QvrHttpHeaders {
public:
    static constexpr const char* MaintenanceAllowedHeader = "QVR-Maintenance-Allowed";
    static constexpr const char* MaintenanceStartDateHeader = "QVR-Maintenance-Start-Date";
    static constexpr const char* ErrorHeader = "QVR-Error";
    static constexpr const char* BuildVersionHeader = "QVR-Build-Version";
    static constexpr const char* PackVersionHeader = "QVR-Pack-Version";
    static constexpr const char* PreferredEnvironmentHeader = "QVR-Preferred-Environment";
    static constexpr const char* GameServerNameHeader = "QVR-Game-Server-Name";
    static constexpr const char* GameServerEnvironmentHeader = "QVR-Game-Server-Environment";
    static constexpr const char* ActiveSessionIdHeader = "QVR-Active-Session-Id";
    static constexpr const char* CallIdHeader = "QVR-Call-Id";  // of a call that changes something
};
