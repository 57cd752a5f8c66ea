#include "flows/notifications/GetNotifiedDisplay.h"

#include "app/GameplaySettings.h"
#include "backend/QvrFirebase.h"
#include "engine/core/Waits.h"
#include "flows/notifications/CategoryToggles.h"
#include "flows/notifications/NotificationsEnabledDialog.h"
#include "gamedata/GameDatabase.h"
#include "shell/UiHelper.h"

REGISTER_TYPE(GetNotifiedDisplay);

using UiState = GetNotifiedDisplay::UiState;

void GetNotifiedDisplay::SetNotificationCategory(const Ref<NotificationCategoryDefinition>& category) {
    if (_notificationCategory == category) return;
    _notificationCategory = category;
    RefreshUi();
}

void GetNotifiedDisplay::SetState(UiState state) {
    if (std::exchange(_uiState, state) != state) RefreshUi();
}

void GetNotifiedDisplay::Awake() {
    if (!_notificationCategory) return;
    for (const auto& panel : {_askForAuth, _enabled, _notAuthorized}) {
        if (!panel) continue;
        panel->EnableClicked.Add(this, [this, panel] { Enable(panel).Forget(); });
        panel->DismissClicked.Add(this, [this] {
            GameplaySettings::SetNotificationCategoryDismissed(*_notificationCategory, true);
            RefreshUiState(false);
        });
        panel->AppSettingsClicked.Add(this, &QvrFirebase::OpenAppSettings);
    }
    RefreshUiState(true);
}

void GetNotifiedDisplay::OnEnable() {
    _stateChanged = GameplaySettings::OnDeviceNotificationStateChanged.Subscribe([this](const auto&) {
        if (!_loading) RefreshUiState(false);
    });
}

UiState GetNotifiedDisplay::StateOfNow(bool initialising) const {
    if (!_notificationCategory || Contains(GameplaySettings::DismissedNotificationCategories(), _notificationCategory))
        return UiState::Disabled;
    switch (QvrFirebase::GetPushPermissionState()) {
        using enum PushPermissionState;
        case NeedToAsk:
            return UiState::AskForAuth;
        case Authorised:
            if (!Contains(GameplaySettings::EnabledNotificationCategories(), _notificationCategory))
                return UiState::AskForAuth;
            return initialising ? UiState::Disabled : UiState::Enabled;
        case Blocked:
            return UiState::NotAuthorized;
        case Unknown:
            return UiState::Disabled;
    }
    throw std::out_of_range("PushPermissionState");
}

void GetNotifiedDisplay::RefreshUiState(bool initialising) {
    _uiState = StateOfNow(initialising);
    RefreshUi();
}

void GetNotifiedDisplay::RefreshUi() {
    Owner().SetActive(_uiState != UiState::Disabled);
    const auto show = [this](const Ref<GetNotifiedSubDisplay>& panel, UiState state,
                             Ref<LocalizedString> NotificationCategoryDefinition::* text) {
        if (!panel) return;
        panel->Owner().SetActive(_uiState == state);
        panel->SetDismissable(_dismissable);
        panel->SetAppSettingsButtonVisible(state == UiState::NotAuthorized && QvrFirebase::AppSettingsOpenSupported());
        if (_notificationCategory) panel->SetLocalizedString((*_notificationCategory).*text);
    };
    show(_askForAuth, UiState::AskForAuth, &NotificationCategoryDefinition::GetNotifiedAskForAuthString);
    show(_enabled, UiState::Enabled, &NotificationCategoryDefinition::GetNotifiedEnabledString);
    show(_notAuthorized, UiState::NotAuthorized, &NotificationCategoryDefinition::GetNotifiedNotAuthorizedString);
}

Task<> GetNotifiedDisplay::Enable(Ref<GetNotifiedSubDisplay> pressed) {
    if (std::exchange(_loading, true)) co_return;
    const auto enabling = EnableCategory(pressed);
    co_await enabling.Ended();
    if (enabling.HasFailed() && !enabling.WasCancelled()) {
        enabling.MarkObserved();
        co_await UiHelper::ShowErrorForException(enabling.Failure(), DestroyToken());
    }
    if (!IsAlive()) co_return;
    RefreshUiState(false);
    _loading = false;
}

static Task<> ShowWhatElseIsOn(Ref<NotificationCategoryDefinition> category, CancelToken ct) {
    co_await Delay(1, Clock::Scaled, ct);
    co_await NotificationsEnabledDialog::Show(category, ct);
}

// The first time everything is switched on; then the player sees what that is.
Task<> GetNotifiedDisplay::EnableCategory(Ref<GetNotifiedSubDisplay> pressed) {
    const auto loading = pressed->LoadingScope();
    const auto ct = DestroyToken();
    const auto token = co_await QvrFirebase::GetPushToken(ct);
    if (QvrFirebase::GetPushPermissionState() != PushPermissionState::Authorised) co_return;
    const bool wereOn = GameplaySettings::NotificationsEnabled();
    auto categories = wereOn ? GameplaySettings::EnabledNotificationCategories()
                             : GameDatabase::GetAllElements<NotificationCategoryDefinition>();
    if (!Contains(categories, _notificationCategory)) categories.push_back(_notificationCategory);
    GameplaySettings::EnableOrUpdateNotifications(token, categories);
    if (!wereOn) ShowWhatElseIsOn(_notificationCategory, ct).Forget();
}
