/*
 * Shows the account and returns what the player chose as a Result. Setup wires buttons and back
 * handler to OnResult, from which Show takes its answer. Logout, deletion and e-mail answer at
 * once, while a new name first has to pass a check of its price. The account's data is read once
 * in Setup and not followed afterwards.
 */
#include "flows/settings/SettingsAccountScreen.h"

#include "flows/Answers.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "store/TransactionPreApprovalHandler.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(SettingsAccountScreen);

using enum SettingsAccountScreen::Result;

Task<SettingsAccountScreen::Result> SettingsAccountScreen::Show(Ref<GameServerClient> gameServerClient,
                                                                CancelToken ct) {
    auto& screen = InstancingStage::InstantiateUi(CommonTemplates::Ui().SettingsAccountScreen.Get(),
                                                  [&](SettingsAccountScreen& copy) { copy.Setup(gameServerClient); });
    return AnswerOf(screen, screen.OnResult, std::move(ct));
}

void SettingsAccountScreen::Setup(Ref<GameServerClient> gameServerClient) {
    PlayIntro();
    const auto answer = [this](const QvrButtonBase& button, Result result) {
        // The result is captured by value, because the parameters of answer are gone long before a
        // button is pressed.
        button.OnClick().Add(this, [this, result] { OnResult(result); });
    };
    answer(*_logout, Logout);
    answer(*_deleteAccount, DeleteAccount);
    answer(*_connectEmail, ConnectEmail);
    _changeUsername->CurrencyDisplay->SetCurrencyBundle(GameDatabase::First<MetagameData>().ChangeUsernameCost);
    _changeUsername->Button->OnClick().Add(this,
                                           [this, gameServerClient] { AskForChangeOfName(gameServerClient).Forget(); });
    // The scope is kept in a member so that the request outlasts Setup. The empty wallet handler
    // makes a tap on the wallet do nothing here.
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnResult(Back); })
                             .WithWalletClickHandler([](const auto&) {})
                             .ShowScope();

    const auto& credentials = gameServerClient->Credentials();
    const bool hasEmail = credentials.HasEmail();
    _username->SetText(Label::Literal(gameServerClient->Account().Username()));
    _connectedEmailHint->SetText(Label::Literal(credentials.EmailHint()));
    // The two lists are opposites: with an e-mail connected the first shows and the second hides,
    // and without one it is the other way round.
    for (const auto& object : _visibleIfEmailConnected) object->SetActive(hasEmail);
    for (const auto& object : _visibleIfEmailNotConnected) object->SetActive(!hasEmail);
    (hasEmail ? _colorSetIfEmailConnected : _colorSetIfEmailNotConnected)->Apply();
}

Task<> SettingsAccountScreen::AskForChangeOfName(Ref<GameServerClient> gameServerClient) {
    const auto approval = co_await TransactionPreApprovalHandler::Create(
                              *gameServerClient, GameDatabase::First<MetagameData>().ChangeUsernameCost)
                              .RunOrTell(DestroyToken());
    // With too little currency no answer is given and the screen stays open. Other outcomes of the
    // check pass the choice on to the caller.
    if (!approval->As<InsufficientCurrencyResult>()) OnResult(ChangeUsername);
}

Task<> SettingsAccountScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    // Only after the base class is done, so the header request lasts through that part of the
    // teardown.
    _headerShowRequest.Dispose();
}
