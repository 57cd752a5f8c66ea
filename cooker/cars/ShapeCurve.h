// A smooth curve through keys that people write: place to value, held at its ends.
#pragma once
#include <vector>

#include "engine/math/Math.h"

namespace cook {

using Keys = std::vector<Vec2>;

class ShapeCurve {
public:
    ShapeCurve() = default;
    // Between two keys it never swings beyond them. Corners are rounded over about this length.
    explicit ShapeCurve(const Keys& keys, float rounding = 0);
    float operator()(float place) const;

private:
    float _from = 0, _step = 1;
    std::vector<float> _values{0.0f};
};

}  // namespace cook
