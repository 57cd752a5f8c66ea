/*
 * Compares nitro set from outside with the last known charge, while each simulated step renews
 * that reference and lets the score fade.
 */
#include "cars/simulation/NitroCheaterWatcher.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

void NitroCheaterWatcher::StateWasSet(Percent charge, bool isActive) {
    const float last = _lastNitroCharge.Value0To100();
    // A rise from 10 to 95 counts, being more than 80, and so does a burn that starts from a
    // charge below 20. Both at once still add one.
    if (charge.Value0To100() - last > 80 || (isActive && !_nitroWasActive && last < 20)) {
        _suspicionScore += 1;
        _cheater |= _suspicionScore > CheaterSuspicionThreshold;
    }
    _nitroWasActive = isActive;
    _lastNitroCharge = charge;
}

void NitroCheaterWatcher::Simulated(Percent charge, bool isActive) {
    _lastNitroCharge = charge;
    _nitroWasActive = isActive;
    _suspicionScore = MathUtility::MoveTowards(_suspicionScore, 0, SuspicionDecayPerSecond * Time::DeltaTime());
}
