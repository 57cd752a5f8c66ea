// How fine the textures of liveries are, of the player's car and of all others.
#pragma once
#include "foundation/Scopes.h"

class DecalResolution {
public:
    // All that are held multiply.
    static Scope ResolutionMultiplierScope(float localPlayerMultiplier, float otherMultiplier);
    static float GetResolutionMultiplier(bool isLocalPlayer);
};

// For developers: all liveries finer or coarser while it is enabled.
class DecalDynamicResolutionMultiplierTester final : public Component {
public:
    float Multiplier = 1;
    FIELDS(DecalDynamicResolutionMultiplierTester, Multiplier)

    void OnEnable() override { _activeScope = DecalResolution::ResolutionMultiplierScope(Multiplier, Multiplier); }
    void OnDisable() override { _activeScope.Dispose(); }
    void OnValidate() {
        if (IsActiveAndEnabled()) OnEnable();
    }

private:
    Scope _activeScope;
};
