// Notices cars whose nitro, as told from outside (keyframes, streamed events), does not fit what they earned. A charge
// that jumps, or a burn without one, is a suspicion; they fade at one in 20 seconds, and more than six make a cheater.
#pragma once
#include "foundation/Percent.h"

class NitroCheaterWatcher {
public:
    static constexpr float SuspicionDecayPerSecond = 0.05f;
    static constexpr float CheaterSuspicionThreshold = 6;

    void StateWasSet(Percent charge, bool isActive);
    void Simulated(Percent charge, bool isActive);
    void Reset() { *this = {}; }
    bool IsCheater() const { return _cheater; }

private:
    float _suspicionScore = 0;
    bool _nitroWasActive = false;
    Percent _lastNitroCharge;
    bool _cheater = false;
};
