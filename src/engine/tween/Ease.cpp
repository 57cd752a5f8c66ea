#include "engine/tween/Ease.h"

#include <algorithm>
#include <numbers>

#include "engine/data/ContentStyle.h"

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

float In(int family, float t) {
    constexpr float overshoot = 1.70158f;
    switch (family) {
        case 0:
            return 1 - std::cos(t * Pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t <= 0 ? 0 : std::exp2(10 * (t - 1));
        default:
            return t * t * ((overshoot + 1) * t - overshoot);
    }
}

float Bounce(float t) {
    constexpr float strength = 7.5625f, span = 2.75f;
    constexpr struct {
        float end, centre, base;
    } hops[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {span, 2.625f, 0.984375f}};
    const auto* hop = hops;
    while (t >= hop->end / span) ++hop;
    return strength * (t - hop->centre / span) * (t - hop->centre / span) + hop->base;
}

const bool InContent = ContentStyle::Add(TableOf<Easing>(), {[](const void* value, JsonOutput& output) {
                                                                 const auto& easing =
                                                                     *static_cast<const Easing*>(value);
                                                                 if (easing.Custom.IsEmpty())
                                                                     output.Write(easing.Kind);
                                                                 else
                                                                     output.Write(easing.Custom);
                                                             },
                                                             [](void* value, const JsonValue& json, JsonInput& input) {
                                                                 auto& easing = *static_cast<Easing*>(value);
                                                                 easing = {};
                                                                 if (json.is_string())
                                                                     input.Read(easing.Kind, json);
                                                                 else
                                                                     input.Read(easing.Custom, json);
                                                             }});

}  // namespace

float Evaluate(Ease ease, float time) {
    const float t = std::clamp(time, 0.0f, 1.0f);
    if (ease == Ease::Linear || t == 0 || t == 1) return t;
    if (ease == Ease::OutElastic) return std::exp2(-10 * t) * std::sin((t * 10 - 0.75f) * 2 * Pi / 3) + 1;
    if (ease == Ease::OutBounce) return Bounce(t);
    const int number = int(ease) - int(Ease::InSine), family = number / 3;
    switch (number % 3) {
        case 0:
            return In(family, t);
        case 1:
            return 1 - In(family, 1 - t);
        default:
            return t < 0.5f ? In(family, 2 * t) / 2 : 1 - In(family, 2 - 2 * t) / 2;
    }
}
