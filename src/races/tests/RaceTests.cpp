// Races on a flat ground of their own: the project's drivers against their own ghosts.
#include <gtest/gtest.h>

#include "cars/drivers/WayDrivers.h"
#include "cars/tests/TestDrive.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/render/Renderer.h"
#include "races/DriftRaces.h"
#include "races/kinds/MarkerHuntRace.h"
#include "races/kinds/TimedRaces.h"

namespace {

// Its drivers are as far as the test says.
class SprintOnPaper final : public TimedRace {
public:
    void Awake() override {}
    void Begin(CarManager& player, CarManager& rival, const Ref<::RacePath>& path) {
        RacePath = path;
        Config.PlayerCar = &player, Config.OpponentCar = &rival;
        Config.Opponent.OpponentFound = true;
        RaceKind::Setup();
    }
    bool IsFirstAt(float own, float rivals) {  // shares of the way
        Player<TimedRunner>().Progress = Percent::FromZeroToOne(own);
        Opponent<TimedRunner>()->Progress = Percent::FromZeroToOne(rivals);
        return IsPlayerFirst();
    }
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost&) const override {
        return MakeOwned<SprintPlayerRunner>(car, RacePath);
    }
    using TimedRace::CleanUp;
};

class RaceTest : public testing::Test {
protected:
    RaceTest() {
        App::SetPlaying(false);
        GameDatabase::EnsureItemIsInDatabase(*Object::New<MinimapIconTemplates>());  // which keeps it
        App::SetPlaying(true);
    }
    static constexpr float Patience = 120;  // seconds

    Ref<RacePath> MakePath(const Spline& way, int checkpoints) const {
        Course course;
        course.Path = way.Knots();
        course.IsLoop = way.IsClosed();
        course.Length = way.Length();
        for (int i = 0; i < checkpoints; ++i) course.Checkpoints.push_back(float(i) / float(checkpoints - 1));
        auto& path = SceneObject::Create("path").AddComponent<RacePath>();
        path.Follow(course);
        return &path;
    }
    template<class Driver>
    CarManager& SpawnWith(const Spline& way) {
        auto& car = drive.Spawn("nibbet", 300, {{way.Knots().front().Position + Up * 0.2f}, NoRotation});
        car.InputGeneratorManager().AddInputGenerator(std::make_shared<Driver>(car, way));
        return car;
    }
    static void Finish(RaceRunner& runner) {
        runner.StartRace();
        for (int i = 0; i < Patience * 60 && !runner.Finished(); ++i) App::Pump();
        EXPECT_EQ(runner.State(), RaceRunnerBase::States::Finished);
    }

    TestDrive drive;
    const Spline straight = Spline::Through({{0, 0, 0}, {0, 0, 100}, {30, 0, 200}, {30, 0, 400}});
    const Spline ring =
        Spline::Through({{0, 0, 0}, {0, 0, 60}, {40, 0, 100}, {80, 0, 60}, {80, 0, 0}, {40, 0, -40}}, true);
};

TEST_F(RaceTest, AGhostTakesAsLongAsItsDriver) {
    const auto path = MakePath(straight, 5);
    auto& car = SpawnWith<RacingDriver>(straight);
    App::Pump(60);
    const auto playerRunner = MakeOwned<SprintPlayerRunner>(car, path);
    auto& player = *playerRunner;
    Finish(player);
    EXPECT_NEAR(player.UnitsRemaining(), 0, 1);
    ASSERT_TRUE(player.HasRecording());

    auto& ghostCar = drive.Spawn("nibbet", 300, {{50, 0.2f, 0}, NoRotation});
    const auto ghostRunner = MakeOwned<SprintRaceOpponentReplayRunner>(ghostCar, player.GetRecording(), path);
    auto& ghost = *ghostRunner;
    Finish(ghost);
    EXPECT_NEAR(ghost.ScoringValue(), player.ScoringValue(), 0.1f);
    EXPECT_FALSE(ghost.HasRecording());
    player.Dispose();
    ghost.Dispose();

    // One that is said to take longer does.
    const auto liar = MakeOwned<SprintRaceOpponentReplayRunner>(ghostCar, player.GetRecording(), path);
    liar->FinishesNoSooner = player.TimeTaken() + std::chrono::seconds(5);
    Finish(*liar);
    EXPECT_NEAR(liar->ScoringValue(), player.ScoringValue() + 5, 0.1f);
    liar->Dispose();
}

TEST_F(RaceTest, CircuitsCountLaps) {
    auto& car = SpawnWith<RacingDriver>(ring);
    const auto playerRunner = MakeOwned<CircuitPlayerRunner>(car, MakePath(ring, 4), 2);
    auto& player = *playerRunner;
    player.StartRace();
    int lapsSeen = 0;
    for (int i = 0; i < Patience * 60 && !player.Finished(); ++i, App::Pump())
        lapsSeen = std::max(lapsSeen, player.LapsCompleted);
    EXPECT_TRUE(player.Finished());
    EXPECT_EQ(lapsSeen, 1);
    EXPECT_GT(player.UnitsTraveled(), ring.Length() * 1.95f);
    player.Dispose();
}

// Steering keys and a tap of the handbrake.
TEST_F(RaceTest, ABendTakenSidewaysScores) {
    auto& car = drive.Spawn("nibbet", 300);
    drive.RollAt(80);
    ConditionalTrickScoreTracker tracker(&car, [](const TrickState&) { return true; });
    tracker.StartTracking();
    drive.BeginSlide();
    for (int i = 0; i < 180; ++i) {
        drive.Held->Steer = drive.Slip() > -30 ? 1 : 0;
        App::Pump();
    }
    drive.Held->Steer = 0;
    TestDrive::Drive(2);
    EXPECT_FALSE(drive.IsDrifting());
    EXPECT_GT(tracker.Score(), 300);
}

TEST_F(RaceTest, ADriftAttackEndsWhenItsTimeIsUp) {
    auto& car = SpawnWith<SlidingDriver>(ring);
    const auto playerRunner = MakeOwned<DriftAttackPlayerRunner>(car, MakePath(ring, 4), std::chrono::seconds(30));
    auto& player = *playerRunner;
    Finish(player);
    EXPECT_NEAR(TotalSeconds(player.TimeTaken()), 30, 0.1);
    const float points = player.Points();
    EXPECT_GT(points, 500);
    App::Pump(60);
    EXPECT_EQ(player.Points(), points);
    player.Dispose();
}

TEST_F(RaceTest, SlidesOffTheCourseDoNotCount) {
    auto& car = SpawnWith<SlidingDriver>(ring);
    const auto elsewhere = Spline::Through({{0, 0, 200}, {0, 0, 400}});
    const auto playerRunner = MakeOwned<DriftAttackPlayerRunner>(car, MakePath(elsewhere, 3), std::chrono::seconds(15));
    ConditionalTrickScoreTracker all(&car, [](const TrickState&) { return true; });
    all.StartTracking();
    Finish(*playerRunner);
    EXPECT_GT(all.Score() + all.PendingScore(), 200);
    EXPECT_EQ(playerRunner->Points(), 0);
    playerRunner->Dispose();
}

TEST_F(RaceTest, WhoHasComeFartherIsFirst) {
    auto& race = SceneObject::Create("race").AddComponent<SprintOnPaper>();
    race.Begin(drive.Spawn("nibbet", 300), drive.Spawn("nibbet", 300, {{3, 0.2f, 0}, NoRotation}),
               MakePath(straight, 5));
    const float length = straight.Length();
    EXPECT_TRUE(race.IsFirstAt(0, 0));
    EXPECT_TRUE(race.IsFirstAt(100 / length, 50 / length));
    EXPECT_FALSE(race.IsFirstAt(50 / length, 100 / length));
    EXPECT_TRUE(race.IsFirstAt(100 / length, 100.1f / length));
    race.CleanUp();
}

TEST_F(RaceTest, AGhostThatIsLateToADriftSprintEndsWithWhatItHas) {
    const auto path = MakePath(straight, 5);
    auto& car = drive.Spawn("nibbet", 300);
    const auto lateRunner = MakeOwned<DriftSprintPlayerRunner>(car, path);
    auto& late = *lateRunner;
    late.StartRace();
    App::Pump(60);
    late.SetRemainingTime(2);
    App::Pump(110);
    EXPECT_FALSE(late.Finished());
    App::Pump(20);
    EXPECT_TRUE(late.Finished());
    late.Dispose();
}

TEST_F(RaceTest, MarkersShineInTheContractsColour) {
    auto& marker = InstantiateAsset<MarkerDecorator>("races/Marker");
    marker.Setup(ContractColor::Blue);
    for (auto* light : marker.Owner().GetAllInChildren<Renderer>(true)) {
        const bool isRivals = light->Owner().IsChildOf(*marker.Owner().FindChild("Opponent"));
        EXPECT_EQ(light->Materials.at(0)->Key(), isRivals ? "driving/way/Red" : "driving/way/Blue");
    }
}

TEST_F(RaceTest, MarkersAreCollectedByComingNear) {
    const std::vector<Marker> markers{{{0, 0, 50}}, {{7, 0, 100}}, {{25, 0, 200}}};
    auto& car = SpawnWith<RacingDriver>(straight);
    const auto playerRunner = MakeOwned<MarkerHuntPlayerRunner>(car, markers, TemplateReference<MinimapIcon>());
    auto& player = *playerRunner;
    int told = 0;
    const auto hears = player.MarkerCollected.Subscribe([&] { ++told; });
    EXPECT_EQ(MinimapIconCollection::Instance().IconEntries().size(), 3u);
    Finish(player);
    EXPECT_EQ(told, 3);
    EXPECT_TRUE(MinimapIconCollection::Instance().IconEntries().empty());
    player.Dispose();
}

}  // namespace
