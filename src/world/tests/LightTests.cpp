/*
 * Checks fog tinting, lightmap sharing between levels of detail, the clean-up after combining
 * meshes, cull distances per layer and light probe volumes. The cases share a fixture that
 * collects logged errors and resets the app afterwards, so that objects and registrations don't
 * leak from one case into the next. Most build a small scene by hand, run one baking or render
 * step directly and look at what it left behind.
 */
#include <gtest/gtest.h>

#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/render/LodGroup.h"
#include "engine/scene/SceneObject.h"
#include "world/light/BakedTransfers.h"
#include "world/light/Combiner.h"
#include "world/light/FogColour.h"
#include "world/light/LightProbePlacement.h"
#include "world/light/PerLayerCullDistance.h"

namespace {

struct WorldLight : testing::Test {
    std::vector<std::string> errors;
    // The sink writes into errors through this, so errors is declared before it, and the
    // destructor removes the sink before the vector goes.
    int sink = Log::AddSink([this](const LogEntry& entry) {
        if (entry.level == LogLevel::Error) errors.emplace_back(entry.message);
    });
    // Some cases provoke errors on purpose. They are compared in the vector and needn't clutter
    // the console.
    WorldLight() { Log::SetConsole(false); }
    ~WorldLight() override {
        Log::RemoveSink(sink);
        Log::SetConsole(true);
        App::Reset();
    }
    static MeshRenderer& Make(const char* name, int page, SceneObject* parent = nullptr) {
        auto& renderer = SceneObject::Create(name, parent).AddComponent<MeshRenderer>();
        renderer.Lightmap.Index = page;
        return renderer;
    }
};

TEST_F(WorldLight, TheAirEasesTowardsItsTint) {
    // The hue goes on over its end where that is shorter.
    Vec3 shift{0.9f, 0, 0};
    // From 0.9 to 0.1 the hue has 0.8 to go backwards but 0.2 forwards over 1, so three steps of
    // 0.05 end at 1.05 and not at 0.75. The last component reaches -0.05 in the first step and
    // must not overshoot in the others.
    for (int i = 0; i < 3; ++i) shift = ModifyFogColorPass::Approach(shift, {0.1f, 0.5f, -0.05f}, 0.05f);
    EXPECT_NEAR(shift.x, 1.05f, 1e-5f);
    EXPECT_NEAR(shift.y, 0.15f, 1e-5f);
    EXPECT_NEAR(shift.z, -0.05f, 1e-5f);
    // Red has hue 0. Turned by -2/3 it wraps to 1/3, which is green.
    const Vec3 red{1, 0, 0}, turned = ModifyFogColorPass::Shifted(red, {-2.0f / 3, 0, 0});
    EXPECT_LT(glm::distance(turned, Vec3(0, 1, 0)), 1e-4f);
    // Without saturation and with half the brightness, red becomes a middle grey.
    EXPECT_LT(glm::distance(ModifyFogColorPass::Shifted(red, {0, -1, -0.5f}), Vec3(0.5f)), 1e-4f);
}

TEST_F(WorldLight, CoarseLevelsBorrowTheirLight) {
    auto& house = SceneObject::Create("House");
    auto& group = house.AddComponent<LodGroup>();
    auto &fine = Make("Fine", 3, &house), &coarse = Make("Coarse", -1, &house), &more = Make("More", -1, &house);
    // Two coarse renderers face a single fine one. Coarse takes over its lightmap, More is left at
    // -1, and the one error names the object that holds the component.
    group.Levels = {{40, {&fine}}, {0, {&coarse, &more}}};
    coarse.Owner().AddComponent<LightmappedLod>();
    EXPECT_EQ(coarse.Lightmap, fine.Lightmap);
    EXPECT_EQ(more.Lightmap.Index, -1);
    EXPECT_EQ(errors, std::vector<std::string>{"Lightmapped Lod : Error setting lightmap settings on Coarse"});
    // Stray hangs below the house but is listed in none of the group's levels.
    Make("Stray", -1, &house).Owner().AddComponent<LightmappedLod>();
    EXPECT_EQ(errors.back(), "Lightmapped Lod : lod index not found on Stray");

    auto& source = Make("Source", 5);
    auto& transfer = source.Owner().AddComponent<TransferLightmapData>();
    // An empty target must not stop the bake. Afterwards the component is gone from its object, as
    // it has no work left at run time.
    transfer.Targets = {&more, nullptr};
    transfer.BakeForBuild();
    EXPECT_EQ(more.Lightmap.Index, 5);
    EXPECT_FALSE(source.Owner().GetComponent<TransferLightmapData>());
}

TEST_F(WorldLight, CombinedPiecesGoWithTheirEmptyParents) {
    auto& root = SceneObject::Create("Root");
    auto& combiner = root.AddComponent<Combiner>();
    auto &block = SceneObject::Create("Block", &root), &row = SceneObject::Create("Row", &block);
    auto &kept = SceneObject::Create("Kept", &root), &piece = Make("Piece", 0, &row).Owner();
    auto& lone = Make("Lone", 0, &kept).Owner();
    // This component is what keeps Kept alive once its only child is gone. Block and Row hold
    // nothing but each other and the piece, so they go with it.
    kept.AddComponent<LodGroup>();
    combiner._combined = true;
    combiner._combinedSourceRenderers = {piece.GetComponent<MeshRenderer>(), lone.GetComponent<MeshRenderer>()};
    // A Ref can still be asked about its object after that was destroyed, which the plain
    // references above can't.
    const Ref<SceneObject> blockRef(&block), keptRef(&kept), loneRef(&lone);
    combiner.BakeForBuild();
    App::Pump(1);
    EXPECT_FALSE(blockRef);
    EXPECT_FALSE(loneRef);
    EXPECT_TRUE(keptRef);
    EXPECT_FALSE(root.GetComponent<Combiner>());
}

TEST_F(WorldLight, CamerasSeeLayersFromTheirOwnDistance) {
    auto settings = MakeOwned<PerLayerCullDistanceSettings>();
    // The first entry for Destructible decides: a Reflection camera gets 0 below and not the 9 of
    // the second. The empty and the unknown layer name must do no harm to the entries after them.
    ContentInput().Read(*settings, ParseJson(R"({"CullDistances": [
        {"Layer": "Destructible", "Distance": 160, "CameraTypes": ["Game", "Scene"]},
        {"Layer": "Destructible", "Distance": 9, "CameraTypes": ["Reflection"]},
        {"Layer": "", "Distance": 5}, {"Layer": "Nowhere", "Distance": 5}, {"Layer": "Car", "Distance": 70}]})"));
    auto& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    PerLayerCullDistanceFeature feature;
    std::vector<RenderPass*> passes;
    // A mark to show whether the feature writes at all. Without settings the 4 stays; with them a
    // layer that has no entry goes back to 0.
    camera.LayerReach[0] = 4;
    feature.AddPasses(camera, passes);
    EXPECT_EQ(camera.LayerReach[0], 4);  // no settings
    feature.Settings = settings.get();
    feature.AddPasses(camera, passes);
    EXPECT_EQ(camera.LayerReach[0], 0);
    EXPECT_EQ(camera.LayerReach[std::size_t(Layer::Destructible)], 160);
    EXPECT_EQ(camera.LayerReach[std::size_t(Layer::Car)], 70);
    camera.Kind = CameraKind::Reflection;
    feature.AddPasses(camera, passes);
    EXPECT_EQ(camera.LayerReach[std::size_t(Layer::Destructible)], 0);
}

TEST_F(WorldLight, VolumesHoldWhatLiesWithinThem) {
    auto& object = SceneObject::Create("Volume");
    object.SetPosition({10, 0, 0});
    object.SetRotation(FromEuler({0, 90, 0}));
    // The quarter turn about the upright axis swaps width and depth, so the volume measures 8, 2,
    // 4 in the world. Around x = 10 it reaches from 6 to 14 and in z from -2 to 2, which puts 13.9
    // inside and 2.1 outside.
    object.SetLocalScale({4, 2, 8});
    auto& volume = object.AddComponent<LightProbeInclusionVolume>();
    EXPECT_EQ(LightProbeInclusionVolume::Active.size(), 1u);
    EXPECT_TRUE(LightProbeExclusionVolume::Active.empty());
    EXPECT_TRUE(volume.ContainsPoint({13.9f, 0.9f, 1.9f}));
    EXPECT_FALSE(volume.ContainsPoint({10, 0, 2.1f}));
    EXPECT_LT(glm::distance(volume.Bounds().Size(), Vec3(8, 2, 4)), 1e-4f);
}

}  // namespace
