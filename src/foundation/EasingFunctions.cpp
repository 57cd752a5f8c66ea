/*
 * Computes the curves that take more than a product, and picks any curve by its number in the
 * enumeration from a table of functions.
 */
#include "foundation/EasingFunctions.h"

#include <numbers>

#include "foundation/D.h"

static constexpr float Pi = std::numbers::pi_v<float>;

float EasingFunctions::InSine(float t) { return 1 - std::cos(t * Pi / 2); }
float EasingFunctions::OutSine(float t) { return std::sin(t * Pi / 2); }
float EasingFunctions::InOutSine(float t) { return -0.5f * (std::cos(Pi * t) - 1); }
float EasingFunctions::InExpo(float t) { return std::pow(2.0f, 10 * (t - 1)); }
float EasingFunctions::InCirc(float t) { return 1 - std::sqrt(1 - t * t); }
float EasingFunctions::OutElastic(float t) {
    // 0.075 is a quarter of the period 0.3, so the sine starts at -1 and the curve at 0.
    return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * (2 * Pi) / 0.3f) + 1;
}
float EasingFunctions::InBack(float t) {
    constexpr float overshoot = 1.70158f;
    // Below 0 until t reaches overshoot / (overshoot + 1), about 0.63.
    return t * t * ((overshoot + 1) * t - overshoot);
}
float EasingFunctions::OutBounce(float t) {
    constexpr float steepness = 7.5625f, whole = 2.75f;
    // Moves t so that the parabola has its lowest point, height, at middle / whole. For t = 0.5
    // the second hop gives 0.015625 + 0.75.
    const auto hop = [&](float middle, float height) {
        t -= middle / whole;
        return steepness * t * t + height;
    };
    if (t < 1 / whole) return hop(0, 0);
    if (t < 2 / whole) return hop(1.5f, 0.75f);
    if (t < 2.5f / whole) return hop(2.25f, 0.9375f);
    return hop(2.625f, 0.984375f);
}

float EasingFunctions::Ease(EasingFunction function, float t) {
    // Must keep the order of EASING_FUNCTIONS, as the enumeration's number is the index.
    constexpr float (*all[])(float) = {
        Linear,       InQuad,     OutQuad,   InOutQuad, InCubic,    OutCubic,  InOutCubic, InQuart,
        OutQuart,     InOutQuart, InQuint,   OutQuint,  InOutQuint, InSine,    OutSine,    InOutSine,
        InExpo,       OutExpo,    InOutExpo, InCirc,    OutCirc,    InOutCirc, InElastic,  OutElastic,
        InOutElastic, InBack,     OutBack,   InOutBack, InBounce,   OutBounce, InOutBounce};
    const auto index = std::size_t(function);
    // A negative number turns into a huge index, so this one test catches it too.
    if (index < std::size(all)) return all[index](t);
    D::Warn("Unknown EasingFunction: {}", int(function));
    return t;
}
