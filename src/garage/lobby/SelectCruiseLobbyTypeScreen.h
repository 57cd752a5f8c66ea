// Which lobby the next cruise joins: a random one, or that of a code which friends share. Every choice is kept at once.
#pragma once
#include "backend/GameServerClient.h"
#include "garage/LinkSharingScreen.h"
#include "ui/QvrButton.h"
#include "ui/QvrToggle.h"

class CruiseLobbyTypeButton final : public Component {
public:
    Event<>& OnSelect() const { return _unselectedOverlayButton->OnClick(); }
    void SetSelected(bool selected, bool init);
    FIELDS(CruiseLobbyTypeButton, _toggle, _unselectedOverlayButton)

private:
    Ref<QvrToggle> _toggle;
    Ref<QvrButtonBase> _unselectedOverlayButton;
};

class SelectCruiseLobbyTypeScreen final : public LinkSharingScreen {
public:
    // Until the player is done. With a code it first asks whether to join that lobby.
    static Task<> Show(Ref<GameServerClient> gameServerClient, std::string lobbyCodeToJoinOnOpen, CancelToken ct);

    Event<>& OnClose() const { return _apply->OnClick(); }
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(SelectCruiseLobbyTypeScreen, LinkSharingScreen, _randomLobbyButton, _privateLobbyButton,
                      _privateLobbyCodeField, _editCode, _shareCode, _apply, _joinPrivateLobbyConfirmation,
                      _invalidLobbyCode)

private:
    void Setup(const Ref<GameServerClient>& gameServerClient, const std::string& lobbyCodeToJoinOnOpen);
    void Choose(bool isPrivate);
    void UseCode(const std::string& code);
    Task<> JoinOnOpen(std::string code);
    Task<> EditCode();
    Task<> ShareCode();

    Ref<CruiseLobbyTypeButton> _randomLobbyButton, _privateLobbyButton;
    Ref<Label> _privateLobbyCodeField;
    Ref<QvrButtonBase> _editCode, _shareCode, _apply;
    Ref<LocalizedString> _joinPrivateLobbyConfirmation, _invalidLobbyCode;

    Ref<GameServerClient> _gameServerClient;
    Scope _headerShowRequest;
};
