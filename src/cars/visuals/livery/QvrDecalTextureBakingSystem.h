// Bakes the liveries of all cars, once a frame before the renderers are updated, and says how fine their textures are.
#pragma once
#include <list>

#include "engine/render/CommandBuffer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Scopes.h"

class DecalManager;

class QvrDecalTextureBakingSystem {
public:
    static constexpr const char* ProfilerTag = "QvrDecalTextureBakingSystem";

    static void Init();
    static void AddDecalManager(DecalManager& manager);
    static void RemoveDecalManager(DecalManager& manager);

    // All that are held multiply.
    static Scope ResolutionMultiplierScope(float localPlayerMultiplier, float otherMultiplier);
    static float GetResolutionMultiplier(bool isLocalPlayer);

    static void Execute();
    // At once, in this call. The manager bakes within single frames from then on.
    static void ForceBakeToCompleteIfBaking(DecalManager& manager);

private:
    struct ResolutionMultiplier {
        float LocalPlayerMultiplier, OtherMultiplier;
    };
    static std::vector<Ref<DecalManager>> ActiveDecalManagers;
    static std::list<ResolutionMultiplier> ResolutionMultipliers;
};

// For developers: all liveries finer or coarser while it is enabled.
class DecalDynamicResolutionMultiplierTester final : public Component {
public:
    float Multiplier = 1;
    FIELDS(DecalDynamicResolutionMultiplierTester, Multiplier)

    void OnEnable() override {
        _activeScope = QvrDecalTextureBakingSystem::ResolutionMultiplierScope(Multiplier, Multiplier);
    }
    void OnDisable() override { _activeScope.Dispose(); }
    void OnValidate() {
        if (IsActiveAndEnabled()) OnEnable();
    }

private:
    Scope _activeScope;
};
