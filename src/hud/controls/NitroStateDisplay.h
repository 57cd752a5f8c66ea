// How much nitro the car has. It glows while it fills, pulses when it is full, burns while it is used, and flushes red
// when some is lost.
#pragma once
#include "cars/CarManager.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Graphic.h"
#include "ui/effects/GradientProgressEffect.h"

class NitroStateDisplay final : public Component {
public:
    void Setup(const Ref<CarManager>& carManager) { _carManager = carManager; }

    void Update() override;
    FIELDS(NitroStateDisplay, _colorTarget, _fillEffect, _nitroFills, _activateWhenNitroActive, _idleColor, _inUseColor,
           _chargingColorLerpOnTime, _chargingColorLerpOffTime, _pulseRate, _nitroLostTint, _fullColorA, _fullColorB,
           _chargingColorA, _chargingColorB)

private:
    struct Nitro {
        Percent Charge, Active;  // stored, and left of the burn
        bool IsOn = false;
    };
    bool IsLost(const Nitro& now) const;
    Colour ColorOf(const Nitro& now) const;
    void ShowProgress(float progress);

    Ref<Graphic> _colorTarget;
    Ref<AnimationSequence> _fillEffect;
    std::vector<Ref<GradientProgressEffect>> _nitroFills;
    Ref<SceneObject> _activateWhenNitroActive;
    Colour _idleColor, _inUseColor;
    float _chargingColorLerpOnTime = 0.2f, _chargingColorLerpOffTime = 0.6f;  // seconds
    float _pulseRate = 2;                                                     // changes of colour a second
    Colour _nitroLostTint, _fullColorA, _fullColorB, _chargingColorA, _chargingColorB;

    Ref<CarManager> _carManager;
    Nitro _last;
    float _charging = 0, _progress = 0, _nitroLostTintTimer = 0;  // all from 0 to 1
};
