/*
 * Runs a race between its set-up and clean-up, and brings race processes into the world and out
 * again. Spawn loads the race's template, instantiates it and records the process together with
 * the loaded asset in one shared list; Despawn destroys the object and erases the record. A
 * process that came from Spawn should therefore leave through Despawn, directly or by the
 * disposable callback.
 */
#include "races/RaceGameplayProcess.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"

Task<RaceResult> RaceGameplayProcessBase::Run(RaceGameplayProcessConfig config, CancelToken ct) {
    Config = std::move(config);
    // Stands before Setup, so CleanUp also runs when Setup throws; overrides have to cope with a
    // set-up that is only half done.
    const Scope cleansUp([this] { CleanUp(); });
    Setup();
    co_return co_await RunRace(ct);
}

// ------------------------------------------------------------------------------------------------------- the factory

namespace {

struct LoadOps {
    Ref<RaceGameplayProcessBase> GameplayProcessBase;
    HeldAsset<Template> LoadOperation;
};

std::vector<LoadOps>& Tracked() {
    // Allocated once and never deleted, so no held asset is released by static destructors at
    // exit.
    static auto& tracked = *new std::vector<LoadOps>;
    return tracked;
}

}  // namespace

Task<Ref<RaceGameplayProcessBase>> RaceGameplayProcessFactory::Spawn(Ref<RaceDefinition> raceDefinition,
                                                                     CancelToken ct) {
    const ExecutionTimer timer("Race Spawning");
    const auto loaded = co_await raceDefinition->RaceTemplate.Load(ct);
    // Owns the new object until Release, so the throw for a missing component doesn't leave it
    // behind.
    Scoped<SceneObject> race(Instantiate(loaded->Root()));
    const Ref process = race->GetComponent<RaceGameplayProcessBase>();
    if (!process)
        throw std::runtime_error("Race Gameplay Process template for RaceDefinition '" + raceDefinition->GetId() +
                                 "' is missing RaceGameplayProcessBase component");
    // The local hold on the template ends with this coroutine, while the one in the record lasts
    // on.
    Tracked().push_back({process, loaded});
    race.Release();
    co_return process;
}

void RaceGameplayProcessFactory::Despawn(RaceGameplayProcessBase& process) {
    const ExecutionTimer timer("Race Despawning");
    Destroy(&process.Owner());
    std::erase_if(Tracked(), [&](const LoadOps& ops) { return ops.GameplayProcessBase == &process; });
}

RuntimeDisposeCallback RaceGameplayProcessFactory::DespawnOnDispose(RaceGameplayProcessBase& process) {
    return RuntimeDisposeCallback([process = Ref(&process)] {
        if (process) Despawn(*process);
    });
}
