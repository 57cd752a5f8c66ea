#include "cameras/PhotoModeCameraSystem.h"
#include "contracts/ContractProgressScreenBase.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "tools/chapters/ActivityPlayer.h"
#include "ui/QvrButton.h"

namespace {

template<class Screen>
bool IsThere() {
    return Scenes::FindFirst<Screen>() != nullptr;
}

void StartRace(const ActivityPlayer& driver) {
    auto& player = driver.Player();
    driver.Photograph("portal");
    player.Tap("PLAY");
    player.WaitFor("introduction", IsThere<RaceIntroScreen>);
    player.Live(90);
    driver.Photograph("intro");
    player.WaitFor("face-off", [&] { return !IsThere<RaceIntroScreen>(); });
    player.Live(120);
    driver.CloseHelp();
    player.Read("START");
    player.Live(90);
    driver.Photograph("faceoff");
    player.Tap("START");
    player.WaitFor("race", IsThere<RaceHudScreen>);
}

// From the portal of a race to what it brought.
template<class Driver>
Chapter::Play Racing(const char* id) {
    return [id](TestPlayer& player, const std::string& folder) {
        ActivityPlayer driver(player, folder);
        driver.TravelTo(id);
        const auto race = driver.Contracts().GetContractRace(GameDatabase::Lookup<RaceDefinition>(id));
        StartRace(driver);
        driver.Drive<Driver>("finish", IsThere<RaceFinishedScreen>);
        player.Live(20);
        driver.Photograph("finish");
        player.Read("YOU WON");
        player.Live(90);
        driver.Photograph("result");
        player.Tap("CONTINUE");
        player.WaitFor("what it brought", IsThere<ContractProgressScreenBase>);
        player.Live(90);
        driver.Photograph("progress");
        player.Tap("CONTINUE");
        player.WaitFor("won race", [&] { return race->Completed(); });
        WaitForStreet(player);
    };
}

const Chapter Sprint("sprint", Racing<RacingDriver>("race_tidewall_dash"));
const Chapter Circuit("circuit", Racing<RacingDriver>("race_bollard_box"));
const Chapter DriftAttack("driftattack", Racing<SlidingDriver>("race_ropewalk_drift"));
const Chapter DriftSprint("driftsprint", Racing<SlidingDriver>("race_smokehouse_slide"));
const Chapter MarkerHunt("markerhunt", Racing<RacingDriver>("race_gull_hunt"));

const Chapter GivingUp("givingup", [](TestPlayer& player, const std::string& folder) {
    ActivityPlayer driver(player, folder);
    driver.TravelTo("race_tidewall_dash");
    StartRace(driver);
    CarInput backwards;
    backwards.Brake = SmoothInput::FromBool(true);
    player.Steer(backwards);
    player.Read("Head for the marked gate.");
    player.Live(20);
    driver.Photograph("lost");
    player.Steer({});
    Scenes::FindFirst<RaceHudScreen>()->OnForfeit();
    player.Read("YOU GAVE UP");
    player.Live(60);
    driver.Photograph("givenup");
    player.Tap("RETRY");
    driver.WaitForView("same race", IsThere<RaceIntroScreen>);
    player.Read("START");
    player.Live(60);
    ButtonNamed("Photo").OnClick()();
    player.WaitFor("photo mode", IsThere<PhotoModeCameraSystem>);
    player.Live(90);
    driver.Photograph("photomode");
    Scenes::FindFirst<PhotoModeCameraSystem>()->OnBackClick()();
    player.Read("START");  // the cars stand there as before
});

}  // namespace
