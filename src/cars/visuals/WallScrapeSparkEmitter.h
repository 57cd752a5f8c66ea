// Sparks while the car rubs along something solid: the faster it slides, the more, at one height of the car. A hit
// begins with a shower of them, the wider the more squarely it meets the wall, and a frontal one with dust.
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
    float SecondsOfSparksInHit = 0.4f;                  // at once, for a frontal one
    Ref<::ParticleEffect> ParticleEffect, Flash, Dust;
    int SparksPerFlash = 14, SparksPerDust = 12;
    FIELDS(WallScrapeSparkEmitter, EmissionHeightReference, TriggeringLayers, PositionRandomness, EmitVelocity,
           EmissionDirectionRandomness, MinRelativeVelocity, MaxRelativeVelocity, MinEmissionRate, MaxEmissionRate,
           SecondsOfSparksInHit, ParticleEffect, Flash, Dust, SparksPerFlash, SparksPerDust)

    void OnContactEnter(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;
    void Awake() override;

private:
    void ThrowSparks(const Contact& contact, float seconds, float headOn);
    void ThrowSpark(Vec3 place, Vec3 way, float headOn);
    int _thrown = 0;
};
