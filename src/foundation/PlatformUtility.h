// Which build of the game this is, as the server knows it.
#pragma once
#include "engine/core/Task.h"
#include "engine/data/Fields.h"

enum class Platform { iOS, Android, Windows, Mac };
ENUM_NAMES(Platform, iOS, Android, Windows, Mac)
TRAVELS_BY_NAME(Platform)

class PlatformUtility {
public:
    // False where the server knows no such platform.
    static bool TryGetBuildPlatform(Platform& platform);
};

// What Android says about itself, and its permissions. Elsewhere there is neither.
class AndroidUtility {
public:
    static std::string BaseOs() { return {}; }
    static std::string Codename() { return {}; }
    static std::string Incremental() { return {}; }
    static int PreviewSdkInt() { return 0; }
    static std::string Release() { return {}; }
    static std::string Sdk() { return {}; }
    static int SdkInt() { return 0; }
    static std::string SecurityPatch() { return {}; }

    static bool CanAskForPermissions() { return false; }
    static bool HasPermission(std::string_view permission) { return false; }
    static Task<bool> RequestPermission(std::string permission, CancelToken ct) { return Finished(false); }
};
