#include "engine/render/RenderPipeline.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"

Event<> RenderPipeline::OnDrawInterface;

std::vector<Camera*>& RenderPipeline::Cameras() {
    static auto& cameras = *new std::vector<Camera*>;
    return cameras;
}
std::vector<Renderer*>& RenderPipeline::Renderers() {
    static auto& renderers = *new std::vector<Renderer*>;
    return renderers;
}

void RenderPipeline::DrawFrame() {
    if (!Graphics::IsReady()) return;
    Graphics::Drawn() = {};
    static const PropertyId Clock = "_Time";
    Graphics::Globals().SetVector(Clock, {float(std::fmod(Time::Now(), 3600)), Time::DeltaTime(), 0, 0});
    auto cameras = Cameras();
    std::ranges::stable_sort(cameras, {}, &Camera::Order);
    for (auto* camera : cameras) Draw(*camera);
    Graphics::SetActiveTarget(nullptr);
    if (cameras.empty()) Graphics::Clear({0, 0, 0, 1});
    OnDrawInterface.Raise();
}

void RenderPipeline::Draw(Camera& camera) {
    if (!Graphics::IsReady()) return;
    Graphics::SetActiveTarget(camera.Target.Get());
    if (!camera.IsOverlay) Graphics::Clear({0.05f, 0.04f, 0.1f, 1});
    const View view = View::Of(camera);
    Graphics::SetViewAndProjection(view.toCamera, view.projection);
    DrawList list(view);
    list.Collect();
    list.Sort();
    list.Draw();
}
