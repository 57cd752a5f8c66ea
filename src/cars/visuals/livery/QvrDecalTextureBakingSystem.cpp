#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"

#include "cars/visuals/livery/DecalManager.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "engine/frame/FrameLoop.h"
#include "foundation/ExpensiveWork.h"

REGISTER_TYPE(DecalDynamicResolutionMultiplierTester);

std::vector<Ref<DecalManager>> QvrDecalTextureBakingSystem::ActiveDecalManagers;
std::list<QvrDecalTextureBakingSystem::ResolutionMultiplier> QvrDecalTextureBakingSystem::ResolutionMultipliers;

void QvrDecalTextureBakingSystem::Init() { FrameLoop::Add("QvrDecalTextureBake", Execute); }

void QvrDecalTextureBakingSystem::AddDecalManager(DecalManager& manager) { ActiveDecalManagers.push_back(&manager); }
void QvrDecalTextureBakingSystem::RemoveDecalManager(DecalManager& manager) {
    std::erase(ActiveDecalManagers, Ref(&manager));
}

Scope QvrDecalTextureBakingSystem::ResolutionMultiplierScope(float localPlayerMultiplier, float otherMultiplier) {
    const auto record =
        ResolutionMultipliers.insert(ResolutionMultipliers.end(), {localPlayerMultiplier, otherMultiplier});
    return Scope([record] { ResolutionMultipliers.erase(record); });
}

float QvrDecalTextureBakingSystem::GetResolutionMultiplier(bool isLocalPlayer) {
    float product = 1;
    for (const auto& record : ResolutionMultipliers)
        product *= isLocalPlayer ? record.LocalPlayerMultiplier : record.OtherMultiplier;
    return product;
}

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

void QvrDecalTextureBakingSystem::ForceBakeToCompleteIfBaking(DecalManager& manager) {
    if (!manager.IsBaking()) return;
    manager.SetAsyncBake(false);
    CommandBuffer cmd(ProfilerTag);
    manager.UpdateSyncBakeOperation(cmd);
    cmd.Execute();
    manager.LockIfAsked();
}
