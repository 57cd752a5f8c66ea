// Whether this device lets messages through, and a button that asks for it.
#pragma once
#include "ui/QvrButton.h"

class PushNotificationsPermissionDisplay final : public Component {
public:
    void RefresUi();
    void Awake() override;
    void Update() override { RefresUi(); }
    FIELDS(PushNotificationsPermissionDisplay, _notificationsAuthorizedRoot, _notificationsNotAuthorizedRoot,
           _notificationsUnknownRoot, _notificationsNotAskedRoot, _turnOnNotificationsButton)

private:
    Ref<SceneObject> _notificationsAuthorizedRoot, _notificationsNotAuthorizedRoot, _notificationsUnknownRoot,
        _notificationsNotAskedRoot;
    Ref<QvrButtonBase> _turnOnNotificationsButton;
};
