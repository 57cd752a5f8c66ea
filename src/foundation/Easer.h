// How an authored movement runs: held as std::unique_ptr<Easer>, which is a named curve or one of its own.
#pragma once
#include "engine/data/Curve.h"
#include "foundation/EasingFunctions.h"

class Easer {
public:
    virtual ~Easer() = default;
    virtual float Ease(float t) const = 0;
    FIELDS(Easer)
};

class EasingFunctionEaser final : public Easer {
public:
    EasingFunction EaseFunction = EasingFunction::Linear;
    float Ease(float t) const override { return EasingFunctions::Ease(EaseFunction, t); }
    FIELDS_OF_DERIVED(EasingFunctionEaser, Easer, EaseFunction)
};

class CustomEaser final : public Easer {
public:
    ::Curve Curve;
    float Ease(float t) const override { return Curve.Evaluate(t); }
    FIELDS_OF_DERIVED(CustomEaser, Easer, Curve)
};
