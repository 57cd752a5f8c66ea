// A rig for the ear: the space key is the throttle of an engine that has no car.
#pragma once
#include "cars/sound/BlendedAudioSource.h"

class OnloadOffloadTest : public Component {
public:
    Ref<BlendedAudioSource> Onload, Offload;
    float EngineLoadChangeRate = 5;                 // per second
    Percent AccelRate = Percent::OfTotal(40, 100);  // per second
    Percent DecelRate = Percent::OfTotal(25, 100);
    bool RevLimiter = true;
    float RevLimiterApplyRate = 8;
    float RevLimiterPitch = 1.02f;
    Percent RevLimiterFlutterRange = Percent::OfTotal(4, 100);
    float RevLimiterFlutterRate = 0.6f;
    FIELDS(OnloadOffloadTest, Onload, Offload, EngineLoadChangeRate, AccelRate, DecelRate, RevLimiter,
           RevLimiterApplyRate, RevLimiterPitch, RevLimiterFlutterRange, RevLimiterFlutterRate)

    void Update() override;

private:
    float _revLimiterFactor = 0;
    float _engineLoad = 0;
    Percent _rpmPercent;
};
