#include "engine/frame/FrameLoop.h"

#include <algorithm>
#include <memory>

#include "engine/assets/BackgroundLoading.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "engine/input/InputAction.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/ComponentLists.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace {

FrameSystem Standard() {
    using namespace FrameSystems;
    const auto system = [](std::string_view name, std::function<void()> run = {}) {
        return FrameSystem{std::string(name), std::move(run), {}};
    };
    const auto phase = [](std::string_view name, std::vector<FrameSystem> children) {
        return FrameSystem{std::string(name), {}, std::move(children)};
    };
    return phase("Frame", {
                              phase(Initialisation,
                                    {
                                        system("Devices", &Devices::Update),
                                        system("InterfaceEvents", &EventSystem::Update),
                                        system("InputActions", &InputActionMap::UpdateAll),
                                    }),
                              phase(EarlyUpdate, {}),
                              phase(FixedUpdate,
                                    {
                                        system("SimulatedPoses", &::Physics::BeginStep),
                                        system("FixedStarts", &ComponentLists::RunStarts),
                                        system(ComponentFixedUpdates, &ComponentLists::RunFixedUpdates),
                                        system(FrameSystems::Physics, &::Physics::Step),
                                        system(StepTasks, [] { FramePoint::PhysicsStep.Run(); }),
                                    }),
                              phase(PreUpdate,
                                    {
                                        system("InterpolatedPoses", &::Physics::Interpolate),
                                        system(PostedActions, &RunPostedActions),
                                        system("AssetLoads", &BackgroundLoading::RunFrame),
                                        system(PreUpdateTasks, [] { FramePoint::PreUpdate.Run(); }),
                                    }),
                              phase(Update,
                                    {
                                        system("Starts", &ComponentLists::RunStarts),
                                        system("Tweens", &Tweens::Update),
                                        system(UpdateTasks, [] { FramePoint::Update.Run(); }),
                                        system(ComponentUpdates, &ComponentLists::RunUpdates),
                                    }),
                              phase(PreLateUpdate,
                                    {
                                        system(ComponentLateUpdates, &ComponentLists::RunLateUpdates),
                                    }),
                              phase(PostLateUpdate,
                                    {
                                        system(CanvasLayout, &Canvas::ForceUpdateAll),
                                        system(LastTasks, [] { FramePoint::Last.Run(); }),
                                        system("Audio", [] { AudioSource::UpdateAll(Time::UnscaledDeltaTime()); }),
                                        system(UpdateRenderers),
                                        system(FinishFrameRendering, &RenderPipeline::DrawFrame),
                                        system(FreeDestroyed, &ComponentLists::FreeBuried),
                                    }),
                          });
}

// The loop stays whole while it runs, whatever its systems install.
std::shared_ptr<FrameSystem>& Installed() {
    static auto& loop = *new std::shared_ptr<FrameSystem>(std::make_shared<FrameSystem>(Standard()));
    return loop;
}

// The list that holds the named system, and its place in it.
std::pair<std::vector<FrameSystem>*, std::size_t> Locate(FrameSystem& root, std::string_view name) {
    for (std::size_t i = 0; i < root.children.size(); ++i) {
        if (root.children[i].name == name) return {&root.children, i};
        if (const auto found = Locate(root.children[i], name); found.first) return found;
    }
    return {nullptr, 0};
}

}  // namespace

FrameSystem* FrameSystem::Find(std::string_view wanted) {
    if (name == wanted) return this;
    for (auto& child : children)
        if (auto* found = child.Find(wanted)) return found;
    return nullptr;
}

FrameSystem FrameLoop::Get() { return *Installed(); }
void FrameLoop::Set(FrameSystem loop) { Installed() = std::make_shared<FrameSystem>(std::move(loop)); }
void FrameLoop::Reset() { Set(Standard()); }

bool FrameLoop::Insert(FrameSystem system, InsertionPlace place, std::string_view target) {
    auto loop = Get();
    const auto [list, index] = Locate(loop, target);
    if (!list) return false;
    auto& found = (*list)[index];
    switch (place) {
        case InsertionPlace::Before:
            list->insert(list->begin() + std::ptrdiff_t(index), std::move(system));
            break;
        case InsertionPlace::After:
            list->insert(list->begin() + std::ptrdiff_t(index) + 1, std::move(system));
            break;
        case InsertionPlace::InsideTop:
            found.children.insert(found.children.begin(), std::move(system));
            break;
        case InsertionPlace::InsideBottom:
            found.children.push_back(std::move(system));
            break;
    }
    Set(std::move(loop));
    return true;
}

void FrameLoop::Remove(std::string_view name) {
    auto loop = Get();
    if (const auto [list, index] = Locate(loop, name); list) list->erase(list->begin() + std::ptrdiff_t(index));
    Set(std::move(loop));
}

std::shared_ptr<const FrameSystem> FrameLoop::Current() { return Installed(); }

void FrameLoop::Run(const FrameSystem& system) {
    if (system.run) {
        try {
            system.run();
        } catch (...) {
            Log::Exception(std::current_exception());
        }
    }
    for (const auto& child : system.children) Run(child);
}
