/*
 * Samples a cubic through the written keys into an evenly spaced table, so that reading the curve
 * costs the same however many keys there are. The constructor sorts, samples and then blurs. The
 * call operator only blends the four samples around a place, so it can't be sharper than the
 * table's step.
 */
#include "cooker/cars/ShapeCurve.h"

#include <algorithm>

namespace cook {
namespace {

constexpr int Samples = 512;

// Weighted harmonic mean of the slopes on both sides: with equal gaps, 1 and 3 give 1.5. It is 0
// at peaks, dips and both ends, which keeps the cubic from overshooting a key.
float SlopeAt(const Keys& keys, std::size_t index) {
    if (index == 0 || index + 1 == keys.size()) return 0;
    const Vec2 before = keys[index] - keys[index - 1], after = keys[index + 1] - keys[index];
    const float a = before.y / before.x, b = after.y / after.x;
    if (a * b <= 0) return 0;
    return (before.x + after.x) / ((2 * after.x + before.x) / (3 * a) + (2 * before.x + after.x) / (3 * b));
}

}  // namespace

ShapeCurve::ShapeCurve(const Keys& written, float rounding) {
    if (written.empty()) return;
    Keys keys = written;
    std::ranges::stable_sort(keys, {}, &Vec2::x);
    // Keys at a single place make a constant. The stable sort puts the one written first in front.
    if (keys.size() == 1 || keys.back().x <= keys.front().x) {
        _values = {keys.front().y};
        return;
    }
    _from = keys.front().x - rounding;
    _step = (keys.back().x + rounding - _from) / (Samples - 1);
    _values.resize(Samples);
    std::size_t index = 0;
    for (int i = 0; i < Samples; ++i) {
        const float x = std::clamp(_from + float(i) * _step, keys.front().x, keys.back().x);
        while (index + 2 < keys.size() && x > keys[index + 1].x) ++index;
        const Vec2 a = keys[index], b = keys[index + 1];
        const float length = b.x - a.x, t = (x - a.x) / length;
        const float in = SlopeAt(keys, index) * length, out = SlopeAt(keys, index + 1) * length;
        const float t2 = t * t, t3 = t2 * t;
        _values[i] = (2 * t3 - 3 * t2 + 1) * a.y + (t3 - 2 * t2 + t) * in + (3 * t2 - 2 * t3) * b.y + (t3 - t2) * out;
    }
    // Two box blurs, each reaching half the rounding. Keys from 0 to 2 with a rounding of 0.1 give
    // steps of 0.0043 and a reach of 11 samples.
    const int reach = int(rounding / _step / 2);
    for (int pass = 0; pass < 2 && reach > 0; ++pass) {
        const auto sharp = _values;
        for (int i = 0; i < Samples; ++i) {
            float sum = 0;
            for (int k = -reach; k <= reach; ++k) sum += sharp[std::clamp(i + k, 0, Samples - 1)];
            _values[i] = sum / float(2 * reach + 1);
        }
    }
}

float ShapeCurve::operator()(float place) const {
    if (_values.size() == 1) return _values[0];
    // Smooth slopes too: paint mirrors every kink.
    const int last = int(_values.size()) - 1;
    const float x = std::clamp((place - _from) / _step, 0.0f, float(last));
    // Stops one short of the end so that c exists; at the end t is 1 and the result is exactly c.
    const int index = std::min(int(x), last - 1);
    const float t = x - float(index);
    const float a = _values[std::max(index - 1, 0)], b = _values[index], c = _values[index + 1],
                d = _values[std::min(index + 2, last)];
    return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}

}  // namespace cook
