/*
 * Takes what the game server says in the headers of an answer into two small states. The
 * maintenance state keeps the last announcement that could be read, so an answer without it
 * changes nothing. The server details follow the latest answer instead: one missing header marks
 * them as unknown.
 */
#include "backend/remote/HeaderEncodedState.h"

#include <strings.h>

#include <charconv>

#include "backend/remote/QvrHttpHeaders.h"
#include "foundation/D.h"
#include "foundation/QvrTime.h"

using Headers = QvrHttpHeaders;

// Takes true or false in any case, or a whole number, where all but zero means true: "1" gives
// true and "0" false. An empty text or a rest behind the digits, as in "1x", throws.
static bool ReadFlag(const std::string& text) {
    if (strcasecmp(text.c_str(), "true") == 0) return true;
    if (strcasecmp(text.c_str(), "false") == 0) return false;
    int number = 0;
    const auto end = text.data() + text.size();
    if (std::from_chars(text.data(), end, number).ptr != end || text.empty())
        throw std::invalid_argument("Not a flag: " + text);
    return number != 0;
}

// At StartDate itself the maintenance still counts as scheduled; it is active from the next tick
// on. Until a first sync both questions are answered with false.
bool HeaderEncodedMaintenanceState::IsMaintenanceScheduled() const {
    return Synced && Allowed && QvrTime::UtcNow() <= StartDate;
}
bool HeaderEncodedMaintenanceState::IsMaintenanceActive() const {
    return Synced && Allowed && QvrTime::UtcNow() > StartDate;
}

void HeaderEncodedMaintenanceState::SyncFromResponseHeader(const HttpResponse& response) {
    const auto& headers = response.headers;
    if (!headers.Has(Headers::MaintenanceAllowedHeader) || !headers.Has(Headers::MaintenanceStartDateHeader)) return;
    const auto allowed = headers.Get(Headers::MaintenanceAllowedHeader);
    const auto startDate = headers.Get(Headers::MaintenanceStartDateHeader);
    // Both values are parsed before a member is assigned, so an exception from either leaves the
    // earlier state whole.
    try {
        const bool isAllowed = ReadFlag(allowed);
        StartDate = FromIso8601(startDate);
        // Compares with the old Allowed, so it must run before the assignment below. Repeated
        // answers of the same kind then log nothing.
        if (isAllowed && !Allowed) D::Warn("Maintenance State Update: Scheduled");
        if (!isAllowed && Allowed) D::Log("Maintenance State Update: Not scheduled");
        Synced = true;
        Allowed = isAllowed;
    } catch (const std::exception&) {
        D::Error("Failed to parse maintenance headers.\n{}: {}\n{}: {}", Headers::MaintenanceAllowedHeader, allowed,
                 Headers::MaintenanceStartDateHeader, startDate);
    }
}

void HeaderEncodedGameServerDetails::SyncFromResponseHeader(const HttpResponse& response) {
    const auto& headers = response.headers;
    HasGameServerDetails = headers.Has(Headers::GameServerNameHeader) &&
                           headers.Has(Headers::GameServerEnvironmentHeader) &&
                           headers.Has(Headers::PackVersionHeader) && headers.Has(Headers::BuildVersionHeader);
    if (!HasGameServerDetails) return;
    GameServerDetails = {.Name = headers.Get(Headers::GameServerNameHeader),
                         .EnvironmentType = EnvironmentType::Development,
                         .BuildVersion = SemVer(headers.Get(Headers::BuildVersionHeader)),
                         .PackVersion = SemVer(headers.Get(Headers::PackVersionHeader))};
    // The header names the environment as text. A name that matches no enum value leaves
    // Development, set above, in place.
    for (const auto& [name, value] : EnumNamesOf(EnvironmentType{}))
        if (name == headers.Get(Headers::GameServerEnvironmentHeader))
            GameServerDetails.EnvironmentType = EnvironmentType(value);
}
