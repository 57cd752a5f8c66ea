// An authored curve over a range of input. It is read from a table of 256 values, so that the simulation of a car gets
// the same numbers on every device. Inputs outside the range give the ends. Content writes the keys in units of the
// input, like any curve: [[0, 1], [50, 0.4]].
#pragma once
#include <array>

#include "engine/data/Curve.h"

class RangeCurve {
public:
    RangeCurve() = default;
    explicit RangeCurve(Curve curve);  // the range is that of its keys

    float Start() const { return _start; }
    float End() const { return _end; }
    float Range() const { return _end - _start; }
    const Curve& Shape() const { return _curve; }
    float Evaluate(float value) const;

    // Between two curves with ranges of their own: the input keeps its place within the range between theirs.
    static float LerpedEvaluate(float value, const RangeCurve& curveA, const RangeCurve& curveB, float t);

    friend bool operator==(const RangeCurve& a, const RangeCurve& b) { return a._curve == b._curve; }

private:
    Curve _curve;
    float _start = 0;
    float _end = 0.01f;
    std::array<float, 256> _evalLookup{};
};
