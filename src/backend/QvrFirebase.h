// The game's one way to the outside service that counts what players do and sends them messages. It is on while the
// details service wants it for this build; what is reported while it is off is dropped.
#pragma once
#include <optional>

#include "app/QvrFirebasePushToken.h"
#include "engine/services/Analytics.h"
#include "gamedata/storage/LocalJsonStorage.h"

enum class PushPermissionState { NeedToAsk, Blocked, Authorised, Unknown };
ENUM_NAMES(PushPermissionState, NeedToAsk, Blocked, Authorised, Unknown)

class QvrFirebase {
public:
    using Parameters = std::vector<AnalyticsParameter>;

    static Task<> Activate(LocalJsonStorage jsonStorage, bool analytics, AnalyticsOptions options);
    static void Deactivate();
    static bool IsActive() { return _isActive; }

    static void SetUserId(const std::string& userId);
    static void SetProperty(const std::string& name, const std::string& value);
    static void LogEvent(const std::string& name, Parameters parameters = {});
    static void LogEvent(const std::string& name, const std::string& paramName, const std::string& paramValue) {
        LogEvent(name, {{paramName, paramValue}});
    }

    static bool CanAskForPushPermission();
    static PushPermissionState GetPushPermissionState();
    static bool AppSettingsOpenSupported() { return false; }
    static void OpenAppSettings() {}
    static Task<> RequestPushPermissions(CancelToken ct);

    // Several who ask at once share one fetch. Empty where the device cannot be reached.
    static Task<QvrFirebasePushToken> GetPushToken(CancelToken ct);
    static Task<> RefreshPushToken(CancelToken ct);
    static inline Event<QvrFirebasePushToken> OnPushTokenChanged;

private:
    // What the game remembers of its questions. The file's name is old: the storage adds another ".json".
    struct QvrFirebaseData {
        bool HasAskedForPushPermissions = false;
        bool PermissionRequestsBlocked = false;  // never ask again
        bool iOSPermsGranted = false;
        FIELDS(QvrFirebaseData, HasAskedForPushPermissions, PermissionRequestsBlocked, iOSPermsGranted)
    };
    static constexpr const char* FileName = "qvr-firebase.json";
    static constexpr const char* AndroidPermissionPostNotifications = "android.permission.POST_NOTIFICATIONS";

    static Task<> Start(LocalJsonStorage jsonStorage, bool analytics, AnalyticsOptions options);
    static bool IsAnalyticsOn() { return _isActive && _analyticsActive; }
    static Task<> FetchPushToken(CancelToken ct);
    static Task<> TryFetchPushToken(CancelToken ct);

    static inline bool _activating = false, _analyticsActive = false, _isActive = false;
    static inline bool _tokenFetched = false, _fetchingToken = false;
    static inline QvrFirebasePushToken _token;
    static inline std::optional<FileHandle<QvrFirebaseData>> _firebaseDataFile;
    static inline int _activation = 0;  // what was fetched for an earlier one is none of the next one's business
};
