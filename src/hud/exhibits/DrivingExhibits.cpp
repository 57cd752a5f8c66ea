// The screens over a drive for tools/picture: "hud/cruise" with pads and "hud/keys" without, "hud/race", "hud/points",
// "hud/lost" with a driver who has lost the way, "hud/countdown", "hud/faceoff" and "hud/alone", "hud/won",
// "hud/beaten", "hud/waiting", "hud/portal", "hud/sprinttrial", "hud/drifttrial", "hud/driftzone", "hud/failed",
// "hud/passed", "hud/progress", "hud/lesson", "hud/wheel" with burning nitro, "hud/raceintro", "hud/challengeintro",
// "hud/finish", "hud/lastseconds", "hud/lent". They look best in a place: in=brinehook.
#include "cameras/BeautyCameraController.h"
#include "cars/input/DrivingControls.h"
#include "cars/spawning/CarFactory.h"
#include "contracts/ContractProgressScreenBuilder.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "engine/services/Folders.h"
#include "engine/showcase/Showcase.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "hud/ChallengeScreens.h"
#include "hud/GameplayHudScreen.h"
#include "hud/PortalScreens.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "hud/TutorialHudScreen.h"
#include "shell/exhibits/SampleClient.h"
#include "ui/CommonTemplates.h"
#include "world/sound/SoundController.h"

namespace {

using namespace std::chrono_literals;

// What a picture is made from. Runners owns the runners, because the participants given to the
// results screen hold only plain pointers to them.
struct Stage {
    Ref<CarManager> Car;
    Ref<ContractRace> Race;
    Ref<ContractChallenge> Challenge;
    std::vector<Owned<RaceRunnerBase>> Runners;
};

// Keeps one stock build per car name. The returned reference stays valid when more cars are added,
// since a map does not move its entries. The database must be loaded before the first call.
const CarBuild& Build(const char* car) {
    static std::map<std::string, CarBuild> builds;
    return builds.try_emplace(car, CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(car))).first->second;
}

// A runner that does no driving. Its score is fixed, and its race either finishes at once or waits
// until it is cancelled, which stands for a driver who is still on the way.
class ShownRunner final : public RaceRunnerBase {
public:
    ShownRunner(::CarManager& car, float score, bool arrives) : RaceRunnerBase(car), _score(score), _arrives(arrives) {
        // Called in the constructor's body, when both fields are already set and virtual calls
        // reach the overrides below.
        StartRace();
    }
    float ScoringValue() const override { return _score; }

private:
    Task<> RunRace(CancelToken ct) override { return _arrives ? ::Finished() : WaitUntilCancelled(ct); }
    float _score;
    bool _arrives;
};

// Needs the stage's car to be spawned, as the runner takes a reference to it. Growing the vector
// moves the owners but not the runners, so the pointers handed out earlier remain good.
RaceParticipant Driver(const char* name, bool isYou, const char* car, Stage& stage, float score, bool arrives) {
    auto& runner = stage.Runners.emplace_back(MakeOwned<ShownRunner>(*stage.Car, score, arrives));
    return {name, {}, isYou, Build(car), runner.get()};
}

// Rows for two drivers, with places counted from 0. Places(1) puts the rival at 0 and the player
// at 1, and Places(0) swaps them. No other argument gives a sensible pair. The rows keep their
// order in the list whatever the places are.
const auto Places = [](int player) {
    const auto row = [](const char* name, int place) {
        return RacePositionDisplayConfig::Visible(name, {}, [place] { return place; });
    };
    return std::vector{row("Tarnhook", 1 - player).WithTheme(RacePositionTheme::Red),
                       row("nightowl_ada", player).WithYouBadge()};
};

void ShowResults(Stage& stage, PlayerResult result) {
    const bool hasWon = result == PlayerResult::Won, isOpen = result == PlayerResult::Undetermined;
    RaceResultsBackdropScreen::Instantiate();
    RaceResultsScreenBuilder::Create(stage.Race, ScoreType::Time)
        .WithRemainingTime(24s)
        .AddParticipant(Driver("nightowl_ada", true, "yorune", stage, 101.306f, true))
        .AddParticipant(Driver("Tarnhook", false, "drovarr", stage, hasWon ? 102.87f : 99.4f, !isOpen))
        .Instantiate()
        .ShowPlayerResultAndActions(result);
}

// Gives back the builder and not the screen, so that a picture can add its own displays before
// calling Instantiate.
RaceHudScreenBuilder RaceHud(const Stage& stage) {
    return RaceHudScreenBuilder::Create(stage.Race->RaceDefinition, stage.Car)
        .WithContractColor(ContractColor::Blue)
        .WithTimeInfoDisplay([] { return 58482ms; })
        .WithPositionDisplays(Places(1));
}

ChallengeHudScreen& ShowChallenge(const Ref<ChallengeTypeDefinition>& type, ContractColor color) {
    return ChallengeHudScreenBuilder::Create(type).WithContractColor(color).Instantiate();
}

// Puts the challenge HUD up first and returns only the attempt screen over it, which callers may
// then end. The score stays at 486 against a target of 600, also in the picture of a success.
DriftZoneAttemptScreen& ShowDrift(bool goesOn) {
    ShowChallenge(GameDatabase::First<ChallengeTypes>().DriftZone, ContractColor::Pink);
    return DriftZoneAttemptScreen::Instantiate([] { return 486.0f; }, [goesOn] { return goesOn; }, 600);
}

// Points a new garage camera at the car and hands it to the builder. The opponent is left to the
// caller, which is the whole difference between "faceoff" and "alone".
RaceFaceOffScreenBuilder FaceOff(const Stage& stage) {
    auto& camera = InstancingStage::Instantiate(CommonTemplates::Cameras().GarageCameraController.Get());
    camera.FocusOn(stage.Car);
    return RaceFaceOffScreenBuilder::Create(SampleClient(), stage.Race, &camera, "nightowl_ada", {}, Build("rasuno"));
}

// One function for each picture, by the name that follows "hud/". The entries are plain function
// pointers, so the lambdas can capture nothing and must take what they need from the stage. A new
// entry is registered through Names without further work, but may also need a place in the lists
// of names near the end.
const std::map<std::string, void (*)(Stage&)> Screens{
    {"cruise", [](Stage&) {}},
    {"keys", [](Stage&) { Devices::Write("<Keyboard>/w", 1); }},
    {"wheel",
     [](Stage& stage) {
         DrivingControls::SetMobileControlType(DrivingControls::MobileControlTypes::Wheel);
         // A copy, so the burning nitro reaches the car only when the state is set again below.
         auto state = stage.Car->GetCarSimulatorState();
         state.Body.Dynamic.Nitro = true;
         state.Body.Dynamic.NitroActiveAmount = Percent::FromZeroToOneHundred(95);
         stage.Car->SetCarSimulatorState(state);
     }},
    {"race",
     [](Stage& stage) {
         // The builder is kept in a variable because the notification is raised through its
         // controller after the screen exists.
         auto builder = RaceHud(stage).WithLapsInfoDisplay([] { return 1; }, [] { return 2; });
         builder.Instantiate();
         builder.NotificationController->Raise(RaceNotificationType::CheckpointPassed, "16/29");
     }},
    {"points",
     [](Stage& stage) {
         auto places = Places(1);
         // Moves each row through WithScore and back into its place. The loop must take the rows
         // by reference, or the scores would be lost.
         for (auto& place : places)
             place =
                 std::move(place).WithScore([] { return std::string("12,505"); }, [] { return std::string("PTS"); });
         RaceHud(stage).WithPositionDisplays(places).Instantiate();
     }},
    {"lost",
     [](Stage& stage) {
         RaceHud(stage)
             .WithDistanceInfoDisplay([] { return 1207.0f; })
             .WithTrackingProblemDisplay([] { return TrackingProblem::MissedCheckpoint; },
                                         [] { return Vec3{-20, 0, -30}; })
             .Instantiate();
     }},
    {"countdown", [](Stage& stage) { RaceHud(stage).Instantiate(), CountdownScreen::Show().Forget(); }},
    {"faceoff", [](Stage& stage) { FaceOff(stage).WithOpponent("Tarnhook", {}, Build("drovarr")).Show({}).Forget(); }},
    {"alone", [](Stage& stage) { FaceOff(stage).Show({}).Forget(); }},
    {"won", [](Stage& stage) { ShowResults(stage, PlayerResult::Won); }},
    {"beaten", [](Stage& stage) { ShowResults(stage, PlayerResult::Lost); }},
    {"waiting", [](Stage& stage) { ShowResults(stage, PlayerResult::Undetermined); }},
    {"portal", [](Stage& stage) { RacePortalScreen::Instantiate(*SampleClient(), stage.Race); }},
    {"challenge",
     [](Stage& stage) { ChallengePortalScreen::Instantiate(SampleClient()->GameData(), stage.Challenge); }},
    {"sprinttrial",
     [](Stage&) {
         ShowChallenge(GameDatabase::First<ChallengeTypes>().SprintTrial, ContractColor::Orange);
         SprintTrialAttemptScreen::Instantiate([] { return Seconds(17.382f); }, 31);
     }},
    {"driftzone", [](Stage&) { ShowDrift(true); }},
    {"failed",
     [](Stage&) {
         ShowDrift(false).EndInFailure(GameDatabase::First<ChallengeFailureTypes>().ScoreTooLow).Forget();
         ShowChallenge(GameDatabase::First<ChallengeTypes>().DriftZone, ContractColor::Pink)
             .ShowActionButtons(true, true, GameDatabase::First<MetagameData>().ChallengeSkipCost, {})
             .Forget();
     }},
    {"passed", [](Stage&) { ShowDrift(false).EndInSuccess().Forget(); }},
    {"progress",
     [](Stage& stage) {
         ContractActivitySubmissionBreakdown breakdown;
         breakdown.RacesCompleted = {1, 2};
         ContractProgressScreenBuilder::Create(SampleClient()->GameData(), stage.Race->Contract, breakdown)
             .ShowForRace()
             .Forget();
     }},
    {"raceintro", [](Stage& stage) { RaceIntroScreen::Instantiate(stage.Race->RaceDefinition, ContractColor::Blue); }},
    {"challengeintro",
     [](Stage& stage) {
         ChallengeIntroScreen::Show(stage.Challenge->ChallengeDefinition, ContractColor::Orange).Forget();
     }},
    {"finish", [](Stage&) { RaceResultsBackdropScreen::Instantiate(), RaceFinishedScreen::Show().Forget(); }},
    {"lastseconds", [](Stage& stage) { RaceHud(stage).Instantiate(), TimeoutWarningScreen::Instantiate(7, 10); }},
    {"lent",
     [](Stage&) { AprilFoolsCarEnterPortalScreen::Instantiate(GameDatabase::Lookup<CarDefinition>("obelant")); }},
    {"lesson",
     [](Stage& stage) {
         TutorialHudScreenBuilder::Create().WithTimeInfoDisplay([] { return 17382ms; }).Instantiate();
         TutorialSkipScreen::Instantiate(stage.Car);
     }},
};

// The names come out in alphabetical order, as the map is sorted by key.
std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& [name, show] : Screens) names.push_back(name);
    return names;
}

// Registered while the program's constants are initialised. It must stay below Screens, which
// Names reads at that moment. The name and pose are taken by value, so they last across the waits.
const bool AreShown = Showcase::Add({"hud/", Names()}, [](this auto, std::string name, Pose spot) -> Task<> {
    // Comes before the first lookup, as the builds, the district and several of the pictures read
    // from the database.
    co_await GameDatabase::LoadDatabaseFromContentPacks({});
    SoundController::Setup(LocalJsonStorage(Folders::TemporaryCache()));
    const auto& contract = SampleClient()->GameData().ActiveCar()->ContractsInfo().Contracts().front();
    // Created once and never deleted, so callbacks and runner pointers can outlast this coroutine.
    // Later pictures share it: they replace the car, race and challenge, while the runners add up.
    static auto& stage = *new Stage;
    stage.Car = co_await CarFactory::Spawn(Build("rasuno"), true, spot.position, spot.rotation);
    // Takes the last race and the first challenge of the first contract. The sample data must have
    // at least one of each, since front and back may not be called on an empty list.
    stage.Race = contract->Races().back().get();
    stage.Challenge = contract->Challenges().front().get();
    const auto is = [&](std::initializer_list<std::string_view> names) { return std::ranges::count(names, name) > 0; };
    // The pictures named here go without the driving HUD. The others get it first, and their own
    // screen is created after it.
    if (!is({"won", "beaten", "waiting", "faceoff", "alone", "raceintro"})) {
        auto display = GameplayHudScreenBuilder::Create(stage.Car)
                           .WithDistrict(GameDatabase::Lookup<DistrictDefinition>("brinehook"))
                           .WithQuickSettingsButton();
        if (!is({"race", "points", "lost", "countdown", "lastseconds"})) display.WithPhotoButton();
        display.Instantiate();
    }
    // The name has to be a key of the table, as at throws for an unknown one.
    Screens.at(name)(stage);
    // The countdown switches its lights on after 1, 2 and 3 seconds, so a wait of 2.5 catches it
    // with two lit.
    co_await Delay(is({"countdown", "progress", "won", "beaten", "waiting"}) ? 2.5 : 0.9);  // until all of it has come
});

}  // namespace
