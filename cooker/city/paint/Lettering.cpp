#include "cooker/city/paint/Lettering.h"

#include <algorithm>
#include <map>

namespace cook {
namespace {

// Lines through grid points (column and row, from the bottom left); a comma lifts the pen.
const char* GlyphOf(char letter) {
    static const std::map<char, const char*> glyphs = {
        {'A', "00 04 16 36 44 40,03 43"},
        {'B', "00 06 36 45 44 33 03,33 42 41 30 00"},
        {'C', "45 36 16 05 01 10 30 41"},
        {'D', "00 06 36 45 41 30 00"},
        {'E', "46 06 00 40,03 33"},
        {'F', "46 06 00,03 33"},
        {'G', "45 36 16 05 01 10 30 41 43 23"},
        {'H', "00 06,40 46,03 43"},
        {'I', "20 26"},
        {'J', "46 41 30 10 01"},
        {'K', "00 06,46 03 40"},
        {'L', "06 00 40"},
        {'M', "00 06 23 46 40"},
        {'N', "00 06 40 46"},
        {'O', "10 01 05 16 36 45 41 30 10"},
        {'P', "00 06 36 45 44 33 03"},
        {'Q', "10 01 05 16 36 45 41 30 10,22 40"},
        {'R', "00 06 36 45 44 33 03,23 40"},
        {'S', "45 36 16 05 04 13 33 42 41 30 10 01"},
        {'T', "06 46,20 26"},
        {'U', "06 01 10 30 41 46"},
        {'V', "06 20 46"},
        {'W', "06 10 24 30 46"},
        {'X', "00 46,06 40"},
        {'Y', "06 23 46,23 20"},
        {'Z', "06 46 00 40"},
        {'0', "10 01 05 16 36 45 41 30 10"},
        {'1', "15 26 20"},
        {'2', "05 16 36 45 44 00 40"},
        {'3', "05 16 36 45 44 33 42 41 30 10 01,33 13"},
        {'4', "30 36 02 42"},
        {'5', "46 06 04 34 43 41 30 10 01"},
        {'6', "45 36 16 05 01 10 30 41 42 33 03"},
        {'7', "06 46 10"},
        {'8', "13 04 05 16 36 45 44 33 13 02 01 10 30 41 42 33"},
        {'9', "01 10 30 41 45 36 16 05 04 13 43"},
        {'-', "13 33"},
        {'.', "20 21"},
        {'+', "13 33,22 24"},
        {'/', "00 46"},
        {'\'', "26 24"},
        {'&', "40 05 16 25 02 11 30 42"},
        {'*', "23 26,23 45,23 41,23 20,23 01,23 05"},
    };
    const auto found = glyphs.find(letter);
    return found == glyphs.end() ? "" : found->second;
}

float Advance(char letter) { return letter == ' ' || letter == '\'' ? 3.0f : letter == 'I' ? 5.4f : 5.8f; }

void AddGlyph(std::vector<Stroke>& strokes, char letter, Vec2 at, float scale, float slant) {
    bool isDown = false;
    Vec2 last{0};
    for (const char* c = GlyphOf(letter); *c;) {
        if (*c == ',') isDown = false;
        if (*c == ',' || *c == ' ') {
            ++c;
            continue;
        }
        const Vec2 point = at + Vec2(float(c[0] - '0') + slant * float(c[1] - '0'), float(c[1] - '0')) * scale;
        if (isDown) strokes.push_back({last, point});
        last = point, isDown = true, c += 2;
    }
}

float DistanceTo(const Stroke& stroke, Vec2 point) {
    const Vec2 way = stroke.to - stroke.from, from = point - stroke.from;
    return glm::length(from - way * std::clamp(glm::dot(from, way) / std::max(glm::dot(way, way), 1e-6f), 0.0f, 1.0f));
}

}  // namespace

void RefuseUnknownLetters(std::string_view text) {
    for (const char letter : text)
        if (letter != ' ' && !*GlyphOf(letter))
            throw std::runtime_error("signs, which have capitals only, cannot show \"" + std::string(text) + '"');
}

float TextWidth(std::string_view text, float height) {
    float width = -1.8f;
    for (char letter : text) width += Advance(letter);
    return width * height / 6;
}

std::vector<Stroke> LayText(std::string_view text, Vec2 at, float height, float slant) {
    std::vector<Stroke> strokes;
    for (char letter : text) {
        AddGlyph(strokes, letter, at, height / 6, slant);
        at.x += Advance(letter) * height / 6;
    }
    return strokes;
}

std::vector<Stroke> StackText(std::string_view text, Vec2 topMiddle, float height) {
    std::vector<Stroke> strokes;
    Vec2 at = topMiddle - Vec2(height / 3, height);
    for (char letter : text) {
        AddGlyph(strokes, letter, at, height / 6, 0);
        at.y -= height * 1.3f;
    }
    return strokes;
}

std::vector<Stroke> Frame(Canvas::Area area, float inset) {
    const Vec2 a = Vec2(area.left, area.bottom) + inset, c = Vec2(area.right, area.top) - inset;
    const Vec2 b{c.x, a.y}, d{a.x, c.y};
    return {{a, b}, {b, c}, {c, d}, {d, a}};
}

void Draw(Canvas& canvas, const std::vector<Stroke>& strokes, const Pen& pen) {
    if (strokes.empty()) return;
    Vec2 low{1e9f}, high{-1e9f};
    for (const auto& [from, to] : strokes)
        low = glm::min(low, glm::min(from, to)), high = glm::max(high, glm::max(from, to));
    const int reach = int(pen.glow + pen.width) + 2;
    const auto area =
        canvas.Clip({std::max(int(low.x) - reach, pen.within.left), std::max(int(low.y) - reach, pen.within.bottom),
                     std::min(int(high.x) + reach, pen.within.right), std::min(int(high.y) + reach, pen.within.top)});
    for (int y = area.bottom; y < area.top; ++y)
        for (int x = area.left; x < area.right; ++x) {
            float distance = 1e9f;
            for (const auto& stroke : strokes)
                distance = std::min(distance, DistanceTo(stroke, {float(x) + 0.5f, float(y) + 0.5f}));
            if (pen.glow > 0) {
                const float near = std::max(0.0f, 1 - distance / pen.glow);
                canvas.Blend(x, y, pen.colour, near * near * 0.75f, pen.shine);
            }
            // A tube is nearly white in its middle.
            const float white = pen.glow > 0 ? std::clamp(1.1f - distance / pen.width, 0.0f, 1.0f) * 0.75f : 0;
            canvas.Blend(x, y, glm::mix(pen.colour, Vec3{1}, white),
                         std::clamp(pen.width - distance + 0.5f, 0.0f, 1.0f), pen.shine);
        }
}

void WriteWithin(Canvas& canvas, std::string_view text, Canvas::Area area, float height, Pen pen, float slant) {
    const float room = float(area.right - area.left) * 0.84f;
    const float fit = std::min(1.0f, room / TextWidth(text, height));
    height *= fit, pen.width *= std::sqrt(fit);
    const Vec2 middle = Vec2(area.left + area.right, area.bottom + area.top) * 0.5f;
    pen.within = area;
    Draw(canvas, LayText(text, middle - Vec2(TextWidth(text, height) / 2, height / 2), height, slant), pen);
}

}  // namespace cook
