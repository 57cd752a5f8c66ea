// Whether two values are the same but for rounding: every part differs by less than 0.00001.
#pragma once
#include <algorithm>
#include <cfloat>
#include <cmath>

#include "engine/math/Math.h"
#include "foundation/ColorHsv.h"

// Values of several parts go through Same, which applies the fixed tolerance to each part alone.
// That tolerance ignores size, unlike IsApproximately: 1000000 and 1000000.5 are approximately
// equal there, but not the same by IsApproxSame.
class ComparisonUtility {
public:
    static bool IsApproxSame(float f1, float f2) { return std::abs(f1 - f2) < Tolerance; }
    // Within what single precision can tell apart: a millionth of the larger one.
    static bool IsApproximately(float a, float b) {
        // The tiny second bound is needed around zero: for 0 and 0 the relative bound is 0, and 0
        // < 0 would call them different.
        return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * FLT_TRUE_MIN);
    }
    static bool IsApproxSame(Vec2 v1, Vec2 v2) { return Same(v1, v2); }
    static bool IsApproxSame(Vec3 v1, Vec3 v2) { return Same(v1, v2); }
    static bool IsApproxSame(Vec4 v1, Vec4 v2) { return Same(v1, v2); }
    static bool IsApproxSame(Quat q1, Quat q2) { return Same(q1, q2); }  // the same turn written as -q differs
    static bool IsApproxSame(const Colour& c1, const Colour& c2) {
        return IsApproxSameRgb(c1, c2) && IsApproxSame(c1.a, c2.a);
    }
    static bool IsApproxSame(const ColorHsv& c1, const ColorHsv& c2) {
        return IsApproxSameHsv(c1, c2) && IsApproxSame(c1.a, c2.a);
    }
    static bool IsApproxSameRgb(const Colour& c1, const Colour& c2) { return Same(c1.Rgb(), c2.Rgb()); }
    // The hue counts as a plain number, so 0 and 1 differ although both are the same red.
    static bool IsApproxSameHsv(const ColorHsv& c1, const ColorHsv& c2) {
        return Same(Vec3(c1.h, c1.s, c1.v), Vec3(c2.h, c2.s, c2.v));
    }
    static bool IsApproxSame(const Mat4& m1, const Mat4& m2) {
        return Same(m1[0], m2[0]) && Same(m1[1], m2[1]) && Same(m1[2], m2[2]) && Same(m1[3], m2[3]);
    }
    static bool IsApproxSame(const Rect& r1, const Rect& r2) {
        return Same(Vec4(r1.x, r1.y, r1.width, r1.height), Vec4(r2.x, r2.y, r2.width, r2.height));
    }

private:
    static constexpr float Tolerance = 0.00001f;
    template<class T>
    static bool Same(const T& a, const T& b) {
        // A part that is NaN fails the comparison, so a value holding one is not even the same as
        // itself.
        for (int i = 0; i < a.length(); ++i)
            if (!IsApproxSame(a[i], b[i])) return false;
        return true;
    }
};
