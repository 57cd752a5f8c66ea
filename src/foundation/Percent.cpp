/*
 * Places a value between two others as a share, and compares, blends and limits shares. The
 * results of all but Between go through FromZeroToOneHundred and so through Between, which turns
 * what is not finite into 0 but keeps numbers such as -20 or 150.
 */
#include "foundation/Percent.h"

#include <algorithm>

#include "foundation/MathUtility.h"

Percent Percent::Between(float from, float to, float value, bool clampBetween0To100) {
    float relative = (value - from) / (to - from);
    // Equal ends divide by zero: Between(5, 5, 7) is infinite, Between(5, 5, 5) is NaN. This has
    // to come before the clamp, which would make infinity 1 and let NaN through.
    if (!std::isfinite(relative)) relative = 0;
    if (clampBetween0To100) relative = std::clamp(relative, 0.0f, 1.0f);
    return Raw(relative * 100);
}

Percent Percent::Max(Percent a, Percent b) { return FromZeroToOneHundred(std::max(a._value0To100, b._value0To100)); }
Percent Percent::Min(Percent a, Percent b) { return FromZeroToOneHundred(std::min(a._value0To100, b._value0To100)); }

Percent Percent::Lerp(Percent from, Percent to, float t) {
    return FromZeroToOneHundred(from._value0To100 + (to._value0To100 - from._value0To100) * std::clamp(t, 0.0f, 1.0f));
}

Percent Percent::LerpOverTime(Percent from, Percent to, float rate, float deltaTime) {
    return FromZeroToOneHundred(
        MathUtility::LerpOverTime(from._value0To100, to._value0To100, rate, 0.0001f, deltaTime));
}

Percent Percent::MoveTowards(Percent from, Percent to, float maxDelta) {
    return FromZeroToOneHundred(MathUtility::MoveTowards(from._value0To100, to._value0To100, maxDelta));
}

Percent Percent::Clamp(Percent value, Percent min, Percent max) {
    const auto clamped = value < min ? min : value > max ? max : value;
    return FromZeroToOneHundred(clamped._value0To100);
}
