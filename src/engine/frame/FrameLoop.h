// What happens in a frame, in which order: a tree of named systems that can be read, changed and installed again.
//
//   Initialisation    platform events, pointer events to the interface, input actions
//   EarlyUpdate
//   FixedUpdate       0 to n steps of 1/60 s: starts, components, physics, contacts, tasks that wait for the step
//   PreUpdate         actions posted from other threads, tasks that wait for this point
//   Update            starts, tweens, tasks that wait for the update, components
//   PreLateUpdate     components' late updates
//   PostLateUpdate    tasks that wait for the end (canvases are laid out for them), rendering, the destroyed are freed
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct FrameSystem {
    std::string name;
    std::function<void()> run;  // before its children
    std::vector<FrameSystem> children;

    FrameSystem* Find(std::string_view wanted);
};

enum class InsertionPlace { Before, After, InsideTop, InsideBottom };

class FrameLoop {
public:
    static FrameSystem Get();           // a copy to change
    static void Set(FrameSystem loop);  // from the next frame on
    // Says false where there is no such target.
    static bool Insert(FrameSystem system, InsertionPlace place, std::string_view target);
    static void Remove(std::string_view name);

private:
    friend class App;
    static void Reset();
    static std::shared_ptr<const FrameSystem> Current();
    static void Run(const FrameSystem& system);
};

// Names of the systems that others are inserted beside.
namespace FrameSystems {
inline constexpr std::string_view Initialisation = "Initialisation", EarlyUpdate = "EarlyUpdate",
                                  FixedUpdate = "FixedUpdate", PreUpdate = "PreUpdate", Update = "Update",
                                  PreLateUpdate = "PreLateUpdate", PostLateUpdate = "PostLateUpdate",
                                  // inside FixedUpdate
    ComponentFixedUpdates = "ComponentFixedUpdates", Physics = "Physics", StepTasks = "StepTasks",
                                  // inside PreUpdate
    PostedActions = "PostedActions", PreUpdateTasks = "PreUpdateTasks",
                                  // inside Update
    UpdateTasks = "UpdateTasks", ComponentUpdates = "ComponentUpdates",
                                  // inside PreLateUpdate
    ComponentLateUpdates = "ComponentLateUpdates",
                                  // inside PostLateUpdate
    CanvasLayout = "CanvasLayout", LastTasks = "LastTasks", UpdateRenderers = "UpdateRenderers",
                                  FinishFrameRendering = "FinishFrameRendering", FreeDestroyed = "FreeDestroyed";
}  // namespace FrameSystems
