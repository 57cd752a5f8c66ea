// The garage's button for the lobby of the next cruise. It shows which kind is chosen.
#pragma once
#include "ui/QvrButton.h"

class CruiseLobbyButton final : public QvrButtonBase {
public:
    bool IsRandomLobby() const { return _isRandomLobby; }
    void SetIsRandomLobby(bool isRandomLobby) {
        _isRandomLobby = isRandomLobby;
        ForceRefresh();
    }
    void ForceRefresh();
    void OnEnable() override { ForceRefresh(); }
    FIELDS_OF_DERIVED(CruiseLobbyButton, QvrButtonBase, _randomRoot, _privateRoot, _isRandomLobby)

private:
    Ref<SceneObject> _randomRoot, _privateRoot;
    bool _isRandomLobby = true;
};
