/*
 * Samples a curve into a table once, when it is constructed, and answers from the nearest entry
 * afterwards. Content holds the keys alone, so reading them builds the table anew.
 */
#include "foundation/RangeCurve.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Content.h"

// The constant exists for its initialiser, which registers how content writes and reads a
// RangeCurve.
static const bool registered = ContentStyle::Add(
    TableOf<RangeCurve>(),
    {[](const void* value, JsonOutput& output) { output.Write(static_cast<const RangeCurve*>(value)->Shape()); },
     [](void* value, const JsonValue& json, JsonInput& input) {
         Curve curve;
         input.Read(curve, json);
         // Equal ends would make the range 0, and Evaluate divides by it.
         if (curve.Keys.size() < 2 || curve.Keys.front().Time == curve.Keys.back().Time)
             input.Fail("a range needs two keys with different inputs");
         *static_cast<RangeCurve*>(value) = RangeCurve(std::move(curve));
     }});

RangeCurve::RangeCurve(Curve curve) : _curve(std::move(curve)) {
    // An empty curve keeps the default range and a table of zeros, so Evaluate gives 0.
    if (_curve.IsEmpty()) return;
    _start = _curve.Keys.front().Time;
    _end = _curve.Keys.back().Time;
    // Divides by 255, so that the last of the 256 entries lies at the end of the range.
    for (std::size_t i = 0; i < _evalLookup.size(); ++i)
        _evalLookup[i] = _curve.Evaluate(_start + (_end - _start) * (float(i) / 255));
}

float RangeCurve::Evaluate(float value) const {
    const float place = (value - _start) / (_end - _start);
    const float inside = place > 0 ? std::min(place, 1.0f) : 0.0f;  // what is no number gives the start
    // In a range from 0 to 50 the input 10 has the place 0.2 and reads entry 51.
    return _evalLookup[std::size_t(std::lrint(inside * 255))];
}

float RangeCurve::LerpedEvaluate(float value, const RangeCurve& curveA, const RangeCurve& curveB, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    // With ranges 0 to 10 and 0 to 30 and t = 0.5, the range is 0 to 20. The input 5 lies a
    // quarter in, so curveA is read at 2.5 and curveB at 7.5.
    const float start = curveA._start + t * (curveB._start - curveA._start);
    const float end = curveA._end + t * (curveB._end - curveA._end);
    const float relative = (value - start) / (end - start);
    const float a = curveA.Evaluate(curveA._start + curveA.Range() * relative);
    const float b = curveB.Evaluate(curveB._start + curveB.Range() * relative);
    return a + t * (b - a);
}
