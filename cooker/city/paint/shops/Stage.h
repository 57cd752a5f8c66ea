// What stands behind a shop's window, painted in metres and in the colours that a screen shows. Three points to a pixel
// each way keep outlines smooth.
#pragma once
#include <algorithm>
#include <span>
#include <string_view>

#include "cooker/city/paint/Canvas.h"

namespace cook {

class Stage {
public:
    static constexpr int Across = 236, Upwards = 152;  // pixels
    static constexpr float Width = 5.9f, Height = 2.8f;

    // What is painted fades into `colour` by `share`: farther back.
    struct Haze {
        Vec3 colour{0};
        float share = 0;
    };
    Haze haze;

    Stage() : _points(Across * Fine, Upwards * Fine) {}

    // Asks for the colour of every point between two corners, and for how much of it covers what was there.
    template<class Painter>
    void Paint(Vec2 low, Vec2 high, const Painter& paint) {
        const Vec2 scale(float(_points.width) / Width, float(_points.height) / Height);
        const Canvas::Area area{int(std::floor(low.x * scale.x)), int(std::floor(low.y * scale.y)),
                                int(high.x * scale.x) + 1, int(high.y * scale.y) + 1};
        _points.Paint(area, [&](int x, int y, Vec4 was) {
            const Vec4 now = paint((Vec2(x, y) + 0.5f) / scale);
            if (now.a <= 0) return was;
            return glm::mix(was, Vec4(glm::mix(Vec3(now), haze.colour, haze.share), 1), std::min(now.a, 1.0f));
        });
    }

    void Box(Vec2 low, Vec2 high, Vec3 colour);
    // Darker towards its foot by `round`.
    void Disc(Vec2 middle, Vec2 radii, Vec3 colour, float round = 0.45f);
    void Ring(Vec2 middle, float radius, float half, Vec3 colour);
    // Round at its ends, which may be of different width.
    void Line(Vec2 from, Vec2 to, float half, Vec3 colour) { Limb(from, to, half, half, colour); }
    void Limb(Vec2 from, Vec2 to, float halfFrom, float halfTo, Vec3 colour);
    void Shape(std::span<const Vec2> corners, Vec3 colour);
    // A cord through points. It lies over whatever it crosses, itself too.
    void Cord(std::span<const Vec2> points, float half, Vec3 colour);
    void Glow(Vec2 middle, float radius, Vec3 light, float share = 0.6f);
    void Shade(Vec2 middle, Vec2 radii, float share = 0.5f);
    // Turned on a lathe: digits say how wide it is from foot to top, 9 being `half`.
    void Turned(Vec2 foot, float height, float half, std::string_view widths, Vec3 colour, float gloss = 0);

    Vec3 At(int x, int y) const;  // of a pixel

private:
    static constexpr int Fine = 3;

    Canvas _points;
};

// Colours that many things have.
namespace shades {

inline const Vec3 Dark = AsSeen(0x1E1626), Steel = AsSeen(0xB8BCC8), White = AsSeen(0xFFF6E8), Cream = AsSeen(0xF6E4C4),
                  Wood = AsSeen(0x8A4E2C), PaleWood = AsSeen(0xD8A468), Brass = AsSeen(0xE8B04A),
                  Red = AsSeen(0xD8402E), Green = AsSeen(0x3E8A50), Blue = AsSeen(0x3A62A8), Lamp = AsSeen(0xFFD48C);

}  // namespace shades

// Another colour for each number.
Vec3 HueOf(int number);

}  // namespace cook
