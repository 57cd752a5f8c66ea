// The steps of the first drive and the way into the first race, with a car and a real server.
#include "app/TempCarProvider.h"
#include "app/navigation/DistrictNavReqs.h"
#include "cars/drivers/Chassis.h"
#include "challenges/RacePortal.h"
#include "challenges/RacePortalManager.h"
#include "contracts/tests/ContractsFixture.h"
#include "engine/core/Waits.h"
#include "map/WorldMapScreen.h"
#include "tutorial/GameplayTutorialProcess.h"
#include "tutorial/MetagameTutorialRaceProcesses.h"
#include "tutorial/gameplay/RouteLessons.h"
#include "tutorial/metagame/MetagameTutorialGarageProcess.h"
#include "ui/GlobalBack.h"
#include "world/sound/MusicPlayer.h"

namespace {

using enum TutorialStepProgression;

// A step whose result the test dictates, so that the process around it can be tested without any
// driving.
class PlannedStep final : public GameplayTutorialStep {
public:
    // Static, because the steps are created from a template and the test has no hold on the single
    // instances.
    static inline std::function<TutorialStepProgression()> Plan;
    Task<TutorialStepProgression> Run(CarProviderRef, CancelToken ct) override {
        // Makes the step end in a later frame, so the process really has to wait for it.
        co_await NextFrame(ct);
        co_return Plan();
    }
    FIELDS_OF_DERIVED(PlannedStep, GameplayTutorialStep)
};
REGISTER_TYPE(PlannedStep);

// A lesson that is missed at once, each time: no barriers, no set-up, and Teach returns false.
class MissedLesson final : public DrivingLesson {
public:
    FIELDS_OF_DERIVED(MissedLesson, DrivingLesson)

private:
    Scope CloseRoads() override { return {}; }
    void SetUp(const CarProviderRef&, ScopedSceneObjects&) override {}
    Task<bool> Teach(Ref<CarManager>, CancelToken) override { co_return false; }
};
REGISTER_TYPE(MissedLesson);

// Contracts fixture with the few assets a car needs, plus helpers that answer dialogues as a
// player would, by tapping.
class FirstHours : public ContractsFixture {
protected:
    void SetUp() override {
        ContractsFixture::SetUp();
        MusicPlayer::Setup();
        Provide("cars/nibbet/car", R"({ "base": "driving/Chassis", "name": "Car",
            "components": [{ "type": "NitroEffectManager" }, { "type": "BackfireEffectManager" }],
            "children": [{ "name": "Shell", "components": [
                { "type": "MeshRenderer" },
                { "type": "DecalManager", "DecalProjectorRoot": "Shell", "MidLineRoot": "Shell" }] }] })");
        Provide("cars/nibbet/hood_stock", R"({ "name": "Part" })");
        Provide("wheels/bun", R"({ "name": "Wheel" })");
    }
    void TearDown() override {
        // The base is torn down first, while the assets added here can still be found; only then
        // are they removed.
        ContractsFixture::TearDown();
        for (const auto& key : _added) Assets::Remove(key);
    }
    // Notes each key, so that TearDown removes just what this fixture added.
    void Provide(const std::string& key, Asset* asset) {
        Assets::Add(key, asset);
        _added.push_back(key);
    }
    void Provide(const std::string& key, const char* text) { Provide(key, Template::Read(key, text)); }
    void Listen(std::string_view line) {
        Until([&] { return FindText(line) != nullptr; });
        // 60 frames are one second, as the sprint test below shows, which gives the dialogue time
        // to appear before the tap.
        App::Pump(60);
        Tap({960, 700});
    }
    // Like Listen, but taps the middle of the hotspot, so it also fails when the dialogue points
    // at nothing.
    void PressWhereTold(std::string_view line) {
        Until([&] { return FindText(line) != nullptr; });
        App::Pump(60);
        for (auto* button : Scenes::FindAll<Button>())
            if (button->Owner().Name() == "Hotspot") return Tap(MiddleOf(button->Owner()));
        FAIL() << "nothing to press";
    }

private:
    std::vector<std::string> _added;
};

// Two steps, played by plan. In the second case RepeatStep plays the first step again, Skip leaves
// it, RepeatStep holds the second and NextStep ends it: four plans for two steps.
// SkipAllTutorials, a failure or a cancellation ends the drive at once.
TEST_F(FirstHours, StepsDecideHowTheDriveEnds) {
    const Owned<Template> lessons(Template::Read("lessons", R"({
        "name": "Lessons", "GameplayTutorialProcess": { "Car": "nibbet", "TutorialSteps": ["Step", "Step"] },
        "children": [{ "name": "Step", "PlannedStep": {} }] })"));
    const auto say = [](TutorialStepProgression progression) { return [=] { return progression; }; };
    const auto fail = []() -> TutorialStepProgression { throw std::runtime_error("broken"); };
    const auto cancel = []() -> TutorialStepProgression { throw Cancelled{}; };
    const std::pair<std::vector<std::function<TutorialStepProgression()>>, const char*> cases[] = {
        {{say(NextStep), say(NextStep)}, "complete"},
        {{say(RepeatStep), say(Skip), say(RepeatStep), say(NextStep)}, "complete"},
        {{say(NextStep), say(SkipAllTutorials)}, "skipped"},
        {{say(SkipAllTutorials)}, "skipped"},
        {{say(NextStep), fail}, "broken"},
        {{cancel}, "The operation was cancelled"}};
    for (const auto& [plans, end] : cases) {
        std::size_t played = 0;
        // A step too many makes at() throw, which turns up as a failed drive instead of reading
        // past the plans.
        PlannedStep::Plan = [&] { return plans.at(played++)(); };
        auto& process = *Instantiate(lessons->Root()).GetComponent<GameplayTutorialProcess>();
        const auto drive = process.Execute({});
        Until([&] { return drive.IsDone(); });
        drive.MarkObserved();
        using enum GameplayTutorialProcess::Result;
        // Failure is asked about first; the result is read only from a drive that has one.
        EXPECT_EQ(drive.HasFailed()            ? MessageOf(drive.Failure())
                  : drive.Result() == Complete ? "complete"
                                               : "skipped",
                  end);
        // Catches a drive that stops early, which the ending alone would not show.
        EXPECT_EQ(played, plans.size()) << end;
        App::Pump();
        // However the drive ended, its car must be gone one frame later.
        EXPECT_TRUE(CarManager::All().empty()) << end;
        Destroy(&process.Owner());
    }
}

// One lesson object runs three times, so it can count its misses across runs. The first two ask
// for a repeat without the word; the third says it and leads on.
TEST_F(FirstHours, AWordLeadsOnAfterTheThirdMiss) {
    const Owned<Template> step(Template::Read("lesson", R"({ "name": "Lesson", "MissedLesson": {
        "StartPosition": ".", "GoOnLocale": "Tutorial.GoOn", "NegativeDynamicToast": "ui/tutorial/Word" } })"));
    auto& lesson = *Instantiate(step->Root()).GetComponent<MissedLesson>();
    auto& car = SpawnChassis(OwnCar().Build(), {});
    // The test builds no ground, so the car would fall.
    car.Rigidbody().UsesGravity = false;
    const auto provider = std::make_shared<TempCarProvider>(car);
    for (const bool isLast : {false, false, true}) {
        const auto run = lesson.Run(provider, {});
        bool isTold = false;
        Until([&] {
            // Looked for at each poll and remembered, as the word may be gone again by the time
            // the run is done.
            isTold |= FindText("It will come. On we go.") != nullptr;
            return run.IsDone();
        });
        EXPECT_EQ(run.Result(), isLast ? NextStep : RepeatStep);
        EXPECT_EQ(isTold, isLast);
    }
}

// Time before StartTimer must not count, and a second start must begin afresh.
TEST_F(FirstHours, TheSprintIsTimedFromItsStart) {
    GameplaySprintTutorialSequence::TimeKeeper timer(1);
    App::Pump(60);
    // A second has passed, yet the whole limit is left, because the timer has not been started.
    EXPECT_EQ(float(timer.Remaining()), 1);
    for (int start = 0; start < 2; ++start) {
        timer.StartTimer();
        App::Pump(90);
        // 90 frames are 1.5 seconds, and 1 - 1.5 = -0.5. Without a fresh start, the second round
        // would give -2.
        EXPECT_NEAR(float(timer.Remaining()), -0.5f, 0.01f);
    }
}

// The portal stands at 100 on the z axis with a range of 3, so a car left where it spawned would
// not be in reach of it.
TEST_F(FirstHours, ACarFarFromTheFirstGateIsBroughtThere) {
    const Owned<Template> district(Template::Read("district", R"({
        "name": "Portal", "active": false, "position": [0, 0, 100],
        "RacePortal": { "RaceDefinition": "race_tidewall_dash", "ActivationRange": 3 } })"));
    const auto& portal = *Instantiate(district->Root()).GetComponent<RacePortal>();
    const Ref car = &SpawnChassis(OwnCar().Build(), {});
    car->Rigidbody().UsesGravity = false;
    // Signed beforehand, so that the race request can be checked against the contract's first race
    // at the end.
    const auto contract = Sign("nibbet_hood_vent");
    const auto provider = std::make_shared<TempCarProvider>(*car);
    const auto challenges = MakeOwned<ChallengeGameplayProcessManager>(ProceedTcs(), client, provider, false);
    const auto portals = MakeOwned<RacePortalManager>(ProceedTcs(), client, provider, challenges.get(), false);

    const auto way = MetagameTutorialEnterRaceProcess::Run(portals.get(), car, client, {});
    App::Pump(4 * 60);
    // Four seconds on, the portal's own screen must not have opened; the dialogue below asks for
    // the press instead.
    EXPECT_FALSE(portal.PortalScreenInstance());
    PressWhereTold("Warm tyres? Press play.");
    const auto race = RequestAs<RaceNavReq>(Wait(way));
    ASSERT_TRUE(race);
    EXPECT_EQ(race->ContractRace, contract->Races().front().get());
}

// With another contract process already running, both contract steps end unsigned, no race is
// found and the request leads to the garage.
TEST_F(FirstHours, WithoutARaceTheWayLeadsBackToTheGarage) {
    for (const char* map : {"world/brinehook/map", "world/vesperfell/map"})
        Provide(map, Object::New<Texture>(TextureShape{}));
    const auto map = DisposeAtEnd(WorldMapScreen::Instantiate(client));
    CancelSource elsewhere;
    const auto contracts = ContractsProcess::Run(client, {}, elsewhere.get_token());  // so that none can be signed
    // Stands in for the garage's play button, which the first of the hotspot dialogues points at.
    auto& play = Add(nullptr, "play", R"({ "right": 100, "bottom": 100, "width": 300, "height": 100 })");
    const auto way = MetagameTutorialGarageProcess::Run(play.GetComponent<RectTransform>(), client, {});
    Listen("So this is yours. Smells of varnish.");
    Listen("We race on contracts. You sign, you drive, you get paid.");
    Until([] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; });
    App::Pump(60);
    // The instruction panels are left with the back key, or the next dialogue would not come.
    GlobalBack::Invoke();
    for (const char* line :
         {"Everything starts on the map.", "Sign one that pays in parts.", "One more. This one pays the bills."})
        PressWhereTold(line);
    EXPECT_TRUE(RequestAs<GarageNavReq>(Wait(way)));
    // Ends the blocking process and gives it a second to wind down before the map goes.
    elsewhere.request_stop();
    App::Pump(60);
}

}  // namespace
