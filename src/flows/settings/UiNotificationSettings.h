// Whether the game may send messages to this device, and which.
#pragma once
#include <map>

#include "app/GameplaySettings.h"
#include "ui/QvrButton.h"
#include "ui/QvrToggle.h"

class UiNotificationSettings final : public Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override { _stateChanged.End(); }
    FIELDS(UiNotificationSettings, _notificationCategoryToggleTemplate, _sheenAnimation, _notificationsDisabledRoot,
           _notificationsEnabledRoot, _notificationsNotAuthorizedRoot, _failedToEnableNotificationsRoot,
           _notificationsUnknownRoot, _loadingRoot, _disabledOverlay, _enableNotificationsButton, _tryAgainButton,
           _disableNotificationsButton, _openSettingsButton)

private:
    // Asks for the permission and then for a push token. A permission still Unknown, or no token,
    // shows the failed root.
    Task<> Enable();
    void Refresh(bool instant);
    void ShowOnly(const Ref<SceneObject>& state);

    Ref<QvrLabelToggle> _notificationCategoryToggleTemplate;
    // Plays when notifications are switched off as well as on.
    Ref<AnimationSequence> _sheenAnimation;
    Ref<SceneObject> _notificationsDisabledRoot, _notificationsEnabledRoot, _notificationsNotAuthorizedRoot,
        _failedToEnableNotificationsRoot, _notificationsUnknownRoot;
    Ref<SceneObject> _loadingRoot, _disabledOverlay;
    Ref<QvrButtonBase> _enableNotificationsButton, _tryAgainButton, _disableNotificationsButton, _openSettingsButton;
    // Filled once in Awake. The keys are plain pointers to definitions from GameDatabase, which
    // must therefore outlive the page.
    std::map<NotificationCategoryDefinition*, Ref<QvrToggle>> _categoryToggles;
    Subscription _stateChanged;
    // Set while Enable runs: a second press does nothing then, and _stateChanged does not draw
    // over the state in between.
    bool _loading = false;
};
