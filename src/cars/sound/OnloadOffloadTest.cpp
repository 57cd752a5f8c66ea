#include "cars/sound/OnloadOffloadTest.h"

#include "cars/sound/PingPong.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(OnloadOffloadTest);

void OnloadOffloadTest::Update() {
    const float dt = Time::DeltaTime();
    const bool isPressed = Devices::IsPressed("<Keyboard>/space");
    const auto approach = [dt](float value, bool isOn, float rate) {
        return MathUtility::Clamp01(MathUtility::MoveTowards(value, isOn ? 1 : 0, rate * dt));
    };
    _engineLoad = approach(_engineLoad, isPressed, EngineLoadChangeRate);
    _rpmPercent.SetValue0To1(
        approach(_rpmPercent.Value0To1(), isPressed, (isPressed ? AccelRate : DecelRate).Value0To1()));
    _revLimiterFactor =
        approach(_revLimiterFactor, RevLimiter && _rpmPercent.Is100PercentOrMore(), RevLimiterApplyRate);

    const float flutter =
        _revLimiterFactor * PingPong(float(Time::Now()) * RevLimiterFlutterRate, RevLimiterFlutterRange.Value0To1());
    const Percent input = _rpmPercent - Percent::OfTotal(flutter, 1);
    if (Onload) {
        Onload->Input = input;
        Onload->Volume = _engineLoad;
        Onload->Pitch = 1 + MathUtility::Clamp01(_revLimiterFactor) * (RevLimiterPitch - 1);
    }
    if (Offload) {
        Offload->Input = input;
        Offload->Volume = 1 - _engineLoad;
    }
}
