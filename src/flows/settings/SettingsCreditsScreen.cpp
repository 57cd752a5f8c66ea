/*
 * Shows the credits until the header's back handler raises OnBack. Setup runs on the new copy,
 * opens the header request and writes the music list from the tracks of the music player, so a new
 * track needs no change here.
 */
#include "flows/settings/SettingsCreditsScreen.h"

#include "flows/Answers.h"
#include "foundation/InstancingStage.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"
#include "world/sound/MusicPlayer.h"

REGISTER_TYPE(SettingsCreditsScreen);

Task<> SettingsCreditsScreen::Show(CancelToken ct) {
    auto& screen = InstancingStage::InstantiateUi(CommonTemplates::Ui().SettingsCreditsScreen.Get(),
                                                  [](SettingsCreditsScreen& copy) { copy.Setup(); });
    return AnswerOf(screen, screen.OnBack, std::move(ct));
}

void SettingsCreditsScreen::Setup() {
    PlayIntro();
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnBack(); })
                             .WithWalletClickHandler([](const auto&) {})
                             .ShowScope();
    std::string credits;
    // The text is still empty at the first track, so only the later ones get a blank line in
    // front. Each track takes a line for name and artist and then its credits at 75% size.
    for (const auto& track : MusicPlayer::Instance()->Tracks())
        credits += fmt::format("{}'{}' by {}\n<size=75%>{}</size>\n", credits.empty() ? "" : "\n", track.Name,
                               track.Artist, track.Credits);
    _musicCredits->SetText(credits);
}

Task<> SettingsCreditsScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}
