/*
 * Shows the settings and returns Close or RestartGame. Setup connects the pages to OnResult: the
 * gameplay and account pages and the environment choice ask for a restart directly, a new language
 * only once the server has taken it, and the header's back handler closes. The credits open
 * without ending this screen. The backdrop is a screen of its own, which whoever instantiates it
 * has to dispose.
 */
#include "flows/settings/SettingsScreen.h"

#include "backend/QvrFirebase.h"
#include "flows/Answers.h"
#include "flows/settings/EnvironmentSelect.h"
#include "flows/settings/SettingsCreditsScreen.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/UiHelper.h"
#include "store/TrackPresenter.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(SettingsScreen);
REGISTER_TYPE(SettingsBackdropScreen);

using enum SettingsScreen::Result;

Task<SettingsScreen::Result> SettingsScreen::Show(Ref<GameServerClient> gameServerClient, CancelToken ct) {
    auto& screen = InstancingStage::InstantiateUi(CommonTemplates::Ui().SettingsScreen.Get(),
                                                  [&](SettingsScreen& copy) { copy.Setup(gameServerClient); });
    return AnswerOf(screen, screen.OnResult, std::move(ct));
}

void SettingsScreen::Setup(Ref<GameServerClient> gameServerClient) {
    PlayIntro();
    _notificationsTab->SetActive(QvrFirebase::IsActive());  // else nobody sends any
    // Kept in a member, since a local scope would end the suppression as soon as Setup returns.
    _suppressMusicPresenter = TrackPresenter::SuppressScope();
    const auto restart = [this] { OnResult(RestartGame); };
    _gameplaySettings->RestartRequired.Add(this, restart);
    _languageSettings->RestartRequiredDueToLanguageChange.Add(
        this, [this, gameServerClient](Language language) { ChangeLanguage(gameServerClient, language).Forget(); });
    _accountSettings->RestartRequired.Add(this, restart);
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnResult(Close); })
                             .WithWalletClickHandler([](const auto&) {})
                             .ShowScope();
    HideEnvironmentSelectIn(*_bootstrapperPreferences, restart);
    // With this screen's DestroyToken the credits are cancelled when the settings go away.
    _credits->OnClick().Add(this, [this] { SettingsCreditsScreen::Show(DestroyToken()).Forget(); });
    _accountSettings->Setup(gameServerClient);
}

// The account knows the language: the next run gets it from there.
Task<> SettingsScreen::ChangeLanguage(Ref<GameServerClient> gameServerClient, Language language) {
    // If the update fails there is no restart and the screen stays open, because a restart would
    // bring back the language the account still has.
    if (co_await UiHelper::Attempt(WhileLoading(gameServerClient->UpdateLanguage(language)))) OnResult(RestartGame);
}

Task<> SettingsScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
    // The page can be missing or gone already. This ends its subscriptions now, without waiting
    // for its own OnDestroy, which calls CleanUp too.
    if (_accountSettings) _accountSettings->CleanUp();
}

SettingsBackdropScreen& SettingsBackdropScreen::Instantiate() {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().SettingsBackdropScreen.Get(),
                                          [](SettingsBackdropScreen& copy) { copy.PlayIntro(); });
}
