#include "engine/render/RenderPipeline.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/graphics/ShaderPrograms.h"
#include "engine/graphics/TemporaryTexture.h"
#include "engine/render/Atmosphere.h"
#include "engine/render/Camera.h"
#include "engine/render/DebugLines.h"
#include "engine/render/Development.h"
#include "engine/render/DrawList.h"
#include "engine/render/RenderFeature.h"
#include "engine/render/Scenery.h"
#include "engine/render/Volume.h"

namespace {

constexpr int HousesQueue = 2000, GroundQueue = 2200;  // cars come before them, the sky last
constexpr int MarksQueue = 2600;                       // before it everything is solid

// The passes that features add to one camera.
class FeaturePasses {
public:
    explicit FeaturePasses(Camera& camera) : _camera(camera) {
        for (const auto& feature : std::vector(RenderFeature::All())) feature->AddPasses(camera, _passes);
    }
    void Run(RenderPoint point) {
        for (auto* pass : _passes) {
            if (pass->Point() != point) continue;
            const auto target = Ref(Graphics::ActiveTarget());
            const Mat4 view = Graphics::View(), projection = Graphics::Projection();
            CommandBuffer commands(pass->Name());
            pass->Execute(_camera, commands);
            commands.Execute();
            if (Graphics::ActiveTarget() != target.Get()) Graphics::SetActiveTarget(target.Get());
            Graphics::SetViewAndProjection(view, projection);
        }
    }

private:
    Camera& _camera;
    std::vector<RenderPass*> _passes;
};

void Look(const View& view) {
    static const PropertyId Right = "_ViewRight", Up = "_ViewUp";
    Graphics::SetViewAndProjection(view.toCamera, view.projection);
    Graphics::SetFacesInverted(view.isMirrored);
    const Mat4 toWorld = glm::inverse(view.toCamera);
    Graphics::Globals().SetVector(Right, toWorld[0]);
    Graphics::Globals().SetVector(Up, toWorld[1]);
}

// Haze has the colour of the air, which features may have changed, and of the horizon towards the sun.
void SetHaze(const Atmosphere& atmosphere) {
    static const PropertyId Away = "_HazeAway", TowardsSun = "_HazeTowardsSun", Fog = "_FogColour";
    const Vec3 fog = glm::pow(Vec3(Graphics::Globals().GetVector(Fog)), Vec3{1 / 2.2f});
    Graphics::Globals().SetVector(Away, Vec4(fog, 1));
    Graphics::Globals().SetVector(TowardsSun, Vec4(glm::mix(atmosphere.Horizon.Rgb(), fog, 0.06f), 1));
}

// What wet ground shows, blurred mostly upwards and downwards. In low quality the road blurs it: one picture less.
TemporaryTexture DrawMirror(const View& view, const Vec4& plane, IVec2 size) {
    const bool isLow = RenderQuality::IsLow();
    const int coarser = isLow ? 4 : RenderQuality::IsSparing() ? 3 : 2;
    size /= coarser;
    const RenderTextureShape shape{.width = std::max(size.x, 1), .height = std::max(size.y, 1), .hasDepth = true};
    TemporaryTexture mirror(shape);
    View mirrored = view.Mirrored(plane);
    mirrored.reach = isLow ? 400 : 260;  // nearer, one sees the moment in which a house hides the sky in the road
    mirrored.pixel *= float(coarser);
    Graphics::SetActiveTarget(mirror.Get());
    Graphics::Clear({0.2f, 0.12f, 0.25f, 0});
    Look(mirrored);
    DrawList list(mirrored);
    list.Collect();
    list.Sort();
    list.Draw();
    Graphics::SetFacesInverted(false);
    if (isLow) return mirror;

    const TemporaryTexture blurred(shape);
    static auto& blur = *Object::New<Material>("Blur");
    static const PropertyId Step = "_Step";
    blur.SetVector(Step, {0, 2.2f / float(shape.height), 0, 0});
    Graphics::Blit(mirror.Get(), blurred.Get(), &blur);
    blur.SetVector(Step, {0.55f / float(shape.width), 0.9f / float(shape.height), 0, 0});
    Graphics::Blit(blurred.Get(), mirror.Get(), &blur);
    return mirror;
}

bool IsSharp(const Camera& camera) {
    return !RenderQuality::IsLow() && (camera.IsPortrait || !RenderQuality::IsSparing());
}

void DrawOverlay(Camera& camera, const View& view) {
    Graphics::SetActiveTarget(camera.Target.Get());
    Graphics::Clear({}, false, true);
    Look(view);
    DrawList list(view);
    list.Collect();
    list.Sort();
    list.Draw();
}

}  // namespace

static bool isResting = false;
void RenderPipeline::SetResting(bool rests) { isResting = rests; }

void RenderPipeline::DrawFrame(void (*drawInterface)()) {
    if (!Graphics::IsReady() || isResting) return;
    Graphics::Drawn() = {};
    static const PropertyId Clock = "_Time";
    Graphics::Globals().SetVector(Clock, {float(std::fmod(Time::Now(), 3600)), Time::DeltaTime(), 0, 0});
    auto cameras = Camera::All();
    std::ranges::stable_sort(cameras, {}, &Camera::Order);
    for (auto* camera : cameras) Draw(*camera);
    for (const auto& feature : std::vector(RenderFeature::All())) feature->FrameEnded();
    Graphics::SetActiveTarget(nullptr);
    if (cameras.empty()) Graphics::Clear({0, 0, 0, 1});
    drawInterface();
    TemporaryTexture::EndFrame();
    DrawList::EndFrame();
    DebugLines::EndFrame();
}

void RenderPipeline::Draw(Camera& camera) {
    if (!Graphics::IsReady()) return;
    static const PropertyId Mirror = "_Mirror", GroundPlane = "_GroundPlane", GroundHeight = "_GroundHeight",
                            TargetSize = "_TargetSize", Fog = "_FogColour";
    const View view = View::Of(camera);
    if (camera.IsOverlay) return DrawOverlay(camera, view);

    auto& globals = Graphics::Globals();
    const auto& atmosphere = Atmosphere::Current();
    FeaturePasses passes(camera);
    Scenery::Prepare(atmosphere);
    atmosphere.TellShaders();
    globals.SetVector(Fog, Vec4(glm::pow(atmosphere.Fog.Rgb(), Vec3{2.2f}), 1));
    passes.Run(RenderPoint::BeforeRendering);
    SetHaze(atmosphere);

    DrawList list(view);
    list.Collect();
    list.Sort();
    const float scale = RenderQuality::Scale();
    const IVec2 size = glm::max(IVec2(glm::round(camera.TargetSize() * scale)), IVec2{1});
    const auto ground = camera.FollowGround();
    const Vec4 plane(ground.Normal, glm::dot(ground.Normal, ground.Point));
    globals.SetVector(GroundPlane, plane);
    globals.SetFloat(GroundHeight, ground.Point.y);
    TemporaryTexture mirror;
    if (list.Uses(Mirror) && glm::dot(Vec3(plane), view.eye) > plane.w)
        mirror = DrawMirror(view, plane, IVec2(camera.TargetSize()));
    globals.SetTexture(Mirror, mirror.Get());

    const TemporaryTexture picture({.width = size.x,
                                    .height = size.y,
                                    .hasDepth = true,
                                    .isDepthRead = Volume::Current<DepthOfFieldOverride>().End > 0,
                                    .samples = IsSharp(camera) ? 4 : 1});
    globals.SetVector(TargetSize, {size, 1.0f / Vec2(size)});
    Graphics::SetActiveTarget(picture.Get());
    Graphics::Clear(atmosphere.Fog.WithAlpha(0));
    Look(view);
    passes.Run(RenderPoint::BeforeOpaque);
    for (int first = 0; const int end : {HousesQueue, GroundQueue, MarksQueue}) {
        list.Draw(std::exchange(first, end), end);
        Graphics::BeginDrawing();
    }
    passes.Run(RenderPoint::AfterOpaque);
    list.Draw(MarksQueue);
    DebugLines::DrawAll(view.eye);
    passes.Run(RenderPoint::AfterTranslucents);
    if (!picture->Depth()) Graphics::Discard(true);

    // Speed is blurred by a program of its own, which would be finished in the middle of the first fast drive.
    constexpr float Fast = 50;  // metres a second
    if (ShaderPrograms::AreRehearsed) Develop(*picture, camera.Target.Get(), Fast);
    Develop(*picture, camera.Target.Get(), camera.MeasureSpeed());
    passes.Run(RenderPoint::AfterPostProcessing);
}
