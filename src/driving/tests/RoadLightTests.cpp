// What a way shows on the road: flares, and the line that leads along it.
#include <gtest/gtest.h>

#include "cars/tests/TestDrive.h"
#include "driving/FlareDecorator.h"
#include "driving/RacePathLine.h"
#include "driving/light/StretchToFitFlareConnector.h"
#include "engine/frame/App.h"

namespace {

class RoadLight : public testing::Test {
protected:
    void Follow(bool isLoop) {
        Course course;
        std::vector<Vec3> points;
        for (int i = 0; i < 12; ++i)
            points.push_back(isLoop ? FromEuler({0, float(i) * 30, 0}) * Vec3(-100, 0, 0) : Vec3(0, 0, float(i) * 40));
        course.Path = Spline::Through(points, isLoop).Knots();
        course.IsLoop = isLoop;
        course.Checkpoints = {0, 0.25f, 0.5f, 0.75f, 1};
        course.CheckpointWidth = 20;
        Path->Follow(course);
        Car->SetPosition(At(0));
        Tracker->Setup(Path, Car);
    }
    Vec3 At(float t) const { return Path->PrimarySpline()->Evaluate(std::fmod(t, 1.0f)).position; }
    void DriveTo(float t) {
        for (; Along < t; Along += 0.002f) {
            Car->SetPosition(At(Along));
            App::Pump();
        }
    }

    TestDrive Ground;
    Ref<SceneObject> Root = &SceneObject::Create("way"), Car = &SceneObject::Create("car");
    Ref<RacePath> Path = &Root->AddComponent<RacePath>();
    Ref<RacePathEntityTracker> Tracker = &SceneObject::Create("tracker").AddComponent<RacePathEntityTracker>();
    float Along = 0;
};

class Flares : public RoadLight {
protected:
    // The checkpoints whose flares burn, in their order along the way, and "|" for each line between them.
    std::string Burning() const {
        std::string burning;
        const int count = int(Path->Checkpoints().size());
        std::vector<std::string> seen(std::size_t(count), "");
        int index = 0;
        for (const auto* object : Decorator->Owner().Children()) {
            const auto* light = object->GetComponent<WayLight>();
            auto& text = seen[std::size_t(index)];
            if (object->ActiveSelf() && !light->IsForcedOff())
                text += light->Shape == WayLightShape::Line ? "|" : text.empty() ? std::to_string(index) : "";
            index += light->Shape == WayLightShape::Line;
        }
        for (const auto& text : seen) burning += text;
        return burning;
    }
    Ref<RacePathFlareDecorator> Decorator = &SceneObject::Create("flares").AddComponent<RacePathFlareDecorator>();
};

}  // namespace

TEST_F(Flares, BurnWhereTheCarIs) {
    Follow(false);
    for (const auto color : {ContractColor::Pink, ContractColor::Blue}) {
        Decorator->Setup(Path, color);
        Decorator->BindRacePathEntityTracker(Tracker);
        EXPECT_EQ(Burning(), "0|1|2|");
        if (color == ContractColor::Pink) Decorator->CleanUp();
    }
    DriveTo(0.35f);
    EXPECT_EQ(Burning(), "12|3|");  // the line that was crossed is gone
    Car->SetPosition(At(0.9f));
    App::Pump(2);
    EXPECT_EQ(Burning(), "2|");  // the one that leads back
    Tracker->ResetTracking();
    EXPECT_EQ(Burning(), "0|1|2|");

    Decorator->CleanUp();
    EXPECT_EQ(Burning(), "");
    Follow(true);
    Decorator->Setup(Path, ContractColor::Blue);
    Decorator->BindRacePathEntityTracker(Tracker);
    EXPECT_EQ(Burning(), "1|2|4|");
    Along = 0;
    DriveTo(0.85f);
    EXPECT_EQ(Burning(), "0|1|3");
}

TEST_F(Flares, StandBetweenTheWalls) {
    const auto settings = HeldAsset<FlareDecoratorSettings>("driving/way/Flares");
    const float padding = settings->WallPadding;
    const auto width = [&](float inset) {
        return settings->EvaluateFlarePlacement(20, {0, 1, 0}, Forward, Up, inset).PaddedWidth;
    };
    App::Pump();
    EXPECT_NEAR(width(0), 20 - padding, 0.01f);
    Ground.AddBox({-7, 2, 0}, {2, 4, 10}, 0, Layer::Wall);
    Ground.AddBox({7, 2, 0}, {2, 4, 10}, 0, Layer::Wall);
    App::Pump();
    const auto placement = settings->EvaluateFlarePlacement(20, {0, 1, 0}, Forward, Up, 0);
    EXPECT_NEAR(placement.PaddedWidth, 12 - padding, 0.01f);
    EXPECT_NEAR(placement.Width, 12, 0.01f);
    EXPECT_NEAR(placement.Center.y, 0, 0.01f);
    const auto connector = settings->TrySpawnConnector(placement, ContractColor::Blue, nullptr);
    EXPECT_NEAR(glm::distance(connector->Owner().ToWorld({0.5f, 0, 0}), placement.Right) *
                    glm::distance(connector->Owner().ToWorld({0.5f, 0, 0}), placement.Left),
                0, 0.01f);
}

TEST_F(RoadLight, LeadsAlongTheWay) {
    Ground.AddBox({0, 0, 100}, {10, 0.8f, 20}, 0, Layer::Drivable);  // a kerb of 0.4 m
    Ground.AddBox({0, 0, 200}, {10, 6, 20}, 0, Layer::Drivable);     // a step of 3 m
    App::Pump();
    Follow(false);
    auto& object = SceneObject::Create("line");
    object.SetActive(false);
    auto& line = object.AddComponent<RacePathLine>();
    line.RacePath = Path;
    object.SetActive(true);
    App::Pump();
    const auto& ribbon = *object.GetInChildren<LineStrip>();
    EXPECT_TRUE(ribbon.IsForcedOff());
    line.BindRacePathEntityTracker(Tracker);
    App::Pump();
    EXPECT_FALSE(ribbon.IsForcedOff());
    const auto& points = ribbon.Points();
    ASSERT_EQ(points.size(), 220u);
    EXPECT_NEAR(points.back().z, 440, 0.01f);
    const auto height = [&](float along) { return points[std::size_t(along / 440 * 219 + 0.5f)].y - 0.08f; };
    EXPECT_NEAR(height(100), 0.4f, 0.001f);
    EXPECT_NEAR(height(120), 0, 0.001f);
    EXPECT_NEAR(height(196), 3, 0.001f);
    EXPECT_GT(height(214), 1);
    EXPECT_NEAR(height(300), 0, 0.05f);

    // It goes where a gate was missed, and is back before it.
    DriveTo(0.24f);
    for (const auto& [along, aside] : {std::pair{0.28f, 30.0f}, {0.2f, 0.0f}}) {
        Car->SetPosition(At(along) + Right * aside);
        App::Pump(2);
        EXPECT_EQ(ribbon.IsForcedOff(), aside > 0) << along;
    }
    Along = 0;

    // A circuit of two laps: the line goes round until the last lap is half over.
    Follow(true);
    line.SetLapCount(2);
    App::Pump();
    EXPECT_TRUE(ribbon.IsLoop);
    const auto isClosed = [&] { return ribbon.Values().GetFloat("_RacePathClosed") > 0; };
    for (const auto& [along, wanted] :
         std::map<float, bool>{{0.8f, true}, {1.3f, true}, {1.7f, false}, {2.1f, false}}) {
        DriveTo(along);
        EXPECT_EQ(isClosed(), wanted) << along;
    }
    EXPECT_FLOAT_EQ(ribbon.Values().GetFloat("_VisibilityPosition"), Path->TotalLength());
}
