#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"

#include "engine/frame/FrameLoop.h"
#include "foundation/ExpensiveWork.h"

void QvrDecalTextureBakingSystem::Init() { FrameLoop::Add("QvrDecalTextureBake", Execute); }

void QvrDecalTextureBakingSystem::Execute() {
    std::erase_if(ActiveDecalManagers, [](const auto& manager) { return !manager; });
    if (ActiveDecalManagers.empty()) return;
    CommandBuffer cmd(ProfilerTag);
    for (const auto& manager : ActiveDecalManagers) {
        if (manager->AsyncBake()) continue;
        manager->SpawnBakeOperationIfNeeded();
        manager->UpdateSyncBakeOperation(cmd);
    }
    const auto work = ExpensiveWorkCoordinator::StartWork();
    // Others may have used up this frame's time, in every frame. Then one car still gets on, or a spawn that waits for
    // its livery would wait for ever.
    bool hasBaked = false;
    for (const auto& manager : ActiveDecalManagers) {
        if (!manager->AsyncBake()) continue;
        manager->SpawnBakeOperationIfNeeded();
        const bool isBaking = manager->IsBaking();
        if (work.IsWorkTimeExceeded() && hasBaked) break;
        manager->UpdateAsyncBakeOperation(cmd, work);
        hasBaked = hasBaked || isBaking;
    }
    cmd.Execute();
    for (const auto& manager : ActiveDecalManagers) manager->LockIfAsked();
}
