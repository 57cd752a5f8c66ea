// Colours with single parts replaced.
#pragma once
#include <string>

#include "engine/math/Math.h"
#include "foundation/MathUtility.h"

// Helpers that return a new colour and leave their arguments alone.
class ColorUtility {
public:
    static Colour WithAlpha(const Colour& color, float alpha) { return color.WithAlpha(alpha); }
    // The alpha comes from the first colour, all else from the second.
    static Colour WithRgb(const Colour& color, const Colour& otherColor) { return otherColor.WithAlpha(color.a); }
    static Colour WithRgb(const Colour& color, float r, float g, float b) { return {r, g, b, color.a}; }
    static std::string ToHexRgb(const Colour& color);  // "4FC3F7", as marks in texts name it
    // The share is clamped, so a long frame ends at the target and does not run past it.
    static Colour LerpOverTime(const Colour& from, const Colour& to, float rate, float dt) {
        return Mix(from, to, MathUtility::Clamp01(MathUtility::GetLerpOverTime(rate, dt)));
    }
};
