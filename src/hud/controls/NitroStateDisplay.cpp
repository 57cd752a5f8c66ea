/*
 * Turns the car's simulated nitro into bars, a colour and a fill effect, once a frame. Update
 * takes a reading, compares it with the one kept from the frame before to tell charging, filling
 * up and loss, and moves two fading timers accordingly. The bars then ease towards the new amount,
 * while the timers weigh the colours in the mix.
 */
#include "hud/controls/NitroStateDisplay.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(NitroStateDisplay);

static float Clamp01(float value) { return MathUtility::Clamp01(value); }

void NitroStateDisplay::Update() {
    if (!_carManager) return ShowProgress(0);
    const auto body = _carManager->GetCarSimulatorState().Body.Dynamic;
    const Nitro now{body.NitroChargeAmount, body.NitroActiveAmount, body.Nitro};
    const float dt = Time::DeltaTime();

    const bool isCharging = now.Charge > _last.Charge && !now.IsOn;
    const bool becameFull = now.Charge >= Percent::OneHundred && _last.Charge < Percent::OneHundred;
    // With the default times and a frame of 0.02 seconds, the glow rises by 0.1 or falls by about
    // 0.033.
    _charging = Clamp01(_charging + (isCharging ? dt / _chargingColorLerpOnTime : -dt / _chargingColorLerpOffTime));
    // A loss sets the tint to full, and it then fades over one second.
    _nitroLostTintTimer = IsLost(now) ? 1 : Clamp01(_nitroLostTintTimer - dt);
    // Must come after the comparisons above, IsLost included, since they need the older reading.
    _last = now;

    if (isCharging && becameFull) _fillEffect->Play();
    const float amount = std::max(now.Active, now.Charge).Value0To1();
    // Covers a sixth of the gap per frame at 60 frames a second. The clamp keeps a frame longer
    // than 0.1 seconds from overshooting.
    ShowProgress(_progress + (amount - _progress) * Clamp01(10 * dt));
    _activateWhenNitroActive->SetActive(now.IsOn);
    _colorTarget->SetColour(Mix(ColorOf(now), _nitroLostTint, _nitroLostTintTimer));
}

// What burns out ends with a little left.
bool NitroStateDisplay::IsLost(const Nitro& now) const {
    static const Percent Remainder = Percent::FromZeroToOneHundred(2.5f);
    if (now.IsOn) return false;
    // A burn that stops at 40 percent counts as lost, one that stops at 2 percent does not.
    // Without a burn, any drop in charge counts.
    return _last.IsOn ? _last.Active > now.Active && _last.Active > Remainder : now.Charge < _last.Charge;
}

Colour NitroStateDisplay::ColorOf(const Nitro& now) const {
    if (now.IsOn) return _inUseColor;
    // A triangle wave. At a rate of 2 it reads 0 at 0 seconds, 1 at 0.5 and 0 again at 1.
    const float pulse = 1 - std::abs(std::fmod(float(Time::Now()) * _pulseRate, 2.0f) - 1);
    if (now.Charge >= Percent::OneHundred) return Mix(_fullColorA, _fullColorB, pulse);
    return Mix(_idleColor, Mix(_chargingColorA, _chargingColorB, pulse), _charging);
}

void NitroStateDisplay::ShowProgress(float progress) {
    _progress = progress;
    for (const auto& fill : _nitroFills) fill->SetProgress(progress);
}
