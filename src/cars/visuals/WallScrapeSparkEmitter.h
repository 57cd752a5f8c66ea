// Sparks while the car rubs along something solid: the faster it slides, the more, at one height of the car.
#pragma once
#include "engine/physics/Contacts.h"
#include "engine/render/ParticleEffect.h"
#include "engine/scene/LayerSet.h"

class WallScrapeSparkEmitter final : public Component, public IContactReceiver {
public:
    Ref<SceneObject> EmissionHeightReference;  // sparks fly at its height
    LayerSet TriggeringLayers = MaskOf(Layer::Wall);
    Vec3 PositionRandomness{0.1f};
    float EmitVelocity = 6;
    float EmissionDirectionRandomness = 0.25f;  // 0 along the slide, 1 anywhere
    float MinRelativeVelocity = 2, MaxRelativeVelocity = 30;
    float MinEmissionRate = 30, MaxEmissionRate = 240;  // sparks a second, for those two speeds
    Ref<::ParticleEffect> ParticleEffect;
    FIELDS(WallScrapeSparkEmitter, EmissionHeightReference, TriggeringLayers, PositionRandomness, EmitVelocity,
           EmissionDirectionRandomness, MinRelativeVelocity, MaxRelativeVelocity, MinEmissionRate, MaxEmissionRate,
           ParticleEffect)

    void OnContactStay(const Contact& contact) override;
    void Awake() override { ParticleEffect->Stop(); }
};
