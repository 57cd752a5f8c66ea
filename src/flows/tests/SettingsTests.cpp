/*
 * Plays through the settings and the quick settings by pressing texts, pumping frames and waiting
 * for tasks. SetUp registers a guest and starts a session on the fixture's server, so account
 * changes make the whole trip and can be made to fail by taking the server away. Tests of the full
 * settings hold the running task: they check that it is still undone while a page is open, or
 * which Result it ends with.
 */
#include "flows/QuickSettingsScreen.h"
#include "flows/SettingsProcess.h"
#include "flows/tests/FlowFixture.h"
#include "ui/BlackoutScreen.h"
#include "ui/GlobalBack.h"
#include "ui/QvrControls.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

namespace {

class Settings : public FlowFixture {
protected:
    using Result = SettingsProcess::Result;

    void SetUp() override {
        FlowFixture::SetUp();
        Wait(phone.client->RegisterAsGuest("Mio"));
        Wait(phone.client->StartSession());
        header->BindGameServerClient(*phone.client);
        Wait(BlackoutScreen::Instance()->HideScopeAsync());  // as long as the garage is open
    }
    // Hands back the task while it still runs, so the caller can use the open page and wait for
    // the result later. The guest warning is looked for before and after the tab is pressed, as it
    // may come up at either point.
    Task<Result> Open(const std::string& tab) {
        const auto settings = SettingsProcess::Run(phone.client, nullptr);
        WaveWarningAway();
        Press(tab, false);
        WaveWarningAway();
        return settings;
    }
    void WaveWarningAway() {
        // The frames give a page time to open and bring up its warning; without one, nothing is
        // pressed.
        App::Pump(60);
        if (FindText("You play as a guest")) Press("OK");
    }
    void Leave() {
        App::Pump(60);
        header->InvokeBack();
    }
    // Requests after this find nobody to answer. A test that needs the server again has to start
    // it itself, on the old port.
    void LoseTheServer() { server->server.reset(); }
    void ReadOfIt() {
        See("The game cannot reach its server. Check your connection and try again.");
        Press("OK");
    }
};

TEST_F(Settings, OpenWhereThePlayerLeftThem) {
    const auto first = Open("Gameplay");
    Press("Language", false);
    See("Deutsch");
    Leave();
    EXPECT_EQ(Wait(first), Result::None);

    // Run directly and not through Open, which would press a tab: the language page has to be in
    // sight without that.
    const auto second = SettingsProcess::Run(phone.client, nullptr);
    See("Deutsch");
    Leave();
    EXPECT_EQ(Wait(second), Result::None);
    App::Pump(60);
    EXPECT_FALSE(FindText("Deutsch"));
}

TEST_F(Settings, TheBackKeyClosesThoseOverTheDrive) {
    int backs = 0;
    // Stands for the drive's own handler. It is registered before the screen opens and stays to
    // the end, so a count of 0 proves that the screen kept the first back to itself.
    const auto drive = GlobalBack::BackHandlerScope([&] { ++backs; });
    const auto shown = QuickSettingsScreen::Show();
    App::Pump(60);
    GlobalBack::Invoke();
    Wait(shown);
    EXPECT_EQ(backs, 0);
    App::Pump(60);
    GlobalBack::Invoke();
    EXPECT_EQ(backs, 1) << "then the drive has it again";
}

TEST_F(Settings, TheWheelHasHelpAndWhatItsDeviceNeeds) {
    const auto shown = QuickSettingsScreen::Show();
    App::Pump(60);
    EXPECT_FALSE(FindText("Buttons")) << "without a touch screen";
    // The device changes while the screen is open, so the buttons have to appear without opening
    // it again.
    Devices::SetPresent(DeviceKind::Touchscreen, true);
    See("Buttons");
    Press("Nitro");
    See("Drifts, jumps and near misses fill the tank.");
    App::Pump(60);
    // This back may close the help only; the task of the screen beneath it must go on.
    GlobalBack::Invoke();
    App::Pump(60);
    EXPECT_FALSE(FindText("Drifts, jumps and near misses fill the tank."));
    EXPECT_FALSE(shown.IsDone());
}

TEST_F(Settings, KeysStayOnThePageThatAFingerChose) {
    const auto settings = Open("Controls");
    See("Handbrake");
    // If the keyboard's selection still stood on another tab, this key would switch the page.
    Key("<Keyboard>/enter");
    App::Pump(20);
    EXPECT_TRUE(FindText("Handbrake"));
    EXPECT_FALSE(FindText("Effects"));
}

TEST_F(Settings, TheAccountKeepsTheLanguage) {
    auto settings = Open("Language");
    Press("Deutsch", false);
    Press("Cancel");
    App::Pump(40);
    // Cancelling the question leaves the settings open, so the same language can be chosen once
    // more.
    EXPECT_FALSE(settings.IsDone());
    Press("Deutsch", false);
    Press("OK");
    EXPECT_EQ(Wait(settings), Result::RestartGame);
    EXPECT_EQ(phone.client->Account().Language(), Language::German);
}

TEST_F(Settings, WhatFailsIsToldAndChangesNothing) {
    const auto settings = Open("Language");
    // The page is opened first, while the server still answers.
    LoseTheServer();
    Press("Deutsch", false);
    Press("OK");
    ReadOfIt();
    EXPECT_EQ(phone.client->Account().Language(), Language::English);

    // The failure must leave the page usable: another tab opens and gives its usual warning.
    Press("Account", false);
    See("You play as a guest");
    Press("OK");
    Press("Delete account");
    Press("Delete account");
    See("Nobody can bring it back.");
    Press("Delete account");
    ReadOfIt();
    EXPECT_FALSE(settings.IsDone());
    Leave();
    EXPECT_EQ(Wait(settings), Result::None);
}

TEST_F(Settings, MusicGoesWithItsSliderAndIsCredited) {
    MusicPlayer::Setup();
    const auto settings = Open("Audio");
    // The slider is found upwards from its label.
    auto& music = *FindText("Music")->Owner().GetInParents<QvrValueSlider>();
    music.SetValue(0.5f);
    EXPECT_TRUE(MusicPlayer::Instance()->IsPlaying());
    // At zero the music has to stop, not merely play without a sound.
    music.SetValue(0);
    EXPECT_FALSE(MusicPlayer::Instance()->IsPlaying());
    EXPECT_EQ(SoundController::Instance()->MusicVolumeController().BaseUserVolume(), 0);

    Press("Account", false);
    WaveWarningAway();
    Press("Credits");
    See("Qorvane");
    // Taken as one string because each track's credits are expected as one run: name and artist on
    // the first line, the credits on the next.
    const auto credits = Texts();
    for (const auto& track : MusicPlayer::Instance()->Tracks())
        EXPECT_NE(credits.find("'" + track.Name + "' by " + track.Artist + "\n" + track.Credits + "\n"),
                  std::string::npos);
    Leave();
    App::Pump(60);
    EXPECT_FALSE(FindText("Qorvane"));
    EXPECT_FALSE(settings.IsDone());
}

TEST_F(Settings, GuestsAreWarnedBeforeTheyLogOut) {
    const auto settings = Open("Account");
    Press("Log out");
    See("You play as a guest. If you log out, nobody can get you back to your cars.");
    Press("Log out");
    EXPECT_EQ(Wait(settings), Result::RestartGame);
    EXPECT_FALSE(phone.client->HasLoginToken());
}

TEST_F(Settings, WhoDeletesTheAccountBeginsAnew) {
    const auto settings = Open("Account");
    // The same three presses as in WhatFailsIsToldAndChangesNothing, this time with a server that
    // answers.
    for (int i = 0; i < 3; ++i) Press("Delete account");
    EXPECT_EQ(Wait(settings), Result::RestartGame);
    EXPECT_FALSE(phone.client->HasLoginToken());
}

TEST_F(Settings, TheTenthPressAsksForAnotherServer) {
    const auto settings = Open("Audio");
    const auto press = [&](int times) {
        for (int i = 0; i < times; ++i) Tap(MiddleOf(FindText("SETTINGS")->Owner()));
        App::Pump(60);
    };
    App::Pump(60);
    // The count must outlast the sixty frames pumped after these nine taps, for the single tap
    // below has to be the tenth.
    press(9);
    EXPECT_FALSE(FindText("Production"));
    press(1);
    Press("Production");
    EXPECT_EQ(Wait(settings), Result::RestartGame);
}

TEST_F(Settings, AnEmailIsAddedAndRemoved) {
    const auto settings = Open("Account");
    Press("Add e-mail");
    Type("mio@harbour.example");
    Press("Send code");
    Press("Cancel");  // back to the address
    See("mio@harbour.example");
    Press("Send code");
    See("Type the code");
    const auto code = server->CodeFor("mio@harbour.example");
    Type(code);
    // Read before the server goes, because its port is needed to start the next one where the
    // client still looks.
    const auto uri = server->server->Uri();
    LoseTheServer();
    Press("Confirm");
    ReadOfIt();
    See("Type the code");
    EXPECT_EQ(Scenes::FindAll<InputField>().front()->Text(), code) << "nobody types it twice";
    // The last colon stands before the port, while an earlier one belongs to the scheme: a URI
    // ending in ":5123" gives 5123.
    server->options.port = std::stoi(uri.substr(uri.rfind(':') + 1));
    server->Start();  // and has forgotten the code
    // Returns to the address, as only a newly sent code can be known to the restarted server.
    Press("Cancel");
    Press("Send code");
    See("Type the code");
    Type(server->CodeFor("mio@harbour.example"));
    Press("Confirm");
    Press("Remove");
    // Remove has only asked so far; the address stays until OK is pressed.
    EXPECT_TRUE(phone.client->Credentials().HasEmail());
    EXPECT_FALSE(FindText("Add e-mail"));
    Press("OK");
    See("Add e-mail");
    EXPECT_FALSE(phone.client->Credentials().HasEmail());
}

TEST_F(Settings, ANameHasItsPrice) {
    const auto settings = Open("Account");
    Press("Change name");
    App::Pump(90);
    EXPECT_EQ(Texts().find("taken"), std::string::npos) << "by the player";
    Type("Mio_the_second");
    Press("Take it");
    // The press merely starts the change, so the account is waited for before the page is read.
    WaitUntilTrue([&] { return phone.client->Account().Username() == "Mio_the_second"; }, "The new name");
    See("Mio_the_second");
}

}  // namespace
