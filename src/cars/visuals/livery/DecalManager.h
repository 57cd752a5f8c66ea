// The livery of one car: it knows what paints and what is painted, and bakes anew when either changed.
//
// A bake runs within one frame, or by default a few steps a frame. What changes meanwhile is baked afterwards. A livery
// that stays can be locked, which frees all but the finished textures, and then compressed.
#pragma once
#include "cars/visuals/livery/BakeOperation.h"
#include "cars/visuals/livery/DecalTextureBaker.h"
#include "foundation/ExpensiveWork.h"

class DecalPlacementPlanesContainer;

class DecalManager;

// All cars whose liveries are baked, the player's own before those of others: they see it change whatever others do.
class DecalManagerList {
public:
    static void AddDecalManager(DecalManager& manager);
    static void RemoveDecalManager(DecalManager& manager);
    // At once, in this call. The manager bakes within single frames from then on.
    static void ForceBakeToCompleteIfBaking(DecalManager& manager);

protected:
    static std::vector<Ref<DecalManager>> ActiveDecalManagers;
};

class DecalManager final : public Component, public IDecalManager {
public:
    bool ForceConstantBake = false;
    Ref<SceneObject> DecalProjectorRoot;  // the projectors lie below it
    Ref<SceneObject> MidLineRoot;         // mirrored decals are reflected across its plane x = 0
    Ref<DecalPlacementPlanesContainer> PlacementPlanesContainer, WindowsPlacementPlanesContainer;
    FIELDS(DecalManager, ForceConstantBake, DecalProjectorRoot, MidLineRoot, PlacementPlanesContainer,
           WindowsPlacementPlanesContainer)

    bool AsyncBake() const { return _asyncBake; }
    void SetAsyncBake(bool value);
    bool NeedsToBake() const { return !_bakeLocked && (_needsRebake || ForceConstantBake); }
    bool IsBaking() const { return _activeBakeOperation && !_activeBakeOperation->IsFinished(); }
    bool IsBakeLocked() const { return _bakeLocked; }
    void LockBake();
    void UnlockBake();
    void CompressAndFinalize();

    void AddDecalBehaviour(DecalBehaviour& behaviour) override;
    void RemoveDecalBehaviour(DecalBehaviour& behaviour) override;

    // The factory's, while the car lies under an inactive root.
    void PrepareFromFactory(bool isOwn) {
        _isOwn = isOwn;
        OnEnable();
    }
    void CancelFromFactory() { OnDisable(); }

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void OnDestroy() override { CleanUp(); }

private:
    friend class DecalManagerList;
    friend class QvrDecalTextureBakingSystem;
    void SpawnBakeOperationIfNeeded();
    void UpdateSyncBakeOperation(CommandBuffer& cmd);
    void UpdateAsyncBakeOperation(CommandBuffer& cmd, const ExpensiveWorkHandle& workHandle);
    void LockIfAsked();
    void CleanUp();

    std::vector<Ref<DecalProjector>> _boundProjectors;
    std::vector<Ref<DecalReceiver>> _boundReceivers;
    std::vector<std::unique_ptr<DecalTextureBaker>> _decalTextureBakers;
    bool _needsRebake = false;
    bool _asyncBake = true;
    bool _bakeLocked = false;
    bool _compressedAndFinalized = false;
    bool _addedToBakingFeature = false;
    bool _isOwn = false;
    std::unique_ptr<BakeOperation> _activeBakeOperation;
    bool _wasLowQualityWhenBaked = false;
    bool _lockAfterBake = false;
};
