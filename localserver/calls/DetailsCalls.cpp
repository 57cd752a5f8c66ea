#include "engine/services/Build.h"
#include "localserver/calls/Calls.h"

// Parts of a version that differ from the newest one, the most important first.
static VersionFreshness FreshnessOf(const SemVer& version, const SemVer& latest) {
    if (version >= latest) return VersionFreshness::UpToDate;
    if (version.Major != latest.Major) return VersionFreshness::OutdatedMajor;
    return version.Minor != latest.Minor ? VersionFreshness::OutdatedMinor : VersionFreshness::OutdatedPatch;
}

static ValidateResponse Validate(const SemVer& version, const SemVer& latest) {
    ValidateResponse response;
    response.LatestVersion = latest;
    response.Freshness = FreshnessOf(version, latest);
    response.Compatibility = response.Freshness == VersionFreshness::OutdatedMajor ? VersionCompatibility::Incompatible
                                                                                   : VersionCompatibility::Compatible;
    return response;
}

void AddDetailsCalls(CallTable& table) {
    table.Add(Operations::GetServerUtcNow, [](Visitor& visitor) {
        GetServerUtcNowResponse response;
        response.UtcNow = visitor.now;
        return response;
    });
    table.Add(Operations::GetGameServerDetailsForBuild, [](Visitor& visitor, const SemVer&) {
        GameServerDetailsForBuildResponse response;
        response.GameServerName = visitor.service.name;
        response.MaintenanceState = visitor.service.Maintenance();
        for (const auto& [name, platform] : EnumNamesOf(Platform{}))
            response.PlatformDownloads.push_back(
                {{visitor.BaseUri() + visitor.service.packs.Path()}, Platform(platform)});
        return response;
    });
    table.Add(Operations::GetFirebaseConfig,
              [](Visitor&, const SemVer&, Platform) { return FirebaseConfigResponse{}; });
    table.Add(Operations::ValidateBuildVersion,
              [](Visitor&, const SemVer& build) { return Validate(build, SemVer(Build::Version())); });
    // Here content changes from day to day without a new version, and the server's port may, too. So games always ask
    // at the address of now, which costs nothing where they have everything.
    table.Add(Operations::ValidatePackVersion, [](Visitor& visitor, const SemVer&, const SemVer& pack) {
        auto response = Validate(pack, visitor.service.packs.Version());
        if (response.Freshness == VersionFreshness::UpToDate) response.Freshness = VersionFreshness::OutdatedMinor;
        return response;
    });

    // The headers of every answer say the same.
    table.Add(Operations::SyncMaintenanceState, [](Visitor&) { return RestApiResponse{}; });
    table.Add(Operations::GetGameServerDetails, [](Visitor& visitor) {
        GameServerDetailsResponse response;
        response.GameServerDetails = visitor.service.Details();
        return response;
    });
}
