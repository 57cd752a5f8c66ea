// Who drives a car through a race, and what its slides are worth.
#include <gtest/gtest.h>

#include "cars/tests/TestDrive.h"
#include "driving/ConditionalTrickScoreTracker.h"
#include "driving/RaceRunnerBase.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "gamedata/tricks/TrickTypes.h"

namespace {

class Runner final : public RaceRunnerBase {
public:
    explicit Runner(::CarManager& car) : RaceRunnerBase(car) {}
    float ScoringValue() const override { return 0; }
    Completion<> Course;
    bool IsDriving = false;

protected:
    Task<> RunRace(CancelToken ct) override {
        const Scope end([this] { IsDriving = false; });
        IsDriving = true;
        co_await Attach(Course.Get(), ct);
    }
};

struct Race {
    TestDrive Drive;
    Owned<Runner> Driver;
    Race() {
        Drive.Spawn("nibbet", 300);
        Driver = MakeOwned<Runner>(*Drive.Car);
        Drive.Held->Throttle = 1;
        App::Pump(60);
    }
    bool IsBraked() const { return Drive.Car->InputGeneratorManager().GetAccumulatedInput().IsBraking(); }
    double Seconds() const { return std::chrono::duration<double>(Driver->TimeTaken()).count(); }
};

}  // namespace

TEST(RaceRunner, DrivesBetweenStartAndEndOnly) {
    Race race;
    auto& runner = *race.Driver;
    EXPECT_TRUE(race.IsBraked());
    EXPECT_THROW(runner.ForfeitRace(), std::logic_error);
    EXPECT_EQ(race.Seconds(), 0);
    runner.StartRace();
    EXPECT_THROW(runner.StartRace(), std::logic_error);
    App::Pump(61);
    EXPECT_TRUE(runner.IsDriving);
    EXPECT_FALSE(race.IsBraked());
    EXPECT_NEAR(race.Seconds(), 1, 0.001);
    runner.Course.TrySet();
    App::Pump(10);
    EXPECT_EQ(runner.State(), RaceRunnerBase::States::Finished);
    EXPECT_NEAR(race.Seconds(), 1, 0.001);
    EXPECT_TRUE(race.IsBraked());
    runner.ForfeitRace();
    EXPECT_EQ(runner.State(), RaceRunnerBase::States::Forfeit);
    runner.Dispose();
    App::Pump(2);
    EXPECT_FALSE(race.IsBraked());
}

TEST(RaceRunner, EndsEarly) {
    enum Way { Forfeits, Fails, IsDisposed, IsForgotten, ForfeitsAtOnce };
    for (const auto way : {Forfeits, Fails, IsDisposed, IsForgotten, ForfeitsAtOnce}) {
        SCOPED_TRACE(way);
        Race race;
        auto& runner = *race.Driver;
        runner.StartRace();
        if (way != ForfeitsAtOnce) App::Pump(5);
        EXPECT_EQ(runner.IsDriving, way != ForfeitsAtOnce);
        race.Drive.ExpectsErrors = way == Fails;
        if (way == Forfeits || way == ForfeitsAtOnce) runner.ForfeitRace();
        if (way == Fails) runner.Course.TryFail(std::make_exception_ptr(std::runtime_error("The ghost is broken")));
        if (way == IsDisposed) runner.Dispose();
        if (way == IsForgotten) {
            race.Driver.reset();
            App::Pump(2);
            EXPECT_FALSE(race.IsBraked());
            continue;
        }
        App::Pump(3);
        EXPECT_FALSE(runner.IsDriving);
        EXPECT_EQ(race.IsBraked(), way != IsDisposed);
        EXPECT_EQ(runner.State(),
                  way == IsDisposed ? RaceRunnerBase::States::InProgress : RaceRunnerBase::States::Forfeit);
    }
}

TEST(TrickScore, CountsWhatIsEarnedWhileItIsTracked) {
    TestDrive drive;
    drive.Spawn("nibbet", 300);
    auto& drift = GameDatabase::First<DriftTrickDefinition>();
    ConditionalTrickScoreTracker tracker(drive.Car,
                                         [&](const TrickState& trick) { return trick.TrickDefinition == &drift; });
    // What the car's tricks are at the end of a step; the next step begins without those that have ended.
    std::vector<TrickState> tricks;
    const auto step = [&](TrickPhase phase, float score) {
        tricks = {{7, &drift, phase, score, 1}};
        drive.Car->SetTrickStates(tricks);
        FramePoint::PhysicsStep.Run();
    };
    step(TrickPhase::Ongoing, 300);
    tracker.StartTracking();
    step(TrickPhase::Ongoing, 420);
    tracker.StartTracking();
    EXPECT_FLOAT_EQ(tracker.PendingScore(), 120);
    EXPECT_FLOAT_EQ(tracker.Score(), 0);
    step(TrickPhase::Completed, 500);
    EXPECT_FLOAT_EQ(tracker.PendingScore(), 0);
    EXPECT_FLOAT_EQ(tracker.Score(), 200);
    EXPECT_EQ(tracker.CountedEntries(), 1);

    step(TrickPhase::Ongoing, 50);
    step(TrickPhase::Cancelled, 60);
    EXPECT_FLOAT_EQ(tracker.Score(), 200);
    EXPECT_EQ(tracker.CountedEntries(), 2);
    EXPECT_EQ(tracker.CancelledEntries(), 1);

    step(TrickPhase::Ongoing, 30);
    tracker.StopTracking(true);
    EXPECT_FLOAT_EQ(tracker.Score() + tracker.PendingScore(), 230);
    {
        const auto tracking = tracker.TrackScope(false);
        step(TrickPhase::Ongoing, 40);
        EXPECT_FLOAT_EQ(tracker.PendingScore(), 10);
    }
    EXPECT_FALSE(tracker.IsTracking());
    EXPECT_FLOAT_EQ(tracker.Score() + tracker.PendingScore(), 230);
    EXPECT_EQ(tracker.CountedEntries(), 3);
    tracker.ClearScore();
    EXPECT_EQ(tracker.Score() + float(tracker.CountedEntries()), 0);
    EXPECT_EQ(tracker.CancelledEntries(), 1);
}
