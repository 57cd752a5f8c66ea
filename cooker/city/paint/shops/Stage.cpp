/*
 * Draws simple shapes as functions of a place in metres, with heights growing upwards from the
 * floor. A shape hands Paint two corners and a painter that returns a colour and, as alpha, how
 * much of it covers. Paint adds the haze and mixes the result over what is there, so the order of
 * calls decides what hides what. The points are finer than the pixels, and At averages them when
 * the picture is read back.
 */
#include "cooker/city/paint/shops/Stage.h"

#include <cmath>

namespace cook {

void Stage::Box(Vec2 low, Vec2 high, Vec3 colour) {
    // Paint widens the area to whole points, so this test trims it again. Upper edges are left
    // out: of two boxes that share an edge, only one claims a point on it.
    Paint(low, high,
          [&](Vec2 at) { return Vec4(colour, at.x >= low.x && at.x < high.x && at.y >= low.y && at.y < high.y); });
}

void Stage::Disc(Vec2 middle, Vec2 radii, Vec3 colour, float round) {
    Paint(middle - radii, middle + radii, [&](Vec2 at) {
        const Vec2 off = (at - middle) / radii;
        // Light falls from the upper left. With a round of 0.45 the top keeps its full colour and
        // the foot 0.55 of it; a round of 0 paints the disc flat.
        const float light = 1 - round * std::clamp(0.5f - off.y * 0.5f + off.x * 0.2f, 0.0f, 1.0f);
        return Vec4(colour * light, glm::dot(off, off) < 1);
    });
}

void Stage::Ring(Vec2 middle, float radius, float half, Vec3 colour) {
    Paint(middle - radius - half, middle + radius + half, [&](Vec2 at) {
        const float off = (glm::length(at - middle) - radius) / half;
        return Vec4(colour * (1 - 0.5f * off * off), std::abs(off) < 1);
    });
}

void Stage::Limb(Vec2 from, Vec2 to, float halfFrom, float halfTo, Vec3 colour) {
    const Vec2 way = to - from;
    // Here length is the squared length of the way. Its lower limit keeps the division below valid
    // when both ends are the same place, which then gives a disc.
    const float most = std::max(halfFrom, halfTo), length = std::max(glm::dot(way, way), 1e-6f);
    Paint(glm::min(from, to) - most, glm::max(from, to) + most, [&](Vec2 at) {
        const float share = std::clamp(glm::dot(at - from, way) / length, 0.0f, 1.0f);
        return Vec4(colour, glm::length(at - from - way * share) < glm::mix(halfFrom, halfTo, share));
    });
}

void Stage::Shape(std::span<const Vec2> corners, Vec3 colour) {
    Vec2 low = corners.front(), high = low;
    for (const Vec2& corner : corners) low = glm::min(low, corner), high = glm::max(high, corner);
    Paint(low, high, [&](Vec2 at) {
        bool isInside = false;
        for (std::size_t i = 0, before = corners.size() - 1; i < corners.size(); before = i++) {
            const Vec2 a = corners[i], b = corners[before];
            // Counts the edges that the point has to its right; an odd count means inside. A level
            // edge fails the first test, so the division never meets a zero.
            if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y))
                isInside = !isInside;
        }
        return Vec4(colour, isInside);
    });
}

void Stage::Cord(std::span<const Vec2> points, float half, Vec3 colour) {
    constexpr int Steps = 8;  // between two points
    const auto at = [&](int step) {
        // A Catmull-Rom curve, in which an end stands in for the neighbour it lacks. With four
        // points, step 20 is halfway along the last stretch (index 2, t 0.5), and step 24 is held
        // at index 2 with t 1, which is the last point itself.
        const int count = int(points.size()), index = std::clamp(step / Steps, 0, count - 2);
        const float t = std::clamp(float(step) / Steps - float(index), 0.0f, 1.0f);
        const auto point = [&](int i) { return points[std::size_t(std::clamp(i, 0, count - 1))]; };
        const Vec2 a = point(index - 1), b = point(index), c = point(index + 1), d = point(index + 2);
        return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t * t +
                       (3.0f * b - a - 3.0f * c + d) * t * t * t);
    };
    // A single point makes no stretch, so nothing is painted and the curve is never asked for.
    const int last = (int(points.size()) - 1) * Steps;
    for (int from = 0; from < last; from += Steps) {
        // The dark, wider outline goes first in each stretch, not once for the whole cord. That
        // way a later stretch shows its edge where it crosses an earlier one.
        for (int step = from; step < from + Steps; ++step) Line(at(step), at(step + 1), half * 1.4f, colour * 0.3f);
        // The joint with the stretch before stays covered.
        for (int step = std::max(from - Steps / 2, 0); step < from + Steps; ++step)
            Line(at(step), at(step + 1), half, colour * (step % 2 ? 1.0f : 0.8f));
    }
}

void Stage::Glow(Vec2 middle, float radius, Vec3 light, float share) {
    Paint(middle - radius, middle + radius, [&](Vec2 at) {
        const float near = std::max(0.0f, 1 - glm::length(at - middle) / radius);
        return Vec4(light, near * near * share);
    });
}

void Stage::Shade(Vec2 middle, Vec2 radii, float share) {
    Paint(middle - radii, middle + radii, [&](Vec2 at) {
        return Vec4(shades::Dark * 0.6f, share * Smoothly(1, 0.3f, glm::length((at - middle) / radii)));
    });
}

void Stage::Turned(Vec2 foot, float height, float half, std::string_view widths, Vec3 colour, float gloss) {
    const auto widthAt = [&](float up) {
        // Held just below the last index so that below + 1 stays within the string, which
        // therefore needs at least two digits.
        up = std::clamp(up, 0.0f, float(widths.size()) - 1.0001f);
        const auto below = std::size_t(up);
        return glm::mix(float(widths[below] - '0'), float(widths[below + 1] - '0'), up - float(below));
    };
    Paint(foot - Vec2(half, 0), foot + Vec2(half, height), [&](Vec2 at) {
        const float up = (at.y - foot.y) / height * float(widths.size() - 1);
        // Two samples of 9 add up to 18, which gives the full half. At the foot of "95333" the
        // samples are 9 and 7, so it is 16/18 of half wide.
        const float wide = half / 18 * (widthAt(up - 0.5f) + widthAt(up + 0.5f));  // without corners
        const float across = (at.x - foot.x) / std::max(wide, 1e-4f);
        if (std::abs(across) >= 1 || at.y < foot.y || at.y > foot.y + height) return Vec4(0);
        // Brightest a little left of the middle. The limit of 1 keeps the root real near the right
        // edge, where the square reaches 1.15.
        const float light = 0.5f + 0.55f * std::sqrt(1 - std::min(1.0f, (across + 0.2f) * (across + 0.2f) * 0.8f));
        return Vec4(colour * light + gloss * Smoothly(0.24f, 0.08f, std::abs(across + 0.45f)), 1);
    });
}

Vec3 Stage::At(int x, int y) const {
    Vec3 sum{0};
    for (int j = 0; j < Fine; ++j)
        for (int i = 0; i < Fine; ++i) sum += Vec3(_points.At(x * Fine + i, y * Fine + j));
    return sum / float(Fine * Fine);
}

Vec3 HueOf(int number) {
    // Eight hues serve all numbers, so two numbers may share one. The 8 below has to match the
    // length of this table.
    static const std::uint32_t hues[] = {0xE0503A, 0xF0B040, 0x3E9E94, 0x4A72C0,
                                         0xF0DDBE, 0xA8487E, 0x7CA050, 0xE88A40};
    return AsSeen(hues[HashOf(number, 7) % 8]);
}

}  // namespace cook
