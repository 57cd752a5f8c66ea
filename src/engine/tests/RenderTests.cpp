/*
 * Checks drawing from single shader values up to whole frames with cameras, volumes and features.
 * Tests on Render work without a device; those on Drawing open a hidden window, draw into a
 * texture of 64 x 48 or onto the screen, for which nullptr stands, and compare pixels or counts
 * with sums done by hand. A shader that does not compile gives an entry in the log rather than an
 * exception, so Drawing collects errors there and many of its tests end by asking that there be
 * none.
 */
#include <gmock/gmock.h>

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/DeviceTexture.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/graphics/ShaderSource.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "engine/render/CloseShapes.h"
#include "engine/render/DrawList.h"
#include "engine/render/LodGroup.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderFeature.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Volume.h"
#include "engine/window/Window.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Render : testing::Test {
    // Runs for Drawing after its own members have been destroyed, so the reset finds window and
    // target already gone.
    ~Render() override { App::Reset(); }
};

// A window that nobody sees, with the errors that drawing in it gave.
struct Drawing : Render {
    // Stands first because members are made in order and destroyed in reverse: the target comes
    // after the window and goes before it.
    Window window{"test", {64, 48}, true};
    std::vector<std::string> errors;
    int sink = Log::AddSink([this](const LogEntry& entry) {
        if (entry.level >= LogLevel::Error) errors.emplace_back(entry.message);
    });
    Owned<RenderTexture> target = MakeOwned<RenderTexture>(64, 48, true);

    ~Drawing() override { Log::RemoveSink(sink); }

    // Reads one pixel, with y counted from the top, and leaves the texture as the active target,
    // which matters to whoever draws next.
    Colour PixelOf(RenderTexture& texture, int x, int y) {
        const auto pixels = MakeOwned<Texture>(TextureShape{.width = 1, .height = 1});
        Graphics::SetActiveTarget(&texture);
        Graphics::ReadPixels({x, y}, {1, 1}, *pixels);
        return pixels->PixelAt(0, 0);
    }
};

// A flat square at z = 0. Both triangles go clockwise with x to the right and y up, so culling
// treats them alike; the bounds have no depth.
Owned<Mesh> MakeSquare(Vec2 low, Vec2 high) {
    const DynamicVertex corners[]{
        {{low.x, low.y, 0}}, {{low.x, high.y, 0}}, {{high.x, high.y, 0}}, {{high.x, low.y, 0}}};
    const std::uint32_t indices[]{0, 1, 2, 0, 2, 3};
    auto mesh = MakeOwned<Mesh>();
    mesh->Set(corners, indices, {{low.x, low.y, 0}, {high.x, high.y, 0}});
    return mesh;
}

Owned<Shader> MakeShader(std::string_view source) { return Owned<Shader>(Shader::Read("test", source)); }

// Adds to _Tint, as green, the one of _Values that _Count picks, so a pixel tells which values
// arrived. Nothing set gives plain red; _BLUE works at compile time.
constexpr const char* FlatColour = R"(#pragma keywords _BLUE
uniform vec4 _Tint = 1 0 0 1;
uniform float _Values[3];
uniform int _Count = 2;
#pragma vertex
void main() { gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0); }
#pragma fragment
void main() {
    outColour = _Tint + vec4(0.0, _Values[_Count], 0.0, 0.0);
#ifdef _BLUE
    outColour.b = 1.0;
#endif
})";

}  // namespace

TEST_F(Render, ValuesKeepTheirKindAndMakeRoomForLongerOnes) {
    ShaderValues values;
    values.SetFloat("_A", 1.5f);
    values.SetFloats("_B", std::vector{1.0f, 2.0f});
    values.SetInt("_C", 7);
    values.SetTexture("_D", &Texture::White());
    // Three numbers no longer fit where two were; the int and the texture set after them must come
    // through the change, and through the removal of _A.
    values.SetFloats("_B", std::vector{3.0f, 4.0f, 5.0f});
    values.Remove("_A");
    EXPECT_FALSE(values.Has("_A"));
    EXPECT_THAT(values.GetFloats("_B"), ElementsAre(3, 4, 5));
    EXPECT_EQ(values.GetInt("_C"), 7);
    EXPECT_EQ(values.GetFloat("_C"), 7);
    EXPECT_EQ(values.GetTexture("_D"), &Texture::White());
    EXPECT_EQ(values.GetVector("_Missing"), Vec4{0});
}

TEST_F(Render, WetRoadsMirrorInAPlaneThatFollowsTheGroundWithoutJumps) {
    // Even, then uphill; far to the right lies another street.
    static const auto heightAt = [](Vec3 place) { return place.x > 500 ? 40 : std::max(place.z - 20, 0.0f) * 0.15f; };
    // The hook is global, so the old one is kept and put back at the end. The lambda can use
    // heightAt without a capture because that is static.
    const auto before = std::exchange(GroundPlane::Before, [](const SceneObject& eye) -> std::optional<GroundPlane> {
        // The hook answers for a place 5 units ahead, so its slope leaps from 0 to 0.15 as soon as
        // the eye passes z = 15.
        const Vec3 place = eye.Position() + Forward * 5.0f;
        const bool isUphill = place.z > 20 && place.x < 500;
        return GroundPlane{{place.x, heightAt(place), place.z}, glm::normalize(Vec3{0, 1, isUphill ? -0.15f : 0})};
    });
    auto& eye = SceneObject::Create("Eye");
    auto& camera = eye.AddComponent<Camera>();
    float last = 0;
    for (float way = 0; way < 80; way += 0.5f) {  // 108 km/h
        eye.SetPosition({0, heightAt({0, 0, way}) + 1.5f, way});
        App::Pump();
        const auto ground = camera.FollowGround();
        // The normal (0, 1, -0.15) gives back 0.15, whatever its length. A change of at most 0.025
        // a frame spreads the leap over six frames or more.
        const float slope = -ground.Normal.z / ground.Normal.y;
        EXPECT_NEAR(slope, last, 0.025f) << way;
        EXPECT_NEAR(ground.HeightAt(eye.Position()), heightAt(eye.Position()), 0.3f) << way;
        last = slope;
    }
    EXPECT_NEAR(last, 0.15f, 0.001f);
    // Suddenly the eye is on the other street, 40 high; here the plane must leap at once and not
    // glide.
    eye.SetPosition({600, 41, 0});
    EXPECT_EQ(camera.FollowGround().Point.y, 40);
    GroundPlane::Before = before;
}

TEST_F(Render, ShadersSayWhatTheyReadWithoutADevice) {
    const auto shader = MakeShader(FlatColour);
    EXPECT_TRUE(shader->HasProperty("_Tint"));
    EXPECT_EQ(shader->TypeOf("_Values"), "float");
    EXPECT_FALSE(shader->HasProperty("_Other"));
    EXPECT_TRUE(shader->HasKeyword("_BLUE"));

    const std::pair<const char*, const char*> mistakes[]{
        {"#pragma blend sideways", "line 1: there is no \"sideways\" here"},
        {"\n#pragma include \"Nothing\"", "line 2: there is no part \"Nothing\" to include"},
        {"#pragma vertex\nvoid main() {}", "pass \"Main\" lacks its code"},
    };
    for (const auto& [source, message] : mistakes) {
        try {
            Shader::Read("ui/Wrong", source);
            ADD_FAILURE() << source;
        } catch (const std::exception& error) {
            EXPECT_THAT(error.what(), AllOf(HasSubstr("ui/Wrong"), HasSubstr(message)));
        }
    }
}

TEST_F(Render, CamerasPlacePointsOnTheScreen) {
    Devices::SetScreen({1600, 900}, 96);
    auto& camera = SceneObject::Create("Eye").AddComponent<Camera>();
    camera.Owner().SetPose({{0, 2, 0}, FromEuler({0, 90, 0})});  // towards +x, so that +z lies left
    camera.Lens.FieldOfView = 90;
    const auto near = [](Vec3 a, Vec3 b) { return glm::length(a - b) < 1e-3f; };
    // At 90 degrees the picture is as high as twice the distance: 10 units ahead, a point 10 above
    // the eye lies on the upper edge, 900, as y counts upwards. The third number is the depth,
    // negative behind the eye.
    EXPECT_PRED2(near, camera.WorldToScreen({10, 2, 0}), Vec3(800, 450, 10));
    EXPECT_PRED2(near, camera.WorldToScreen({10, 12, 0}), Vec3(800, 900, 10));
    EXPECT_LT(camera.WorldToScreen({10, 2, 1}).x, 800);
    EXPECT_NEAR(camera.WorldToScreen({-10, 2, 0}).z, -10, 1e-3);

    // A focal length overrules the field of view of 90 set above: the width now spans 90 degrees
    // and the height 2 atan(900 / 1600), about 58.7.
    camera.Lens.FocalLength = 18;  // the 36 mm of the sensor fill 90 degrees across
    EXPECT_NEAR(camera.VerticalFieldOfView(), glm::degrees(2 * std::atan(900.0f / 1600)), 1e-3);
    camera.Lens.Shift = {0.25f, 0};
    EXPECT_NEAR(camera.WorldToViewport({10, 2, 0}).x, 0.25f, 1e-4);
}

TEST_F(Render, OneLevelOfDetailShows) {
    auto& object = SceneObject::Create("Car");
    auto& group = object.AddComponent<LodGroup>();
    group.SetEnabled(false);
    for (const float reach : {10.0f, 40.0f}) group.Levels.push_back({reach, {&object.AddComponent<MeshRenderer>()}});
    group.SetEnabled(true);
    RenderQuality::SetLevel(QualityLevel::Low);
    const auto shown = [&](float distance, bool isMirrored) {
        View view;
        view.eye = {0, 0, -distance};
        view.isMirrored = isMirrored;
        std::vector<bool> result;
        for (const auto& level : group.Levels) result.push_back(LodGroup::Shows(*level.Renderers[0], view));
        return result;
    };
    EXPECT_THAT(shown(4, false), ElementsAre(true, false));
    EXPECT_THAT(shown(20, false), ElementsAre(false, true));
    EXPECT_THAT(shown(50, false), ElementsAre(false, false));
    // Whatever stands for the group beyond its end does so earlier in mirrors.
    EXPECT_THAT(shown(4, true), ElementsAre(false, false));
    // In High a mirror at 5 gets the second level, though the first reaches to 10.
    RenderQuality::SetLevel(QualityLevel::High);
    EXPECT_THAT(shown(5, true), ElementsAre(false, true));
    EXPECT_THAT(shown(50, true), ElementsAre(false, false));
}

TEST_F(Render, VolumesMixByPriority) {
    const auto add = [](float priority, float weight, float intensity) {
        auto& volume = SceneObject::Create("Volume").AddComponent<Volume>();
        volume.Priority = priority, volume.Weight = weight;
        volume.GetOrAdd<BloomOverride>().Intensity.Set(intensity);
        return &volume;
    };
    EXPECT_EQ(Volume::Current<BloomOverride>().Intensity, 1);
    auto* top = add(100, 0.5f, 0);
    // Comes later but has the lower priority, so it is mixed first: 1 becomes 3, then the top one
    // takes half of that towards 0, which gives 1.5. By order of creation the result would be 3.
    add(0, 1, 3);
    EXPECT_FLOAT_EQ(Volume::Current<BloomOverride>().Intensity, 1.5f);
    top->SetEnabled(false);
    EXPECT_FLOAT_EQ(Volume::Current<BloomOverride>().Intensity, 3);
}

TEST_F(Render, WhoeverStopsWhereShapesChangeSeesOneOfThem) {
    const CloseUp person{.detail = 0.012f};
    const auto after = [&](int frames, float smallest) {
        float share = 0;
        for (int i = 0; i < frames; ++i) {
            App::Pump();
            share = CloseShapes::ShareOf(person, smallest);
            CloseShapes::EndFrame();
        }
        return share;
    };
    EXPECT_EQ(after(2, 0.0121f), 0);
    // Just below the detail of 0.012 the shape begins to change; half is done after 9 frames, so
    // it takes about 18, and going back takes as long.
    EXPECT_NEAR(after(9, 0.0119f), 0.5f, 0.1f);
    EXPECT_EQ(after(12, 0.0119f), 1);
    EXPECT_NEAR(after(9, 0.0121f), 0.5f, 0.1f);
    EXPECT_EQ(after(12, 0.0121f), 0);
    EXPECT_EQ(after(1, 0.006f), 1) << "another camera";
}

// ------------------------------------------------------------------------------------------------------ with a device

TEST_F(Drawing, CommandsDrawWithTheClosestValues) {
    const auto shader = MakeShader(FlatColour);
    const auto material = MakeOwned<Material>(*shader);
    const auto left = MakeSquare({-1, -1}, {0, 1}), topRight = MakeSquare({0, 0}, {1, 1});
    ShaderValues own, globals;
    own.SetFloats("_Values", std::vector{0.0f, 1.0f});
    own.SetFloat("_Count", 1);  // whole numbers are asked for, and got
    globals.SetVector("_Tint", {0, 0, 0, 1});
    CommandBuffer commands("test");
    commands.SetTarget(target.get(), Contents::Discard);
    commands.Clear({0, 0, 0, 0});
    commands.SetViewAndProjection(Mat4{1}, Mat4{1});
    // Drawn before the globals are set, so it shows the shader's own red; the second mesh gets the
    // black _Tint and its own green.
    commands.DrawMesh(*left, Mat4{1}, *material);
    commands.SetGlobals(globals);
    commands.DrawMesh(*topRight, Mat4{1}, *material, -1, 0, &own);
    commands.Execute();
    EXPECT_EQ(PixelOf(*target, 5, 5), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(PixelOf(*target, 60, 5), (Colour{0, 1, 0, 1}));  // the first row is the top one
    EXPECT_EQ(PixelOf(*target, 60, 40), (Colour{0, 0, 0, 0}));

    // The buffer runs again without being written anew, and the keyword counts: materials are read
    // on Execute. The global _Tint is still black from the first run, so blue alone is compared.
    material->SetKeyword("_BLUE", true);
    commands.Execute();
    EXPECT_EQ(PixelOf(*target, 5, 5).b, 1);
    // Globals outlast the buffer, so later tests would draw with this one.
    Graphics::Globals().Remove("_Tint");
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, SettledNumbersAreBuiltInWhereTheProcessorDraws) {
    // Settled, _Count is a macro and its uniform is left out; green tells which of the two
    // happened, red carries a third of the number.
    const auto shader = MakeShader(R"(#pragma settle _Count 1
#ifdef _Count
#define BuiltIn 1.0
#else
#define BuiltIn 0.0
uniform int _Count;
#endif
#pragma vertex
void main() { gl_Position = _WorldToClip * vec4(inPosition, 1.0); }
#pragma fragment
void main() { outColour = vec4(float(_Count) / 3.0, BuiltIn, 0.0, 1.0); })");
    const auto material = MakeOwned<Material>(*shader);
    const auto square = MakeSquare({-1, -1}, {1, 1});
    struct Case {
        bool isSparing;
        int count;
        float shown;
    };
    for (const auto& [isSparing, count, shown] :
         {Case{true, 0, 0}, {true, 1, 1}, {true, 3, 1}, {false, 1, 1}, {false, 3, 3}}) {
        RenderQuality::SetSparing(isSparing);
        ShaderValues own;
        own.SetInt("_Count", count);
        Graphics::SetActiveTarget(target.get());
        Graphics::SetViewAndProjection(Mat4{1}, Mat4{1});
        Graphics::DrawMesh(*square, Mat4{1}, *material, -1, 0, &own);
        EXPECT_EQ(PixelOf(*target, 5, 5), (Colour{shown / 3, isSparing ? 1.0f : 0.0f, 0, 1})) << count;
    }
    RenderQuality::SetSparing(Graphics::IsSoftware());
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, CommandsLeaveOutWhatIsGone) {
    auto picture = MakeOwned<Texture>(TextureShape{});
    CommandBuffer commands("test");
    commands.Blit(picture.get(), target.get());
    // Goes after the command was written and before it runs; the blit then has to be dropped, and
    // the target keeps its zeros.
    picture.reset();
    commands.Execute();
    EXPECT_EQ(PixelOf(*target, 5, 5), (Colour{0, 0, 0, 0}));
}

TEST_F(Drawing, TexturesKeepTheirTopThroughBlitsAndSamples) {
    const auto picture = MakeOwned<Texture>(TextureShape{.width = 1, .height = 2});
    picture->Filter = TextureFilter::Point;
    picture->Pixels()[0] = picture->Pixels()[3] = 255;  // red above nothing
    Graphics::Blit(picture.get(), target.get());
    const auto smooth =
        MakeOwned<RenderTexture>(RenderTextureShape{.width = 64, .height = 48, .hasDepth = true, .samples = 4});
    Graphics::Blit(target.get(), smooth.get());
    Graphics::Blit(smooth.get(), nullptr);
    const auto screen = MakeOwned<Texture>(TextureShape{.width = 64, .height = 48});
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, {64, 48}, *screen);
    // Row 2 is near the top. One blit that turned the picture over would exchange the two results.
    EXPECT_EQ(screen->PixelAt(30, 2).r, 1);
    EXPECT_EQ(screen->PixelAt(30, 45).r, 0);
}

TEST_F(Drawing, EveryShaderCompilesInAllWays) {
    using Quality = std::pair<QualityLevel, bool>;
    for (const auto& [level, isSparing] :
         {Quality{QualityLevel::Low, true}, {QualityLevel::High, true}, {QualityLevel::High, false}}) {
        RenderQuality::SetLevel(level), RenderQuality::SetSparing(isSparing);
        Graphics::CompileShaders();
    }
    RenderQuality::SetSparing(Graphics::IsSoftware());
    EXPECT_GE(Graphics::InUse().shaders, int(Shader::All().size()));
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, LargeStacksAreHalfAsFineWhileTheQualityIsLow) {
    struct Stack final : AssetSource {
        std::optional<Found> Read(std::string_view key) const override {
            if (key != "stack") return std::nullopt;
            const auto whole = MakeOwned<Texture>(
                TextureShape{.width = 1024, .height = 1024, .kind = TextureKind::Array, .layers = 2, .hasMips = true});
            std::ranges::fill(whole->Pixels(1), 200);
            return Found{"texture", whole->Write()};
        }
        std::vector<std::string> Keys() const override { return {"stack"}; }
    };
    const auto source = std::make_shared<Stack>();
    Assets::AddSource(source);
    RenderQuality::SetLevel(QualityLevel::Low);
    auto& texture = Assets::LoadNow<Texture>("stack");
    EXPECT_EQ(texture.Width(), 512);
    EXPECT_EQ(texture.PixelAt(511, 511, 1).r, 200 / 255.0f);
    DeviceTexture::Of(texture);
    // Once on the device the pixels are dropped here, so the full size that High asks for has to
    // come from the source again.
    EXPECT_FALSE(texture.IsReadable());
    RenderQuality::SetLevel(QualityLevel::High);
    DeviceTexture::Of(texture);
    EXPECT_EQ(texture.Width(), 1024);
    Assets::Release(&texture);
    Assets::RemoveSource(source.get());
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(Drawing, AShaderThatDoesNotCompileIsNamedOnce) {
    const auto shader = MakeShader(
        "#pragma vertex\nvoid main() { gl_Position = vec4(1.0); }\n#pragma fragment\nvoid main() { outColour = "
        "nonsense; }");
    const auto material = MakeOwned<Material>(*shader);
    for (int i = 0; i < 2; ++i) Graphics::Fill(*material);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_THAT(errors[0], AllOf(HasSubstr("\"test\""), HasSubstr("fragment"), HasSubstr("nonsense")));
}

TEST_F(Drawing, ShadersKnowHowLargeAPixelIs) {
    const auto shader = MakeShader(R"(#pragma cull off
#pragma vertex
void main() { gl_Position = vec4(inPosition.xy, 0.0, 1.0); }
#pragma fragment
void main() { outColour = vec4(_Pixel * 12.0, 0.0, 0.0, 1.0); })");
    const auto material = MakeOwned<Material>(*shader);
    const auto square = MakeSquare({-1, -1}, {1, 1});
    const auto coarse = MakeOwned<RenderTexture>(32, 24, true);
    // At distance 1 this projection shows a height of 2, so a pixel is 2 / 48 high; times 12 gives
    // 0.5, and with 24 rows 1. The vertices leave the matrix out, so it counts for _Pixel alone.
    Graphics::SetViewAndProjection(Mat4{1}, glm::perspective(glm::radians(90.0f), 4.0f / 3, 0.1f, 10.0f));
    for (const auto& [texture, shown] : {std::pair{target.get(), 0.5f}, {coarse.get(), 1.0f}}) {
        Graphics::SetActiveTarget(texture);
        Graphics::DrawMesh(*square, Mat4{1}, *material);
        EXPECT_NEAR(PixelOf(*texture, 5, 5).r, shown, 0.01f);
    }
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, EdgesOfCoarsePicturesLoseTheirStepsAndCornersStay) {
    // Dark bars that cross in a window, above a roof that falls by a pixel in six.
    const auto picture = MakeOwned<Texture>(TextureShape{.width = 64, .height = 48});
    for (int y = 0; y < 48; ++y)
        for (int x = 0; x < 64; ++x)
            if (x != 40 && y != 10 && y < 30 + x / 6) picture->Pixels()[std::size_t(y * 64 + x) * 4] = 255;
    const auto material = MakeOwned<Material>("AlongEdges");
    material->SetVector("_TargetSize", {64, 48, 1 / 64.0f, 1 / 48.0f});
    Graphics::Blit(picture.get(), target.get(), material.get());
    for (const IVec2& corner : {IVec2{39, 9}, {41, 9}, {39, 11}, {41, 11}})
        EXPECT_GT(PixelOf(*target, corner.x, corner.y).r, 0.9f);
    // The roof line steps from 32 to 33 between columns 17 and 18, so row 32 was 0 and then 1
    // there; smoothed, the step becomes a third and two thirds.
    EXPECT_NEAR(PixelOf(*target, 17, 32).r, 0.33f, 0.1f);
    EXPECT_NEAR(PixelOf(*target, 18, 32).r, 0.67f, 0.1f);
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, AWindowThatBrightensIsGivenDarkerColours) {
    auto& brightens = GraphicsDevice::Current().brightensWindow;
    const auto shown = [&] {
        const auto pixel = MakeOwned<Texture>(TextureShape{.width = 1, .height = 1});
        Graphics::SetActiveTarget(nullptr);
        Graphics::ReadPixels({5, 5}, {1, 1}, *pixel);
        return pixel->PixelAt(0, 0).r;
    };
    brightens = true;
    Graphics::SetActiveTarget(nullptr);
    EXPECT_EQ(Graphics::ActiveTarget(), nullptr);
    Graphics::Clear({0.5f, 0.5f, 0.5f, 1});
    Graphics::FinishScreen();
    // FinishScreen stored 0.5 as 0.214, its linear value by the sRGB curve. With the switch on,
    // reading turns it back; off, the stored number shows.
    EXPECT_NEAR(shown(), 0.5f, 0.01f) << "as photos take it";
    brightens = false;
    EXPECT_NEAR(shown(), 0.214f, 0.01f);
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, CamerasDrawIntoTheirTextures) {
    const auto square = MakeSquare({-1, 0}, {1, 1});  // the upper half of the picture
    const auto material = MakeOwned<Material>("Plain");
    auto& camera = SceneObject::Create("Eye").AddComponent<Camera>();
    camera.Owner().SetPosition({0, 0, -1});
    camera.Lens.FieldOfView = 90;
    camera.SetEnabled(false);  // only when it is told to
    camera.Target = target.get();
    // One unit before the eye at 90 degrees the picture is 2 high, so the square from 0 to 1 fills
    // its upper half, rows 0 to 23.
    DrawList::AddForFrame(*square, Mat4{1}, *material);
    RenderPipeline::Draw(camera);
    EXPECT_GT(PixelOf(*target, 32, 12).r, PixelOf(*target, 32, 36).r + 0.2f);
    EXPECT_EQ(Camera::Main(), nullptr);
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, OfAMeshInPiecesOnlyThoseAreDrawnThatShow) {
    MeshData data;
    const auto add = [&](float distance, float detail) {
        const auto first = std::uint32_t(data.vertices.size());
        // One triangle for each piece, so the count of triangles drawn is the count of pieces that
        // passed.
        MeshPiece piece{.detail = detail, .indices = {std::uint32_t(data.indices.size()), 3}};
        for (const Vec3& corner : {Vec3(0, 0, distance), {0, 1, distance}, {1, 0, distance}}) {
            data.vertices.push_back({.position = corner});
            piece.bounds.Add(corner);
        }
        data.indices.insert(data.indices.end(), {first, first + 1, first + 2});
        data.pieces.push_back(piece);
    };
    add(5, 1), add(-5, 1) /* behind the eye */, add(5, 1) /* hidden */;
    // A pixel at this distance is 2 * 50 / 48, about 2.1 units high: a detail of 1 is lost in it,
    // one of 3 is not.
    add(50, 1) /* smaller than a pixel */, add(50, 3);
    const Owned<Mesh> mesh(Mesh::Read("pieces", Mesh::Write(data)));
    const auto material = MakeOwned<Material>("Plain");
    const auto map = MakeOwned<SightMap>();
    map->Corner = {-5, -5}, map->SquareSize = 10, map->Things = 5;
    // Bit 2 is missing, so the third piece is out of sight from the one square around the eye.
    // Pieces 0 and 4 remain.
    map->Floors = {-1}, map->Seen = {0b11011};
    SceneObject::Create("Sightlines").AddComponent<Sightlines>().Map = map.get();
    auto& eye = SceneObject::Create("Eye").AddComponent<Camera>();
    eye.Lens.FieldOfView = 90;

    const auto triangles = [] {
        App::Pump();
        return Graphics::Drawn().triangles;
    };
    triangles();  // the first frame also paints the scenery
    const int before = triangles();
    auto& renderer = SceneObject::Create("City").AddComponent<MeshRenderer>();
    renderer.Shape = mesh.get(), renderer.Materials = {material.get()};
    renderer.SightNumber = 0;
    EXPECT_EQ(triangles() - before, 2);
    eye.GoesAnywhere = true;
    EXPECT_EQ(triangles() - before, 3) << "behind the houses, too";
    eye.GoesAnywhere = false;
    renderer.SightNumber = -1;
    EXPECT_EQ(triangles() - before, 3) << "without sight lines";
}

TEST_F(Drawing, LightAroundASignIsSeenWhereTheSignIsNot) {
    MeshData data;  // all corners of a halo lie in its middle
    data.vertices.resize(3), data.indices = {0, 1, 2};
    data.pieces.emplace_back().bounds = {Vec3(-7), Vec3(7)};
    const Owned<Mesh> mesh(Mesh::Read("halo", Mesh::Write(data)));
    // Bounds worked out from the vertices would be a single point; those given with the piece have
    // to survive writing and reading.
    EXPECT_EQ(mesh->GetBounds(), data.pieces.front().bounds);
}

// A server may send anything.
TEST(SightMaps, AbsurdOnesAreRefusedOrShowEverything) {
    const auto owned = MakeOwned<SightMap>();
    auto& map = *owned;
    // Four squares in two columns, with one word of bits for each.
    map.Floors = {0, 0, 0, 0}, map.Seen = {1, 2, 3, 4};
    map.Columns = 2, map.Things = 1;
    // Writes the map, reads it back and looks up places far outside it, which must not lead past
    // its data. Another exception than AssetError fails the test.
    const auto reads = [&] {
        try {
            const Owned<SightMap> read(SightMap::Read("sights", map.Write()));
            for (const float x : {-1e30f, 0.5f, 1.5f, 2e9f, 1e30f})
                for (const float z : {-1e30f, 0.5f, 1.5f, 2e9f, 1e30f}) read->From({x, 1, z});
            return true;
        } catch (const AssetError&) {
            return false;
        }
    };
    ASSERT_TRUE(reads());
    // Column 1 of row 1 is square 1 * 2 + 1 = 3, the last.
    EXPECT_EQ(map.From({1.5f, 1, 1.5f}).front(), 4u);
    // Four squares do not divide into 3 columns, and 5 are more than there are.
    for (const int columns : {-1, 0, 3, 5, std::numeric_limits<int>::max()}) {
        map.Columns = columns;
        EXPECT_FALSE(reads()) << columns;
    }
    map.Columns = 2;
    for (const float size : {-1.0f, 0.0f, std::numeric_limits<float>::quiet_NaN()}) {
        map.SquareSize = size;
        EXPECT_FALSE(reads()) << size;
    }
    // Odd but allowed: dividing by 1e-40 overflows a float to infinity, and dividing by infinity
    // gives 0, so a lookup has to cope with both.
    for (const float size : {1e-40f, 1e-9f, std::numeric_limits<float>::infinity()}) {
        map.SquareSize = size;
        EXPECT_TRUE(reads()) << size;
    }
    map.SquareSize = 1, map.Things = std::numeric_limits<int>::max();
    EXPECT_FALSE(reads());
}

TEST_F(Drawing, FeaturesRunAtTheirPointsAndCamerasInTheirOrder) {
    // Static, since the local classes below cannot use the test's ordinary variables; cleared in
    // case the test runs twice.
    static std::vector<std::string> log;
    log.clear();
    struct Pass final : RenderPass {
        using RenderPass::RenderPass;
        void Execute(Camera& camera, CommandBuffer&) override { log.push_back(camera.Owner().Name() + " " + Name()); }
    };
    struct Feature final : RenderFeature {
        // Declared and handed over with the late one first, so the order in the log comes from the
        // points alone.
        Pass late{"late", RenderPoint::AfterTranslucents}, early{"early", RenderPoint::BeforeRendering};
        void AddPasses(Camera&, std::vector<RenderPass*>& passes) override {
            passes.insert(passes.end(), {&late, &early});
        }
        void FrameEnded() override { log.push_back("end"); }
    };
    const auto feature = std::make_shared<Feature>();
    RenderFeature::Add(feature);
    // Made first but with a higher order, so A goes before it and is the main camera.
    SceneObject::Create("B").AddComponent<Camera>().Order = 1;
    auto& first = SceneObject::Create("A").AddComponent<Camera>();
    EXPECT_EQ(Camera::Main(), &first);
    App::Pump();
    RenderFeature::Remove(feature.get());
    // The end comes once, after the last camera, and not once for each.
    EXPECT_THAT(log, ElementsAre("A early", "A late", "B early", "B late", "end"));
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, EveryShaderOfTheEngineCompilesAndNothingStaysOnTheDevice) {
    const auto mesh = MakeSquare({-1, -1}, {1, 1});
    SceneObject::Create("Eye").AddComponent<Camera>().Owner().SetLocalPosition({0, 0, -2});
    std::vector<Owned<Material>> materials;
    for (const auto* name : {"City", "Road", "Sky", "Halo", "Cone", "Car", "CarGround", "Smoke", "Plain"}) {
        materials.push_back(MakeOwned<Material>(std::string(name)));
        auto& renderer = SceneObject::Create(name).AddComponent<MeshRenderer>();
        renderer.Shape = mesh.get();
        renderer.Materials = {materials.back().get()};
        // The passes after the first are drawn here directly, so that they are compiled as well.
        for (int pass = 1; pass < materials.back()->GetShader().PassCount(); ++pass)
            Graphics::DrawMesh(*mesh, Mat4{1}, *materials.back(), -1, pass);
    }
    for (const auto level : {QualityLevel::Low, QualityLevel::High}) {
        RenderQuality::SetLevel(level);
        App::Pump(2);
        EXPECT_GT(Graphics::Drawn().calls, 9);
    }
    EXPECT_THAT(errors, ElementsAre());
    // Mesh and materials still live here, yet the device has to give back what it held for them.
    Graphics::Stop();
    const auto used = Graphics::InUse();
    EXPECT_EQ(used.textures + used.meshes + used.shaders, 0);
    EXPECT_EQ(used.bytes, 0u);
    App::Pump();  // without a device the game goes on
}

TEST_F(Drawing, AnotherStartDrawsTheSameAgain) {
    // What the device painted by itself.
    const auto shader = MakeShader(R"(#pragma cull off
uniform sampler2D _Noise;
uniform samplerCube _Surroundings;
varying vec2 place;
#pragma vertex
void main() {
    gl_Position = vec4(inPosition, 1.0);
    place = inPosition.xy;
}
#pragma fragment
void main() {
    outColour = place.x < 0.0 ? textureLod(_Noise, place, 0.0) : textureLod(_Surroundings, vec3(place, 1.0), 0.0);
})");
    const auto material = MakeOwned<Material>(*shader);
    const auto mesh = MakeSquare({-1, -1}, {1, 1});
    auto& camera = SceneObject::Create("Eye").AddComponent<Camera>();
    camera.Owner().SetPosition({0, 0, -1});
    camera.Target = target.get();
    const auto draw = [&] {
        DrawList::AddForFrame(*mesh, Mat4{1}, *material);
        RenderPipeline::Draw(camera);
        // Takes the mesh off the list; otherwise the second picture would hold it twice.
        DrawList::EndFrame();
        const auto picture = MakeOwned<Texture>(TextureShape{.width = 64, .height = 48});
        Graphics::SetActiveTarget(target.get());
        Graphics::ReadPixels({0, 0}, {64, 48}, *picture);
        return std::vector(picture->Pixels().begin(), picture->Pixels().end());
    };
    const auto first = draw();
    // Shader, mesh and target outlive the stop and must find their way to the new device by
    // themselves; the pictures are compared byte by byte.
    Graphics::Stop();
    Graphics::Start();
    EXPECT_EQ(draw(), first);
    EXPECT_THAT(errors, ElementsAre());
}

TEST_F(Drawing, WhatLiesBeyondTheFocusIsBlurred) {
    // Thin stripes far behind a near wall that fills the left half.
    auto& eye = SceneObject::Create("Eye").AddComponent<Camera>();
    eye.Lens.FieldOfView = 90;
    const auto material = MakeOwned<Material>("Plain");
    std::vector<Owned<Mesh>> meshes;
    const auto add = [&](Vec2 low, Vec2 high, float distance) {
        // Scaled by its distance and seen at 90 degrees, a square covers the same part of the
        // picture wherever it stands: y from -1 to 1 is the full height, x ends at 4 / 3.
        meshes.push_back(MakeSquare(low * distance, high * distance));
        DrawList::AddForFrame(*meshes.back(), glm::translate(Mat4{1}, {0, 0, distance}), *material);
    };
    const auto contrast = [&](int from) {
        add({-2, -1}, {0, 1}, 2);
        // Stripes and gaps are 0.05 wide, 1.2 pixels each, at 50; the wall at 2 ends at x = 0.
        // Both last for one frame, so each call adds them again.
        for (float x = 0; x < 1.3f; x += 0.1f) add({x, -1}, {x + 0.05f, 1}, 50);
        App::Pump();
        const auto row = MakeOwned<Texture>(TextureShape{.width = 20, .height = 1});
        Graphics::SetActiveTarget(nullptr);
        Graphics::ReadPixels({from, 24}, {20, 1}, *row);
        // Darkest and brightest of 20 pixels in the middle row: from 40 on they lie on the
        // stripes, from 5 on the wall.
        float least = 1, most = 0;
        for (int x = 0; x < 20; ++x)
            least = std::min(least, row->PixelAt(x, 0).g), most = std::max(most, row->PixelAt(x, 0).g);
        return most - least;
    };
    const float sharp = contrast(40);
    EXPECT_GT(sharp, 0.2f);
    auto& focus = SceneObject::Create("Volume").AddComponent<Volume>().GetOrAdd<DepthOfFieldOverride>();
    // The wall at 2 lies before the start and stays as it is; the stripes at 50 lie far beyond the
    // end.
    focus.Start.Set(5), focus.End.Set(10);
    EXPECT_LT(contrast(40), sharp * 0.6f);
    EXPECT_LT(contrast(5), 0.1f);
    EXPECT_THAT(errors, ElementsAre());
}
