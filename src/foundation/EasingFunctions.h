// Named curves from 0 to 1 for movements and fades. "Back" and "elastic" go beyond.
#pragma once
#include "engine/data/Fields.h"

// The one list from which both the enumeration and its names are made. Its order counts, because
// Ease uses the number as an index into its own table: a new curve goes into both at the same
// place.
#define EASING_FUNCTIONS                                                                                          \
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint,    \
        OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, \
        InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce
enum class EasingFunction { EASING_FUNCTIONS };
ENUM_NAMES(EasingFunction, EASING_FUNCTIONS)
#undef EASING_FUNCTIONS

class EasingFunctions {
public:
    static float Ease(EasingFunction function, float t);

    // These curves expect t from 0 to 1. None of them clamps it, and above 1 InCirc would take the
    // root of a negative number.
    static float Linear(float t) { return t; }
    static float InQuad(float t) { return t * t; }
    static float InCubic(float t) { return t * t * t; }
    static float InQuart(float t) { return t * t * t * t; }
    static float InQuint(float t) { return t * t * t * t * t; }
    static float InSine(float t);
    static float InExpo(float t);
    static float InCirc(float t);
    static float OutElastic(float t);
    static float InBack(float t);
    static float OutBounce(float t);

    // The others are those, run backwards or joined in the middle.
    static float OutQuad(float t) { return Reversed<InQuad>(t); }
    static float OutCubic(float t) { return Reversed<InCubic>(t); }
    static float OutQuart(float t) { return Reversed<InQuart>(t); }
    static float OutQuint(float t) { return Reversed<InQuint>(t); }
    // Written out, since a plain sine equals InSine reversed.
    static float OutSine(float t);
    static float OutExpo(float t) { return Reversed<InExpo>(t); }
    static float OutCirc(float t) { return Reversed<InCirc>(t); }
    // For elastic and bounce the Out curve is the one written out; reversing works in both
    // directions.
    static float InElastic(float t) { return Reversed<OutElastic>(t); }
    static float OutBack(float t) { return Reversed<InBack>(t); }
    static float InBounce(float t) { return Reversed<OutBounce>(t); }
    static float InOutQuad(float t) { return Joined<InQuad>(t); }
    static float InOutCubic(float t) { return Joined<InCubic>(t); }
    static float InOutQuart(float t) { return Joined<InQuart>(t); }
    static float InOutQuint(float t) { return Joined<InQuint>(t); }
    static float InOutSine(float t);
    static float InOutExpo(float t) { return Joined<InExpo>(t); }
    static float InOutCirc(float t) { return Joined<InCirc>(t); }
    static float InOutElastic(float t) { return Joined<InElastic>(t); }
    static float InOutBack(float t) { return Joined<InBack>(t); }
    static float InOutBounce(float t) { return Joined<InBounce>(t); }

private:
    // Turns the curve half a turn around its middle, so a slow start becomes a slow end: OutQuad
    // at 0.25 is 1 - 0.75 * 0.75 = 0.4375.
    template<float (*Curve)(float)>
    static float Reversed(float t) {
        return 1 - Curve(1 - t);
    }
    // The first half is In at half size, the second the same turned around. They meet at 0.5
    // because In(1) is 1 for each curve used here. InOutQuad gives 0.125 at 0.25 and 0.875 at
    // 0.75.
    template<float (*In)(float)>
    static float Joined(float t) {
        return t < 0.5f ? 0.5f * In(2 * t) : 1 - 0.5f * In(2 * (1 - t));
    }
};
