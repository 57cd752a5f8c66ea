// How a change runs over its time: from 0 to 1, where "back" and "elastic" go beyond.
#pragma once
#include "engine/data/Curve.h"

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,  // 1 - 2^(-10 t), and exactly 1 at the end
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    OutElastic,
    OutBounce
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
           OutQuart, InOutQuart, InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, OutElastic, OutBounce)

float Evaluate(Ease ease, float time);

// A named ease, or an authored curve over 0 to 1. In content: "OutCubic", or the curve's keys.
struct Easing {
    Ease Kind = Ease::Linear;
    Curve Custom;  // wins over the kind where it has keys

    Easing() = default;
    Easing(Ease kind) : Kind(kind) {}
    Easing(Curve curve) : Custom(std::move(curve)) {}
    float operator()(float time) const { return Custom.IsEmpty() ? Evaluate(Kind, time) : Custom.Evaluate(time); }
    friend bool operator==(const Easing&, const Easing&) = default;
    FIELDS(Easing, Kind, Custom)
};
