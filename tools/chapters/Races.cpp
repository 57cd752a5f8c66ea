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
    driver.Photograph("portal");
    driver.Player().Tap("PLAY");
    driver.StandAtStart();
}

template<class Driver>
void DriveTo(const ActivityPlayer& driver, const char* verdict) {
    auto& player = driver.Player();
    driver.Drive<Driver>("finish", IsThere<RaceFinishedScreen>);
    player.Live(20);
    driver.Photograph("finish");
    player.Read(verdict);
    player.Live(90);
    driver.Photograph("result");
}

// Wins, and sees what it brought.
template<class Driver>
void Win(const ActivityPlayer& driver, const char* id) {
    auto& player = driver.Player();
    const auto race = driver.Contracts().GetContractRace(GameDatabase::Lookup<RaceDefinition>(id));
    DriveTo<Driver>(driver, "YOU WON");
    player.Tap("CONTINUE");
    player.WaitFor("what it brought", IsThere<ContractProgressScreenBase>);
    player.Live(90);
    driver.Photograph("progress");
    player.Tap("CONTINUE");
    player.WaitFor("won race", [&] { return race->Completed(); });
    WaitForStreet(player);
}

// From the portal of a race to what it brought.
template<class Driver>
Chapter::Play Racing(const char* id) {
    return [id](TestPlayer& player, const std::string& folder) {
        ActivityPlayer driver(player, folder);
        driver.TravelTo(id);
        StartRace(driver);
        Win<Driver>(driver, id);
    };
}

// Sleeps through the start, loses, and does better at once.
const Chapter Sprint("sprint", [](TestPlayer& player, const std::string& folder) {
    constexpr const char* id = "race_tidewall_dash";
    constexpr int aMinute = 60 * 60;
    ActivityPlayer driver(player, folder);
    driver.TravelTo(id);
    StartRace(driver);
    player.Live(aMinute);
    DriveTo<RacingDriver>(driver, "YOU LOST");
    player.Tap("RETRY");
    driver.StandAtStart();
    Win<RacingDriver>(driver, id);
});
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
