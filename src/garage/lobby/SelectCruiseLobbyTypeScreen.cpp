/*
 * Lets the player choose between a random lobby and that of a code, and writes each choice to
 * GameplaySettings at once, so closing the screen only ends the wait in Show. Choose keeps both
 * buttons and the setting in step. A new code, from the edit dialog or from a confirmed request to
 * join, goes through UseCode, which also switches to the private lobby.
 */
#include "garage/lobby/SelectCruiseLobbyTypeScreen.h"

#include "app/GameplaySettings.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "garage/lobby/CruiseLobbyButton.h"
#include "garage/lobby/EditCruiseLobbyCodeDialog.h"
#include "model/NameRules.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CruiseLobbyButton);
REGISTER_TYPE(CruiseLobbyTypeButton);
REGISTER_TYPE(SelectCruiseLobbyTypeScreen);

void CruiseLobbyButton::ForceRefresh() {
    // OnEnable or SetIsRandomLobby may come before both roots are set. The kind is kept in the
    // field all the same, and the next refresh shows it.
    if (!_randomRoot || !_privateRoot) return;
    _randomRoot->SetActive(_isRandomLobby);
    _privateRoot->SetActive(!_isRandomLobby);
}

void CruiseLobbyTypeButton::SetSelected(bool selected, bool init) {
    _toggle->SetState(selected, init);
    // The overlay is what raises OnSelect, so the button that is already selected cannot be chosen
    // again.
    _unselectedOverlayButton->Owner().SetActive(!selected);
}

Task<> SelectCruiseLobbyTypeScreen::Show(Ref<GameServerClient> gameServerClient, std::string lobbyCodeToJoinOnOpen,
                                         CancelToken ct) {
    return WithScopes([=](AsyncScopes& scopes) {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().SelectCruiseLobbyTypeScreen.Get(),
            [&](SelectCruiseLobbyTypeScreen& copy) { copy.Setup(gameServerClient, lobbyCodeToJoinOnOpen); }));
        return screen.OnClose().Next(ct);
    });
}

void SelectCruiseLobbyTypeScreen::Setup(const Ref<GameServerClient>& gameServerClient,
                                        const std::string& lobbyCodeToJoinOnOpen) {
    _gameServerClient = gameServerClient;
    _headerShowRequest = HeaderBarShowRequestBuilder::Create().HidingAnyDynamicContent().ShowScope();
    TakeBackKey([this] { OnClose()(); });
    // The stored choice is only displayed here, with init true and without Choose, which would
    // write it back.
    _randomLobbyButton->SetSelected(!GameplaySettings::UseLobbyCode(), true);
    _privateLobbyButton->SetSelected(GameplaySettings::UseLobbyCode(), true);
    _privateLobbyCodeField->SetText(Label::Literal(GameplaySettings::LobbyCode()));
    _randomLobbyButton->OnSelect().Add(this, [this] { Choose(false); });
    _privateLobbyButton->OnSelect().Add(this, [this] { Choose(true); });
    _shareCode->OnClick().Add(this, [this] { ShareCode().Forget(); });
    _editCode->OnClick().Add(this, [this] { EditCode().Forget(); });
    if (!StringUtility::IsBlank(lobbyCodeToJoinOnOpen)) JoinOnOpen(lobbyCodeToJoinOnOpen).Forget();
    PlayIntro();
}

Task<> SelectCruiseLobbyTypeScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    // Released only after the base is done, so the header's dynamic content stays hidden until
    // then.
    _headerShowRequest = {};
}

void SelectCruiseLobbyTypeScreen::Choose(bool isPrivate) {
    _randomLobbyButton->SetSelected(!isPrivate, false);
    _privateLobbyButton->SetSelected(isPrivate, false);
    GameplaySettings::SetUseLobbyCode(isPrivate);
}

void SelectCruiseLobbyTypeScreen::UseCode(const std::string& code) {
    // The code is stored before Choose turns its use on, so the setting is not switched on with
    // the former code.
    GameplaySettings::SetLobbyCode(code);
    _privateLobbyCodeField->SetText(Label::Literal(code));
    Choose(true);
}

// Takes the code by value, because Setup does not wait and its reference may be gone when the
// coroutine resumes.
Task<> SelectCruiseLobbyTypeScreen::JoinOnOpen(std::string code) {
    // A code that breaks the rules ends here with an error, before the question, and does not
    // reach the settings.
    if (!GameDatabase::First<LobbyCodeValidationRules>().IsValid(code))
        co_return co_await UiHelper::ShowInfo({.Body = TextOf(_invalidLobbyCode)}, UiHelper::DialogTheme::Error,
                                              DestroyToken());
    if (co_await UiHelper::RequestConfirmation(
            {.Body = FormatText(TextOf(_joinPrivateLobbyConfirmation), Label::Literal(code)),
             .Ok = TextOf(GameDatabase::First<CommonLocalization>().YesButton)},
            UiHelper::Safe::Ok, DestroyToken()))
        UseCode(code);
}

Task<> SelectCruiseLobbyTypeScreen::EditCode() {
    const auto result = co_await EditCruiseLobbyCodeDialog::Show(DestroyToken());
    // Submitting the code that is already stored changes nothing, not even a choice of the random
    // lobby.
    if (result.Submit && result.Code != GameplaySettings::LobbyCode()) UseCode(result.Code);
}

// Who invites friends wants to meet them.
Task<> SelectCruiseLobbyTypeScreen::ShareCode() {
    // Read once and copied into the lambda, so the link belongs to the code that was set when the
    // player pressed the button, even if it is edited meanwhile.
    const std::string code = GameplaySettings::LobbyCode();
    const bool isShared = co_await ShareLink(code, [code, client = _gameServerClient, ct = DestroyToken()] {
        return client->GetLobbyCodeShareUri(code, ct);
    });
    // If nothing was shared, the earlier choice stays.
    if (isShared) Choose(true);
}
