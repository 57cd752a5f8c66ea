/*
 * Starts and stops Firebase, passes on analytics reports and fetches the push token, all in static
 * state that the whole process shares. Activate tears down the previous app before Start builds
 * the next. GetPushToken goes through FetchPushToken, which retries, to TryFetchPushToken, which
 * asks for permission and announces the token. These wait in between, so they compare _activation
 * before and after and drop what a Deactivate has overtaken.
 */
#include "backend/QvrFirebase.h"

#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "foundation/PlatformUtility.h"

static bool IsAndroid() {
    Platform platform;
    return PlatformUtility::TryGetBuildPlatform(platform) && platform == Platform::Android;
}
static bool IsiOS() {
    Platform platform;
    return PlatformUtility::TryGetBuildPlatform(platform) && platform == Platform::iOS;
}

Task<> QvrFirebase::Activate(LocalJsonStorage jsonStorage, bool analytics, AnalyticsOptions options) {
    if (_activating) co_await WaitWhile([] { return _activating; });
    Deactivate();
    D::Log("Activating Firebase with Project ID '{}'", options.projectId);
    _activating = true;
    const auto start = Start(std::move(jsonStorage), analytics, std::move(options));
    // Waits for the end without throwing, so that _activating falls even when Start fails and
    // later callers do not wait forever. The co_await below then passes the failure on.
    co_await start.Ended();
    _activating = false;
    co_await start;
}

Task<> QvrFirebase::Start(LocalJsonStorage jsonStorage, bool analytics, AnalyticsOptions options) {
    // Loaded before _isActive is set, because methods that pass the _isActive check use the file
    // without looking whether it is there.
    _firebaseDataFile = jsonStorage.LoadOrCreate<QvrFirebaseData>(FileName);
    if (co_await Analytics::CheckDependencies() != Analytics::Status::Available) {
        D::Log("Firebase failed to initialise, dependency status: {}", "Unavailable");
        co_return;
    }
    _isActive = true;
    Analytics::CreateApp(options);
    D::Log("Created Firebase App");
    // Without analytics the app stays active, so push tokens still work while reports are dropped.
    if (!analytics) {
        D::Log("Firebase Analytics disabled in remote config");
        co_return;
    }
    _analyticsActive = true;
    Analytics::SetUserProperty("allow_personalized_ads", "false");
    Analytics::SetConsent(ConsentType::AnalyticsStorage, true);
    for (const auto type : {ConsentType::AdStorage, ConsentType::AdUserData, ConsentType::AdPersonalisation})
        Analytics::SetConsent(type, false);
    // Comes last, so that collection starts with the consents already set.
    Analytics::SetCollectionEnabled(true);
    D::Log("Firebase Analytics enabled");
}

void QvrFirebase::Deactivate() {
    if (!_isActive) return;
    D::Log("Deactivating Firebase");
    // Clearing _fetchingToken also releases those who wait in GetPushToken; they get the emptied
    // token.
    _isActive = _tokenFetched = _fetchingToken = false;
    // A fetch begun at 3 finds 4 when it wakes and leaves the new state alone.
    ++_activation;
    _token = {};
    if (std::exchange(_analyticsActive, false)) {
        D::Log("Disabling Firebase Analytics");
        Analytics::SetCollectionEnabled(false);
    }
    D::Log("Disposing Firebase App");
    Analytics::DisposeApp();
}

void QvrFirebase::SetUserId(const std::string& userId) {
    if (IsAnalyticsOn()) Analytics::SetUserId(userId);
}
void QvrFirebase::SetProperty(const std::string& name, const std::string& value) {
    if (IsAnalyticsOn()) Analytics::SetUserProperty(name, value);
}
void QvrFirebase::LogEvent(const std::string& name, Parameters parameters) {
    if (IsAnalyticsOn()) Analytics::LogEvent(name, std::move(parameters));
}

bool QvrFirebase::CanAskForPushPermission() {
    if (!_isActive || (IsAndroid() && !AndroidUtility::CanAskForPermissions())) return false;
    return !_firebaseDataFile->Data.PermissionRequestsBlocked;
}

PushPermissionState QvrFirebase::GetPushPermissionState() {
    if (!_isActive) return PushPermissionState::Unknown;
    const auto& data = _firebaseDataFile->Data;
    // Asked before PermissionRequestsBlocked, which is set after a request whatever the answer, so
    // a granted permission would otherwise read as Blocked.
    if (IsAndroid() ? AndroidUtility::HasPermission(AndroidPermissionPostNotifications) : data.iOSPermsGranted)
        return PushPermissionState::Authorised;
    if (data.PermissionRequestsBlocked) return PushPermissionState::Blocked;
    return CanAskForPushPermission() ? PushPermissionState::NeedToAsk : PushPermissionState::Unknown;
}

Task<> QvrFirebase::RequestPushPermissions(CancelToken ct) {
    if (!_isActive) co_return;
    D::Log("Requesting Firebase Push Permissions...");
    auto& file = *_firebaseDataFile;
    if (IsAndroid())
        co_await AndroidUtility::RequestPermission(AndroidPermissionPostNotifications, ct);
    else
        co_await PushMessages::RequestPermission(ct);
    file.Data.HasAskedForPushPermissions = file.Data.PermissionRequestsBlocked = true;
    // Off Android, a token that arrives counts as the permission.
    if (!IsAndroid()) file.Data.iOSPermsGranted = !(co_await PushMessages::FetchToken()).empty();
    file.Save();
}

Task<> QvrFirebase::TryFetchPushToken(CancelToken ct) {
    const int activation = _activation;
    co_await RequestPushPermissions(ct);
    const QvrFirebasePushToken token{co_await PushMessages::FetchToken()};
    if (activation != _activation) co_return;
    // Also announces an unchanged token if _tokenFetched is false, as on the first fetch of an
    // activation or after RefreshPushToken.
    if (token != _token || !_token.IsAvailable() || !_tokenFetched) {
        _token = token;
        D::Log("Firebase Push token changed/updated");
        OnPushTokenChanged(_token);
    }
    auto& file = *_firebaseDataFile;
    file.Data.PermissionRequestsBlocked = true;
    file.Data.iOSPermsGranted = IsiOS() && _token.IsAvailable();
    file.Save();
    D::Log("Firebase Push Token query complete. Token Available? {}", _token.IsAvailable() ? "True" : "False");
}

Task<> QvrFirebase::FetchPushToken(CancelToken ct) {
    constexpr int mostRetries = 3;
    const int activation = _activation;
    // With retries running from 0 to 3 there are up to four tries and three pauses.
    for (int retries = 0;; ++retries) {
        const auto fetch = TryFetchPushToken(ct);
        co_await fetch.Ended();
        // A failure that a Deactivate has overtaken ends the loop too, unreported.
        if (!fetch.HasFailed() || activation != _activation) co_return fetch.MarkObserved();
        fetch.MarkObserved();
        D::Error("Failed to fetch Firebase Push Token");
        if (retries == mostRetries) {
            // The task ends without failing here, so GetPushToken returns an empty token, and its
            // next caller fetches again.
            _token = {};
            D::Error("Failed to fetch Firebase Push Token after 3 attempts");
            D::Exception(fetch.Failure());
            co_return;
        }
        D::Log("Retrying...");
        co_await Delay(0.5, Clock::Scaled, ct);
    }
}

Task<QvrFirebasePushToken> QvrFirebase::GetPushToken(CancelToken ct) {
    if (!_isActive || (_tokenFetched && _token.IsAvailable())) co_return _token;
    if (_fetchingToken) {
        co_await WaitWhile([] { return _fetchingToken; });
        co_return _token;
    }
    D::Log("Fetching Firebase Push Token...");
    _fetchingToken = true;
    const int activation = _activation;
    const auto fetch = FetchPushToken(ct);
    co_await fetch.Ended();
    // The flag is left as it is, since it may by now belong to a fetch of the next activation.
    if (activation != _activation) {
        fetch.MarkObserved();
        co_return QvrFirebasePushToken{};
    }
    // Falls before the co_await that may throw, or those waiting would never wake.
    _fetchingToken = false;
    co_await fetch;
    _tokenFetched = true;
    co_return _token;
}

Task<> QvrFirebase::RefreshPushToken(CancelToken ct) {
    if (!_isActive) co_return;
    // The old token stays in _token until the new one comes. If a fetch is already running,
    // GetPushToken joins it.
    _tokenFetched = false;
    co_await GetPushToken(ct);
}
