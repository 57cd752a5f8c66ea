/*
 * Toggles show what GameplaySettings holds, and a click flips the value there. Refresh then sets
 * all of them anew from the settings, so no toggle keeps a state of its own. The online features
 * alone ask first, and a yes also raises RestartRequired.
 */
#include "flows/settings/UiGameplaySettings.h"

#include "app/GameplaySettings.h"
#include "shell/UiHelper.h"

REGISTER_TYPE(UiGameplaySettings);

using Settings = GameplaySettings;

void UiGameplaySettings::Awake() {
    _onlineFeatures->OnClick.Add(this, [this] { SwitchOnlineFeatures().Forget(); });
    const auto bind = [this](const Ref<QvrToggle>& toggle, void (*change)()) {
        toggle->OnClick.Add(this, [this, change] {
            change();
            Refresh(false);
        });
    };
    bind(_highQualityToggle, [] { Settings::SetLowQuality(!Settings::LowQuality()); });
    bind(_censorChatToggle, [] { Settings::SetCensorChat(!Settings::CensorChat()); });
    bind(_muteGlobalChat, [] { Settings::SetMuteGlobalChat(!Settings::MuteGlobalChat()); });
    _highQualityToggle->SetInteractable(!Settings::IsLowQualityForced(), true);
    Refresh(true);
}

Task<> UiGameplaySettings::SwitchOnlineFeatures() {
    if (!co_await UiHelper::RequestConfirmation({.Body = TextOf(_restartRequired)}, UiHelper::Safe::Ok, DestroyToken()))
        co_return;
    // Flipped only after the yes and before RestartRequired is raised, so whoever listens finds
    // the new value.
    Settings::SetOnlineFeatures(!Settings::OnlineFeatures());
    Refresh(false);
    RestartRequired();
}

void UiGameplaySettings::Refresh(bool instant) {
    _onlineFeatures->SetState(Settings::OnlineFeatures(), instant);
    // Shown the other way round: the setting holds low quality, so LowQuality() being false turns
    // this toggle on.
    _highQualityToggle->SetState(!Settings::LowQuality(), instant);
    _censorChatToggle->SetState(Settings::CensorChat(), instant);
    _muteGlobalChat->SetState(Settings::MuteGlobalChat(), instant);
    _forceLowQualityWarning->SetActive(Settings::IsLowQualityForced());
}
