// What is seen of a car: shader values, skid marks, swinging parts.
#include <gtest/gtest.h>

#include "cars/visuals/SingleAxisSwingSpring.h"
#include "cars/visuals/SkidMarkRenderer.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"

namespace {

// The base class creates the properties, and the references name them for as long as the block
// lives.
struct PaintBlock final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& Gloss = CreateProperty("_Gloss", QvrMaterialPropertyType::Float);
    // Three vectors of four floats each, so the indices 0 to 2 are valid and the values are read
    // back as 12 floats.
    QvrMaterialProperty& Tints = CreateProperty("_Tints", QvrMaterialPropertyType::VectorArray, 3);
};
struct HeatBlock final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& Heat = CreateProperty("_Heat", QvrMaterialPropertyType::Float);
};

class CarLook : public testing::Test {
protected:
    // Reset before and after, so that no test builds on what another one left.
    CarLook() { App::Reset(); }
    ~CarLook() override { App::Reset(); }
};

class MaterialProperties : public CarLook {
protected:
    MeshRenderer& Show(const char* name, Material& material) {
        auto& renderer = SceneObject::Create(name, &_car).AddComponent<MeshRenderer>();
        renderer.Materials = {&material};
        return renderer;
    }

    // Members are initialised in the order of declaration: the car has to come before its manager,
    // and both the car and the materials before the renderers, because Show uses them.
    SceneObject& _car = SceneObject::Create("car");
    QvrMaterialPropertyManager& _manager = _car.AddComponent<QvrMaterialPropertyManager>();
    // Body and pipe share the first material, the screen has the second. A block for the shader of
    // the first therefore reaches two of the three renderers.
    Owned<Material> _paint = MakeOwned<Material>("Plain"), _other = MakeOwned<Material>("Copy");
    MeshRenderer &_body = Show("body", *_paint), &_pipe = Show("pipe", *_paint), &_screen = Show("screen", *_other);
};

}  // namespace

TEST_F(MaterialProperties, GoOnlyToTheRenderersThatTheirBlockIsMeantFor) {
    std::shared_ptr<PaintBlock> paint;
    std::shared_ptr<HeatBlock> heat;
    _manager.PrepareBlock(paint, {&_paint->GetShader()});
    // No shaders but one renderer, so only the pipe is affected. It now has two blocks and the
    // body one, which puts them into different groupings.
    _manager.PrepareBlock(heat, {}, {&_pipe});
    paint->Gloss.Set(0.5f), paint->Tints.Set(2, Vec4{1, 2, 3, 4}), heat->Heat.Set(0.25f);
    _manager.ApplyMaterialProperties();
    EXPECT_EQ(_body.Values().GetFloat("_Gloss"), 0.5f);
    // Vector 2 starts at float 2 * 4 = 8, so its last component, 4, is float 11.
    EXPECT_EQ(_body.Values().GetFloats("_Tints")[11], 4);
    EXPECT_FALSE(_body.Values().Has("_Heat"));
    EXPECT_EQ(_pipe.Values().GetFloat("_Gloss"), 0.5f);
    EXPECT_EQ(_pipe.Values().GetFloat("_Heat"), 0.25f);
    EXPECT_TRUE(_screen.Values().IsEmpty());
    EXPECT_THROW(paint->Tints.Set(3, Vec4{0}), std::exception);
}

TEST_F(MaterialProperties, AreWrittenOnlyWhenTheyChange) {
    std::shared_ptr<PaintBlock> paint;
    _manager.PrepareBlock(paint, {&_paint->GetShader()});
    paint->Gloss.Set(0.5f);
    _manager.ApplyMaterialProperties();
    // What somebody else writes stays until a value really changes.
    _body.SetValues({}), _pipe.SetValues({});
    // A step of 0.00005 is too small to count as a change, so the emptied renderers stay empty.
    // The step to 0.6 below does count.
    paint->Gloss.Set(0.50005f);
    _manager.ApplyMaterialProperties();
    EXPECT_TRUE(_body.Values().IsEmpty());
    paint->Gloss.Set(0.6f);
    _manager.ApplyMaterialProperties();
    EXPECT_EQ(_body.Values().GetFloat("_Gloss"), 0.6f);
    EXPECT_EQ(_pipe.Values().GetFloat("_Gloss"), 0.6f);  // both renderers of the block
}

TEST_F(MaterialProperties, KeepTheirBlockWhileItsTargetsStay) {
    std::shared_ptr<PaintBlock> paint;
    _manager.PrepareBlock(paint, {&_paint->GetShader()});
    // This copy keeps the first block alive after it is replaced, so that the pointers can be
    // compared and the old block written to.
    const auto first = paint;
    _manager.PrepareBlock(paint, {&_paint->GetShader()});
    EXPECT_EQ(paint, first);
    _manager.PrepareBlock(paint, {}, {&_screen});
    EXPECT_NE(paint, first);
    // The old one is gone for good, even if somebody still writes to it.
    first->Gloss.Set(1.0f), paint->Gloss.Set(0.25f);
    _manager.ApplyMaterialProperties();
    // Nothing was applied before the block was replaced, so the body never got a value from the
    // first one.
    EXPECT_TRUE(_body.Values().IsEmpty());
    EXPECT_EQ(_screen.Values().GetFloat("_Gloss"), 0.25f);
}

TEST_F(CarLook, SkidMarksFollowTheTyreAndFadeAway) {
    auto& mark = SceneObject::Create("mark").AddComponent<SkidMarkRenderer>();
    // Moves the tyre on by 0.25 in each frame. Since z is taken by reference, every call goes on
    // where the last one ended.
    const auto slide = [&](int steps, bool isSliding, float& z) {
        for (int i = 0; i < steps; ++i, z += 0.25f) {
            mark.Simulate(isSliding, true, {0, 0, z}, Up);
            App::Pump();
        }
    };
    float z = 0;
    slide(20, false, z);
    EXPECT_TRUE(mark.Points().empty());
    slide(40, true, z);
    const auto& points = mark.Points();
    ASSERT_GT(points.size(), 10u);
    EXPECT_LT(points.front().StaticIntensity, points.back().StaticIntensity);
    EXPECT_GT(points.back().Position.y, 0);  // above the road, or it would flicker
    // 960 steps, which is 16 seconds at 60 frames a second: enough for every point to fade and be
    // dropped.
    slide(60 * 16, false, z);
    EXPECT_TRUE(mark.Points().empty());
}

TEST_F(CarLook, SwingingPartsStayWithinTheirLimitsAndSurviveAStandingClock) {
    const auto flap = Owned<Template>(Template::Read("flap", R"({
        "components": [{ "type": "SingleAxisSwingSpring", "DrivenNode": "Blade", "MinAngle": -30, "MaxAngle": 20 }],
        "children": [{ "name": "Blade" }] })"));
    auto& hinge = Instantiate(flap->Root());
    auto& spring = *hinge.GetComponent<SingleAxisSwingSpring>();
    float lowest = 0, highest = 0;
    for (int i = 0; i < 240; ++i) {
        // Thrown up and down, now and then without any time between two frames.
        hinge.SetPosition({0, i % 40 < 20 ? float(i % 40) : float(40 - i % 40), 0});
        // Every seventh frame, the first included, lasts no time at all. A speed got by dividing
        // by that time would not be a number, and the check below fails for such an angle because
        // both comparisons are false.
        App::Pump(1, i % 7 == 0 ? 0 : 1.0 / 60);
        const float angle = spring.ApplyRotationConstraint();
        ASSERT_TRUE(angle > -30.1f && angle < 20.1f) << angle;
        lowest = std::min(lowest, angle), highest = std::max(highest, angle);
    }
    // Without this a part that never moves would pass as well.
    EXPECT_GT(highest - lowest, 5);
}
