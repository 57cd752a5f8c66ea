// A way, whoever follows it, and what is drawn of it.
#include <gtest/gtest.h>

#include "cars/tests/TestDrive.h"
#include "driving/RacePathEntityTracker.h"
#include "engine/assets/Content.h"
#include "engine/data/ContentStyle.h"
#include "engine/frame/App.h"

namespace {

Course StraightCourse(float length, std::vector<float> checkpoints) {
    Course course;
    course.Path = Spline::Through({{0, 0, 0}, {0, 0, length}}).Knots();
    course.Checkpoints = std::move(checkpoints);
    return course;
}

Course RoundCourse() {
    std::vector<Vec3> points;
    for (int i = 0; i < 12; ++i) points.push_back(FromEuler({0, float(i) * 30, 0}) * Vec3(-80, 0, 0));
    Course course;
    course.Path = Spline::Through(points, true).Knots();
    course.IsLoop = true;
    course.Checkpoints = {0, 0.25f, 0.5f, 0.75f, 1};
    return course;
}

class Way : public testing::Test {
protected:
    ~Way() override { App::Reset(); }

    void Follow(const Course& course) {
        Path.Follow(course);
        Tracker.OnTrackingReset.Add([this] { Heard += "reset "; });
        Tracker.OnCheckpointPassed.Add([this](int index) { Heard += std::to_string(index) + " "; });
        Tracker.OnTrackingProblemChanged.Add(
            [this](TrackingProblem problem) { Heard += "problem" + std::to_string(int(problem)) + " "; });
        Tracker.OpenTrackComplete.Add([this] { Heard += "end "; });
        Tracker.ClosedTrackLapComplete.Add([this] { Heard += "lap "; });
        Tracker.Setup(&Path, &Car);
    }
    void DriveTo(Vec3 target, float kmh = 120) {
        const float step = kmh / 3.6f / 60;
        for (Vec3 left = target - Car.Position(); glm::length(left) > 0; left = target - Car.Position()) {
            Car.SetPosition(Car.Position() + left * std::min(step / glm::length(left), 1.0f));
            App::Pump();
        }
    }
    std::string TakeHeard() { return std::exchange(Heard, ""); }

    SceneObject& Car = SceneObject::Create("car");
    RacePath& Path = SceneObject::Create("way").AddComponent<RacePath>();
    RacePathEntityTracker& Tracker = SceneObject::Create("tracker").AddComponent<RacePathEntityTracker>();
    std::string Heard;
};

}  // namespace

TEST_F(Way, IsLaidOutAndTravelsAsContent) {
    Path.Follow(RoundCourse());
    const auto places = [](const RacePath& path) {
        std::vector<int> percents;
        for (const auto& checkpoint : path.Checkpoints())
            percents.push_back(int(std::lround(checkpoint.GetNormalizedPosition(path) * 100)));
        return percents;
    };
    const std::string text = ToJson(Path, ContentStyle::Instance());
    auto& twin = SceneObject::Create("twin").AddComponent<RacePath>();
    ContentInput().Read(twin, ParseJson(text));
    EXPECT_EQ(twin.Splines(), Path.Splines());
    EXPECT_FLOAT_EQ(twin.TotalLength(), Path.TotalLength());
    EXPECT_EQ(places(twin), (std::vector{0, 25, 50, 75, 100}));
    EXPECT_EQ(Instantiate(Path).Checkpoints().back().MaxWidth, 16);

    for (const auto& [length, wanted] :
         std::map<float, std::vector<int>>{{400, {0, 20, 40, 60, 80, 100}}, {60, {0, 100}}}) {
        Path.Follow(StraightCourse(length, {}));
        EXPECT_EQ(places(Path), (std::vector{0, 100}));
        Path.GenerateCheckpoints();
        EXPECT_EQ(places(Path), wanted);
    }
    // Checkpoints of a place stay where they are when the way grows; those of a share move with it.
    Path.Follow(StraightCourse(400, {}));
    Path.GenerateCheckpoints();
    Path.SetSplines({Spline::Through({{0, 0, 0}, {0, 0, 800}})});
    EXPECT_EQ(places(Path), (std::vector{0, 20, 40, 60, 80, 100}));
    Path.SyncCheckpointDataWithSpline();
    EXPECT_EQ(places(Path), (std::vector{0, 10, 20, 30, 40, 100}));
}

TEST_F(Way, IsFollowedToItsEnd) {
    Follow(StraightCourse(300, {0, 0.25f, 0.5f, 0.75f, 1}));
    DriveTo({6, 0, 290});
    EXPECT_EQ(TakeHeard(), "reset 1 2 3 ");
    EXPECT_NEAR(Tracker.CurrentTargetTrackT(), 290 / 300.0f, 0.002f);
    DriveTo({6, 0, 310});
    DriveTo({0, 0, 0});
    EXPECT_EQ(TakeHeard(), "end ");
    EXPECT_TRUE(Tracker.IsOpenTrackComplete());

    Tracker.ResetTracking();
    EXPECT_EQ(TakeHeard(), "reset ");
    DriveTo({0, 0, 30});
    DriveTo({0, 0, 0});  // the wrong way round
    EXPECT_EQ(Tracker.TargetCheckpointIndex(), 1);
}

TEST_F(Way, GoesRoundAndRound) {
    Car.SetPosition({-80, 0, 0});
    Follow(RoundCourse());
    for (int i = 1; i <= 74; ++i) DriveTo(Path.PrimarySpline()->Evaluate(std::fmod(float(i) / 36, 1.0f)).position);
    EXPECT_EQ(TakeHeard(), "reset 1 2 3 4 lap 1 2 3 4 lap ");
    EXPECT_EQ(Tracker.ClosedTrackLapCount(), 2);
    EXPECT_TRUE(Tracker.IsOpenTrackComplete());
}

TEST_F(Way, SaysWhenSomebodyHasLostIt) {
    Follow(StraightCourse(300, {0, 0.25f, 0.5f, 1}));  // 16 m wide, and 2 m more on each side
    DriveTo({12, 0, 60});
    DriveTo({12, 0, 80});
    EXPECT_EQ(TakeHeard(), "reset problem1 ");
    DriveTo({0, 0, 150});
    EXPECT_EQ(Tracker.TargetCheckpointIndex(), 1);
    DriveTo({0, 0, 60});
    DriveTo({0, 0, 80});
    EXPECT_EQ(TakeHeard(), "problem0 1 ");

    DriveTo({60, 0, 80});
    EXPECT_EQ(TakeHeard(), "problem2 ");
    Tracker.ClearTrackingProblem();
    EXPECT_EQ(TakeHeard(), "problem0 ");

    Tracker.ResetTracking();
    Car.SetPosition({0, 0, 20});
    App::Pump();
    TakeHeard();
    App::Pump(300);  // standing is no problem, nor is crawling
    for (int i = 0; i < 4; ++i) DriveTo({i % 2 * 4.0f, 0, 18}, 15);
    EXPECT_EQ(TakeHeard(), "");
    for (int i = 0; i < 10; ++i) DriveTo({i % 2 * 10.0f, 0, 18}, 40);
    EXPECT_EQ(TakeHeard(), "problem3 ");
}
