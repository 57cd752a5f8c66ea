/*
 * Collects a car's projectors and receivers, notices when they change, and turns them into a bake
 * operation that runs at once or over several calls. LateUpdate raises _needsRebake,
 * SpawnBakeOperationIfNeeded starts the operation, an update method runs its steps, and
 * LockIfAsked then applies a lock that is still owed. Since one operation runs at a time and the
 * flag is cleared when it starts, changes during a bake lead to another.
 */
#include "cars/visuals/livery/DecalManager.h"

#include <algorithm>

#include "cars/visuals/livery/DecalPlacementPlanes.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "cars/visuals/livery/DecalReceiver.h"
#include "engine/frame/App.h"
#include "engine/graphics/RenderQuality.h"
#include "foundation/D.h"
#include "foundation/ListUtility.h"

REGISTER_TYPE(DecalManager);

std::vector<Ref<DecalManager>> DecalManagerList::ActiveDecalManagers;
void DecalManagerList::AddDecalManager(DecalManager& manager) {
    // Own managers go in behind earlier own ones and before the first that is not.
    auto place = ActiveDecalManagers.end();
    if (manager._isOwn)
        place = std::ranges::find_if(ActiveDecalManagers, [](const auto& other) { return other && !other->_isOwn; });
    ActiveDecalManagers.insert(place, &manager);
}
void DecalManagerList::RemoveDecalManager(DecalManager& manager) { std::erase(ActiveDecalManagers, Ref(&manager)); }

void DecalManagerList::ForceBakeToCompleteIfBaking(DecalManager& manager) {
    if (!manager.IsBaking()) return;
    // Must come first, as UpdateSyncBakeOperation passes over asynchronous operations. The
    // commands are executed before LockIfAsked, because a lock frees resources they may still use.
    manager.SetAsyncBake(false);
    CommandBuffer cmd("Livery");
    manager.UpdateSyncBakeOperation(cmd);
    cmd.Execute();
    manager.LockIfAsked();
}

void DecalManager::SetAsyncBake(bool value) {
    _asyncBake = value;
    if (_activeBakeOperation) _activeBakeOperation->Async = value;
}

void DecalManager::AddDecalBehaviour(DecalBehaviour& behaviour) {
    // A receiver sets no flag here: its own change flag, raised on binding, is found by
    // LateUpdate.
    if (auto* projector = dynamic_cast<DecalProjector*>(&behaviour))
        _boundProjectors.push_back(projector), _needsRebake = true;
    else if (auto* receiver = dynamic_cast<DecalReceiver*>(&behaviour))
        _boundReceivers.push_back(receiver);
}

void DecalManager::RemoveDecalBehaviour(DecalBehaviour& behaviour) {
    if (auto* projector = dynamic_cast<DecalProjector*>(&behaviour))
        std::erase(_boundProjectors, Ref(projector)), _needsRebake = true;
    else if (auto* receiver = dynamic_cast<DecalReceiver*>(&behaviour))
        std::erase(_boundReceivers, Ref(receiver));
}

void DecalManager::OnEnable() {
    // The factory may call this before the engine does; the second call must not list the manager
    // twice.
    if (std::exchange(_addedToBakingFeature, true)) return;
    DecalManagerList::AddDecalManager(*this);
}

void DecalManager::OnDisable() {
    _addedToBakingFeature = false;
    DecalManagerList::RemoveDecalManager(*this);
}

void DecalManager::LateUpdate() {
    if (!_needsRebake && !_bakeLocked) {
        const auto hasChanges = [](const auto& behaviour) { return behaviour && behaviour->HasChanges(); };
        _needsRebake =
            std::ranges::any_of(_boundProjectors, hasChanges) || std::ranges::any_of(_boundReceivers, hasChanges);
    }
    if (!App::IsPlaying() || RenderQuality::IsLow() == _wasLowQualityWhenBaked) return;
    D::Log("Quality level changed, rebaking decals");
    // The lock may still be owed from an earlier change whose bake has not come yet.
    const bool wasLocked = _bakeLocked || _lockAfterBake;
    // CleanUp lifts the lock so that a new bake can start; _lockAfterBake then brings it back when
    // that bake is done.
    CleanUp();
    _wasLowQualityWhenBaked = RenderQuality::IsLow();
    _lockAfterBake = wasLocked;
    _needsRebake = true;
}

void DecalManager::SpawnBakeOperationIfNeeded() {
    if (IsBaking() || !NeedsToBake()) return;
    _wasLowQualityWhenBaked = RenderQuality::IsLow();
    ListUtility::ClearNullEngineObjects(_boundProjectors);
    ListUtility::ClearNullEngineObjects(_boundReceivers);
    for (const auto& receiver : _boundReceivers) receiver->ApplyChanges();
    _activeBakeOperation = std::make_unique<BakeOperation>(_boundProjectors, _asyncBake);
    if (_boundProjectors.empty()) {
        // No bake follows that could apply an owed lock, so it takes effect here. It is read first
        // because CleanUp clears it.
        const bool isToBeLocked = _lockAfterBake;
        CleanUp();
        _bakeLocked = isToBeLocked;
        return;
    }
    for (const auto& projector : _boundProjectors) projector->ApplyChanges();
    // The bakers get the projectors in ascending Index; equal ones keep no set order.
    std::ranges::sort(_boundProjectors, {}, [](const auto& projector) { return projector->Index(); });

    std::erase_if(_decalTextureBakers, [&](const auto& baker) {
        return std::ranges::find(_boundReceivers, baker->Target) == _boundReceivers.end();
    });
    for (const auto& receiver : _boundReceivers) {
        if (std::ranges::none_of(_decalTextureBakers, [&](const auto& baker) { return baker->Target == receiver; }))
            _decalTextureBakers.push_back(std::make_unique<DecalTextureBaker>(*receiver));
    }
    if (MidLineRoot) {
        for (const auto& baker : _decalTextureBakers)
            baker->EnqueueBakeSteps(*_activeBakeOperation, *MidLineRoot, _boundProjectors);
    }
    _needsRebake = false;
}

void DecalManager::LockIfAsked() {
    if (_activeBakeOperation && _activeBakeOperation->IsFinished() && _lockAfterBake) LockBake();
}

void DecalManager::UpdateSyncBakeOperation(CommandBuffer& cmd) {
    if (!IsBaking() || _activeBakeOperation->Async) return;
    while (!_activeBakeOperation->IsFinished()) _activeBakeOperation->ExecuteNextStep(cmd);
}

void DecalManager::UpdateAsyncBakeOperation(CommandBuffer& cmd, const ExpensiveWorkHandle& workHandle) {
    // Waiting for the textures keeps a step from stalling the frame on a load.
    if (!IsBaking() || !_activeBakeOperation->Async || !_activeBakeOperation->HasTextureBankFinishedLoading()) return;
    // Painted at once, so that this counts as well: to write a step down takes no time.
    do {
        // At least one step runs per call, even with the time used up, so the bake gets on in busy
        // frames too.
        _activeBakeOperation->ExecuteNextStep(cmd);
        cmd.Execute();
        cmd.Reset();
    } while (!_activeBakeOperation->IsFinished() && !workHandle.IsWorkTimeExceeded());
}

void DecalManager::LockBake() {
    if (_bakeLocked) return;
    // A running bake ends first, as the loop below frees what its steps need.
    DecalManagerList::ForceBakeToCompleteIfBaking(*this);
    _bakeLocked = true, _lockAfterBake = false;
    for (const auto& baker : _decalTextureBakers) baker->DisposeOfAllResourcesExceptOutput();
}

void DecalManager::UnlockBake() {
    // A finalized bake becomes free again only through CleanUp, which drops its bakers.
    if (_compressedAndFinalized) throw std::logic_error("Cannot unlock bake if bake is compressed and finalized");
    _bakeLocked = false;
}

void DecalManager::CompressAndFinalize() {
    if (_compressedAndFinalized) return;
    if (!_bakeLocked) throw std::logic_error("Cannot compress and finalize bake if bake is not locked");
    _compressedAndFinalized = true;
    for (const auto& baker : _decalTextureBakers) baker->CompressOutputAndReleaseRt();
}

void DecalManager::CleanUp() {
    _decalTextureBakers.clear();
    _activeBakeOperation = nullptr;
    // Callers that want a new bake or a lock must set those flags after this call.
    _needsRebake = _bakeLocked = _compressedAndFinalized = _lockAfterBake = false;
}
