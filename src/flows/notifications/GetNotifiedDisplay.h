// A banner that offers messages of one kind, on the screen where they matter: it asks, confirms, or says that the
// device does not let them through. Waved away, it stays away.
#pragma once
#include "flows/notifications/GetNotifiedSubDisplay.h"
#include "gamedata/progression/NotificationCategoryDefinition.h"

class GetNotifiedDisplay final : public Component {
public:
    enum class UiState { AskForAuth, Enabled, NotAuthorized, Disabled };

    const Ref<NotificationCategoryDefinition>& NotificationCategory() const { return _notificationCategory; }
    void SetNotificationCategory(const Ref<NotificationCategoryDefinition>& category);
    UiState State() const { return _uiState; }
    void SetState(UiState state);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { _stateChanged.End(); }
    FIELDS(GetNotifiedDisplay, _askForAuth, _enabled, _notAuthorized, _notificationCategory, _dismissable)

private:
    UiState StateOfNow(bool initialising) const;
    void RefreshUiState(bool initialising);
    void RefreshUi();
    Task<> Enable(Ref<GetNotifiedSubDisplay> pressed);
    Task<> EnableCategory(Ref<GetNotifiedSubDisplay> pressed);

    Ref<GetNotifiedSubDisplay> _askForAuth, _enabled, _notAuthorized;
    Ref<NotificationCategoryDefinition> _notificationCategory;
    bool _dismissable = true;
    UiState _uiState = UiState::AskForAuth;
    bool _loading = false;
    Subscription _stateChanged;
};
