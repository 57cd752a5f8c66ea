// What parked cars wear. Their paint is a neutral grey that takes the colour of each; what shines a little keeps its
// own.
#include "cooker/city/paint/CityTextures.h"

namespace cook {
namespace {

const Vec4 Rubber(Vec3(0.012f, 0.011f, 0.016f), 0.1f);

Vec4 Paint(float shade) { return {Vec3(shade), 0}; }

// The evening in a window: dark below, the sky above, and a streak of it across. `seats` stand in front of the dark.
Vec4 Glass(Vec2 at, bool isSeat) {
    Vec3 colour = glm::mix(Linear(0x11142A), Linear(0x7A5088), at.y * at.y * 0.8f);
    if (isSeat) colour *= 0.35f;
    const float streak = at.x + at.y * 0.25f - 0.62f;
    colour += Linear(0xE0A0B8) * (0.1f * Smoothly(0.09f, 0.05f, std::abs(streak)) * at.y);
    return {colour * 0.6f, 0.45f};
}

Vec4 PaintBody(Vec2 at) {  // 4.2 m along, from the sill to the windows
    const Vec2 metres(at.x * 4.2f, 0.2f + at.y * 0.72f);
    for (const float wheel : {0.78f, 3.36f})
        if (glm::distance(metres, {wheel, 0.31f}) < 0.38f) return Rubber;
    if (at.y < 0.09f) return Rubber;
    for (const float gap : {1.28f, 2.12f, 2.96f})
        if (std::abs(metres.x - gap) < 0.009f && at.y > 0.14f) return Paint(0.07f);
    if (std::abs(at.y - 0.74f) < 0.025f)
        for (const float handle : {1.42f, 2.26f})
            if (std::abs(metres.x - handle) < 0.08f) return {Vec3(0.55f), 0.1f};
    if (metres.x < 0.2f && at.y > 0.6f && at.y < 0.86f) return {Linear(0xD01818), 0.45f};
    if (metres.x > 4.02f && at.y > 0.56f && at.y < 0.86f) return {Linear(0xE8E0D0) * 0.6f, 0.4f};
    // Darker towards the road; above the crease it holds the lights of the street.
    float shade = glm::mix(0.2f, 0.44f, Smoothly(0.05f, 0.5f, at.y));
    if (at.y > 0.52f) shade = glm::mix(0.62f, 0.5f, Smoothly(0.52f, 0.75f, at.y));
    const float lights = Smoothly(0.72f, 0.84f, at.y) * (1 - Smoothly(0.88f, 0.97f, at.y)) *
                         Smoothly(0.4f, 0.65f, Noise(at.x * 9, 2.5f, 9, 3));
    return {glm::mix(Vec3(shade), Linear(0xFFC8B0), lights * 0.6f), lights * 0.22f};
}

Vec4 PaintWindows(Vec2 at) {
    const bool isFrame =
        at.y < 0.09f || at.y > 0.9f || at.x < 0.035f || at.x > 0.965f || std::abs(at.x - 0.5f) < 0.014f;
    return isFrame ? Rubber : Glass(at, false);
}

Vec4 PaintFront(Vec2 at) {
    const float aside = std::abs(at.x * 2 - 1);
    if (at.y < 0.07f || (aside < 0.62f && at.y > 0.1f && at.y < 0.26f)) return Rubber;
    if (aside < 0.2f && at.y > 0.31f && at.y < 0.46f) return {Linear(0xE8E4D8) * 0.45f, 0.25f};
    if (aside < 0.54f && at.y > 0.56f && at.y < 0.84f) {
        const float slat = (at.y - 0.56f) / 0.07f;
        return slat - std::floor(slat) < 0.3f ? Vec4(Vec3(0.3f), 0.1f) : Rubber;
    }
    if (aside > 0.6f && aside < 0.97f && at.y > 0.54f && at.y < 0.87f) {
        const float from = glm::length(Vec2((aside - 0.785f) / 0.15f, (at.y - 0.705f) / 0.13f));
        return from > 1.12f ? Rubber : Vec4(Linear(0xF4ECDC) * glm::mix(0.9f, 0.4f, from), 0.5f);
    }
    return Paint(at.y < 0.5f ? 0.36f : 0.52f);
}

Vec4 PaintRear(Vec2 at) {
    const float aside = std::abs(at.x * 2 - 1);
    if (at.y < 0.14f) return Rubber;
    if (std::abs(at.y - 0.4f) < 0.012f) return Paint(0.07f);
    if (aside < 0.22f && at.y > 0.5f && at.y < 0.67f) return {Linear(0xE8E4D8) * 0.45f, 0.25f};
    if (aside > 0.6f && aside < 0.97f && at.y > 0.56f && at.y < 0.84f) {
        const bool isEdge = aside < 0.63f || aside > 0.94f || at.y < 0.59f || at.y > 0.81f;
        return isEdge ? Rubber : Vec4(Linear(0xE01C1C) * (std::abs(at.y - 0.7f) < 0.03f ? 1.6f : 0.8f), 0.5f);
    }
    return Paint(at.y < 0.4f ? 0.34f : 0.5f);
}

Vec4 PaintWheel(Vec2 at) {
    const Vec2 from = at * 2.0f - 1.0f;
    const float radius = glm::length(from);
    if (radius > 0.97f) return Rubber;
    const Vec4 metal(Vec3(0.3f, 0.3f, 0.34f) * (0.8f + 0.4f * at.y), 0.12f);
    if (radius > 0.86f || radius < 0.2f) return metal;
    const float spoke = std::atan2(from.y, from.x) * 5 / 6.2831853f + 5.25f;
    return std::abs(spoke - std::floor(spoke) - 0.5f) < glm::mix(0.3f, 0.17f, radius) ? metal : Rubber;
}

Vec4 PaintScreen(Vec2 at) {
    const float aside = std::abs(at.x * 2 - 1);
    if (aside > 0.94f || at.y < 0.07f || at.y > 0.93f) return Rubber;
    return Glass(at, at.y < 0.55f && std::abs(aside - 0.45f) < 0.15f);
}

}  // namespace

Vec4 PaintCarSide(Vec2 at) { return at.y < 0.5f ? PaintBody({at.x, at.y * 2}) : PaintWindows({at.x, at.y * 2 - 1}); }

Vec4 PaintCarEnds(Vec2 at) {
    const Vec2 part = at * 2.0f - glm::floor(at * 2.0f);
    if (at.y < 0.5f) return at.x < 0.5f ? PaintFront(part) : PaintRear(part);
    return at.x < 0.5f ? PaintWheel(part) : PaintScreen(part);
}

}  // namespace cook
