// Online features, quality and chat.
#pragma once
#include "foundation/LocalizedString.h"
#include "ui/QvrToggle.h"

class UiGameplaySettings final : public Component {
public:
    // Raised after the player has agreed to switch the online features and the setting is changed;
    // a no raises nothing.
    Event<> RestartRequired;
    void Awake() override;
    FIELDS(UiGameplaySettings, _onlineFeatures, _highQualityToggle, _censorChatToggle, _muteGlobalChat,
           _forceLowQualityWarning, _restartRequired)

private:
    Task<> SwitchOnlineFeatures();
    // Awake passes true for the first showing, later changes pass false.
    void Refresh(bool instant);
    Ref<QvrToggle> _onlineFeatures, _highQualityToggle, _censorChatToggle, _muteGlobalChat;
    Ref<SceneObject> _forceLowQualityWarning;
    Ref<LocalizedString> _restartRequired;
};
