/*
 * Holds what a frame runs, phase by phase, in the order of the text FramePage. EngineAlone reads
 * that text into phases whose systems are still empty, then gives the engine's own functions to
 * the systems it names. Add fills in others later by the same search, and Reset drops those again.
 * App walks the phases and calls Run on each.
 */
#include "engine/frame/FrameLoop.h"

#include <ranges>
#include <stdexcept>

#include "FramePage.h"
#include "engine/assets/BackgroundLoading.h"
#include "engine/audio/AudioSource.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "engine/input/InputAction.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/ComponentLists.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasRenderer.h"

std::vector<FrameLoop::Phase>& FrameLoop::Phases() {
    // Never freed, so the list can still be reached while the program's static objects are
    // destroyed.
    static auto& phases = *new std::vector<Phase>(EngineAlone());
    return phases;
}

FrameLoop::System& FrameLoop::Find(std::vector<Phase>& phases, std::string_view name) {
    for (auto& phase : phases)
        for (auto& system : phase.systems)
            if (system.name == name) return system;
    throw std::logic_error("The page of the frame names no " + std::string(name));
}

// A second function for the same system replaces the first.
void FrameLoop::Add(std::string_view system, std::function<void()> run) { Find(Phases(), system).run = std::move(run); }

std::vector<std::string_view> FrameLoop::EmptySystems() {
    std::vector<std::string_view> names;
    for (const auto& phase : Phases())
        for (const auto& system : phase.systems)
            if (!system.run) names.push_back(system.name);
    return names;
}

void FrameLoop::Phase::Run() const {
    for (const auto& system : systems) {
        if (!system.run) continue;
        // Caught for each system by itself, so one that fails does not keep the later ones from
        // running.
        try {
            system.run();
        } catch (...) {
            Log::Exception(std::current_exception());
        }
    }
}

void FrameLoop::Reset() { Phases() = EngineAlone(); }

std::vector<FrameLoop::Phase> FrameLoop::EngineAlone() {
    std::vector<Phase> phases;
    for (const auto part : std::views::split(FramePage, '\n')) {
        const std::string_view line(part);
        const auto start = line.find_first_not_of(' ');
        if (start == line.npos) continue;
        // The name ends at the first space, and what follows it is ignored: "  Physics moves
        // bodies" gives "Physics". Names are views into the page's text, which must outlive the
        // phases.
        const auto name = line.substr(start, line.find(' ', start) - start);
        // An unindented line opens a phase and an indented one adds a system to it, so the page
        // must begin with a phase.
        if (start == 0)
            phases.push_back({name, {}});
        else
            phases.back().systems.push_back({name, {}});
    }
    // Works on the local list, not through Add: the first call comes while Phases is still
    // initializing its static list, and Add would enter that again.
    const auto add = [&](std::string_view system, std::function<void()> run) { Find(phases, system).run = run; };
    add("Devices", &Devices::Update);
    add("InterfaceEvents", &EventSystem::Update);
    add("InputActions", &InputActionMap::UpdateAll);
    add("SimulatedPoses", &Physics::BeginStep);
    add("FixedStarts", &ComponentLists::RunStarts);
    add("ComponentFixedUpdates", &ComponentLists::RunFixedUpdates);
    add("Physics", &Physics::Step);
    add("StepTasks", [] { FramePoint::PhysicsStep.Run(); });
    add("InterpolatedPoses", &Physics::Interpolate);
    add("PostedActions", &RunPostedActions);
    add("AssetLoads", &BackgroundLoading::RunFrame);
    add("PreUpdateTasks", [] { FramePoint::PreUpdate.Run(); });
    add("Starts", &ComponentLists::RunStarts);
    add("Tweens", &Tweens::Update);
    add("UpdateTasks", [] { FramePoint::Update.Run(); });
    add("ComponentUpdates", &ComponentLists::RunUpdates);
    add("ComponentLateUpdates", &ComponentLists::RunLateUpdates);
    add("CanvasLayout", &Canvas::ForceUpdateAll);
    add("LastTasks", [] { FramePoint::Last.Run(); });
    add("Audio", [] { AudioSource::UpdateAll(Time::UnscaledDeltaTime()); });
    add("FinishFrameRendering", [] { RenderPipeline::DrawFrame(&CanvasRenderer::DrawAll); });
    add("FreeDestroyed", &ComponentLists::FreeBuried);
    return phases;
}
