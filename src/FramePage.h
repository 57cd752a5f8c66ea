// Everything that happens in a frame, in order. Indented are the systems of the phase above them; what each of them
// runs is given to FrameLoop::Add. A program that lacks a part of the game has the same frame without that part's
// systems.
#pragma once
#include <string_view>

inline constexpr std::string_view FramePage = R"(
Initialisation
    Devices                           what the platform reported is there to be asked for
    InterfaceEvents                   presses and drags go to the interface
    InputActions
FixedUpdate                           0 to n steps of 1/60 s
    SimulatedPoses                    objects stand where the physics has them
    FixedStarts
    ScheduleCarManagerPhysicsJobs     the rays of all cars are cast side by side
    CompleteCarManagerPhysicsJobs
    ComponentFixedUpdates
    Physics                           the world moves; contacts are told
    StepTasks                         tasks that wait for the step
PreUpdate
    InterpolatedPoses                 objects stand where players see them
    PostedActions                     what other threads want done here
    AssetLoads
    PreUpdateTasks
    ResetExpensiveWorkTimers
Update
    Starts
    Tweens
    TimeScale                         pauses and slow motion
    BackKey
    UpdateTasks                       tasks that wait for the next frame
    ComponentUpdates
    MetagameObjects                   what runs out with time: contracts, missions
    CrashReports
PreLateUpdate
    ScheduleGroundQuadJobs            work on other threads, done by the time renderers look
    ScheduleQvrReflectionProbeJobs
    ScheduleSkidmarkMeshGen
    ComponentLateUpdates
    QvrUpdateVisibilityGrid
PostLateUpdate
    CanvasLayout
    LastTasks                         tasks that wait for the end of the frame
    Audio
    QvrDecalTextureBake
    CompleteGroundQuadJobs
    CompleteQvrReflectionProbeJob
    CompleteSkidmarkMeshGen
    ApplyQvrMaterialProperties
    FinishFrameRendering
    FreeDestroyed
)";
