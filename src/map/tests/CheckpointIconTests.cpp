// Where the next checkpoints of a way are, on the minimap.
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "map/RacePathCheckpointMinimapIcons.h"

// Drives a car along the way in steps of 0.005 and collects each change of the icons. The whole
// list is compared, so a wrong state between two checkpoints fails as well.
TEST(CheckpointIcons, ShowTheTargetAndTheNextOne) {
    struct Case {
        bool isLoop;
        std::vector<std::string> shown;  // at the start and after each checkpoint
    };
    for (const auto& [isLoop, shown] :
         {Case{false, {"target1 next2 ", "target2 next3 ", "target3 "}},
          Case{true, {"target1 next2 ", "target2 next0 ", "target0 next1 ", "target1 next2 "}}}) {
        Course course;
        course.Path = Spline::Through({{0, 0, 0}, {0, 0, 90}, {90, 0, 90}, {90, 0, 0}}, isLoop).Knots();
        course.IsLoop = isLoop;
        course.Checkpoints = {0, 0.3f, 0.6f, 1};
        auto& path = SceneObject::Create("way").AddComponent<RacePath>();
        path.Follow(course);
        auto& car = SceneObject::Create("car");
        auto& tracker = SceneObject::Create("tracker").AddComponent<RacePathEntityTracker>();
        tracker.Setup(&path, &car);
        auto& icons = SceneObject::Create("icons").AddComponent<RacePathCheckpointMinimapIcons>();
        icons.Setup(&path, &tracker, "target", "next");

        const auto& entries = MinimapIconCollection::Instance().IconEntries();
        std::vector<std::string> seen;
        const auto look = [&] {
            std::string text;
            for (const auto& entry : entries) {
                // Names an icon by the checkpoint nearest to it: t * 3.3 rounds 0, 0.3, 0.6 and 1
                // to 0, 1, 2 and 3. On a loop the remainder by 3 turns the end, 3, into the start,
                // 0.
                const float t = path.PrimarySpline()->FindNearest(entry->LocationProvider->PositionInDistrict()).t;
                text += entry->Template.Key + std::to_string(int(std::lround(t * 3.3f)) % (isLoop ? 3 : 4)) + " ";
            }
            if (seen.empty() || seen.back() != text) seen.push_back(text);
        };
        for (float t = 0; t < 1; t += 0.005f) {
            car.SetPosition(path.PrimarySpline()->Evaluate(t).position);
            App::Pump();
            look();
        }
        // The steps stop short of 1. An open way is driven to its very end, a loop a little past
        // its start, where "target1 next2 " has to come back.
        car.SetPosition(path.PrimarySpline()->Evaluate(isLoop ? 0.01f : 1).position);
        App::Pump();
        look();
        EXPECT_EQ(seen, shown);
        Destroy(&icons.Owner());
        EXPECT_TRUE(entries.empty());
        App::Reset();
    }
}
