// What the server says about a client's version.
#pragma once
#include "foundation/DateTime.h"
#include "foundation/SemVer.h"

// The three outdated values follow the parts of a version number, so one value also tells which
// part lags behind.
enum class VersionFreshness { Invalid, UpToDate, OutdatedMajor, OutdatedMinor, OutdatedPatch };
ENUM_NAMES(VersionFreshness, Invalid, UpToDate, OutdatedMajor, OutdatedMinor, OutdatedPatch)
TRAVELS_BY_NAME(VersionFreshness)

enum class VersionCompatibility { Invalid, Compatible, Incompatible };
ENUM_NAMES(VersionCompatibility, Invalid, Compatible, Incompatible)
TRAVELS_BY_NAME(VersionCompatibility)

struct VersionCompareResult {
    SemVer CompareVersion;
    SemVer LatestVersion;
    // Freshness and compatibility are separate answers. Both start as Invalid, so a result that
    // nobody filled claims neither.
    VersionFreshness Freshness = VersionFreshness::Invalid;
    VersionCompatibility Compatibility = VersionCompatibility::Invalid;
    bool CompatibilityWillExpire = false;
    DateTime CompatibilityExpireAt = NoDate;

    // Names all six members; a new one has to be added here as well to be among the fields.
    FIELDS(VersionCompareResult, CompareVersion, LatestVersion, Freshness, Compatibility, CompatibilityWillExpire,
           CompatibilityExpireAt)
};
