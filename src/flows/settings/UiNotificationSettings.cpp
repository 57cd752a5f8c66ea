/*
 * Shows one of five state roots, picked from the push permission and the game's own setting,
 * beside a toggle for each category. The buttons change GameplaySettings or ask for the
 * permission, and the page is drawn anew when the settings report a change. It listens only
 * between OnEnable and OnDisable, and not while Enable is at work, which draws the outcome itself.
 */
#include "flows/settings/UiNotificationSettings.h"

#include "backend/QvrFirebase.h"
#include "flows/notifications/CategoryToggles.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(UiNotificationSettings);

using enum PushPermissionState;

void UiNotificationSettings::Awake() {
    _notificationCategoryToggleTemplate->Owner().SetActive(false);
    _loadingRoot->SetActive(false);
    _openSettingsButton->Owner().SetActive(QvrFirebase::AppSettingsOpenSupported());
    _openSettingsButton->OnClick().Add(this, &QvrFirebase::OpenAppSettings);
    for (const auto& button : {_enableNotificationsButton, _tryAgainButton})
        button->OnClick().Add(this, [this] { Enable().Forget(); });
    _disableNotificationsButton->OnClick().Add(this, [this] {
        GameplaySettings::DisableNotifications();
        _sheenAnimation->Play();
    });
    for (const auto& category : GameDatabase::GetAllElements<NotificationCategoryDefinition>())
        _categoryToggles[category.Get()] = AddCategoryToggle(*_notificationCategoryToggleTemplate, category).Toggle;
}

void UiNotificationSettings::OnEnable() {
    _stateChanged = GameplaySettings::OnDeviceNotificationStateChanged.Subscribe([this](const auto&) {
        if (!_loading) Refresh(false);
    });
    // Changes made while the page was off went unheard, so everything is read again.
    Refresh(true);
}

void UiNotificationSettings::ShowOnly(const Ref<SceneObject>& state) {
    // The state must be one of these five, or none of them stays visible.
    for (const auto& root : {_notificationsDisabledRoot, _notificationsEnabledRoot, _notificationsNotAuthorizedRoot,
                             _failedToEnableNotificationsRoot, _notificationsUnknownRoot})
        root->SetActive(root == state);
    _disabledOverlay->SetActive(state != _notificationsEnabledRoot && state != _notificationsUnknownRoot);
}

void UiNotificationSettings::Refresh(bool instant) {
    const auto permission = QvrFirebase::GetPushPermissionState();
    const bool areOn = GameplaySettings::NotificationsEnabled();
    // The permission outweighs the game's own setting: with notifications on, Blocked still shows
    // the not authorized root and NeedToAsk the disabled one.
    if (permission == Blocked)
        ShowOnly(_notificationsNotAuthorizedRoot);
    else if (permission == NeedToAsk || !areOn)
        ShowOnly(_notificationsDisabledRoot);
    else
        ShowOnly(permission == Authorised ? _notificationsEnabledRoot : _notificationsUnknownRoot);
    const auto enabled = GameplaySettings::EnabledNotificationCategories();
    for (const auto& [category, toggle] : _categoryToggles) toggle->SetState(Contains(enabled, Ref(category)), instant);
}

Task<> UiNotificationSettings::Enable() {
    if (_loading) co_return;
    // The clean-up runs on every way out, a throw included. A _loading left set would turn away
    // later tries and keep the page from following changes.
    const RuntimeSetupCleanUpScope loading([this] { _loading = true, _loadingRoot->SetActive(true); },
                                           [this] { _loading = false, _loadingRoot->SetActive(false); });
    const auto ct = DestroyToken();
    co_await QvrFirebase::RequestPushPermissions(ct);
    const auto permission = QvrFirebase::GetPushPermissionState();
    if (permission == Unknown) co_return ShowOnly(_failedToEnableNotificationsRoot);
    if (permission == Authorised) {
        const auto token = co_await QvrFirebase::GetPushToken(ct);
        if (!token.IsAvailable()) co_return ShowOnly(_failedToEnableNotificationsRoot);
        // If notifications are already on, the player's choice of categories is kept and only the
        // token is new; switched on afresh, they begin with all categories.
        GameplaySettings::EnableOrUpdateNotifications(
            token, GameplaySettings::NotificationsEnabled()
                       ? GameplaySettings::EnabledNotificationCategories()
                       : GameDatabase::GetAllElements<NotificationCategoryDefinition>());
        _sheenAnimation->Play();
    }
    // A refusal comes here too and gets its root from Refresh. The subscription cannot do this, as
    // _loading is still set.
    Refresh(false);
}
