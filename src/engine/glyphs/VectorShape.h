// Closed shapes of lines and curves, and their picture in pixels.
#pragma once
#include <string_view>
#include <vector>

#include "engine/glyphs/Atlas.h"

struct VectorShape {
    enum class Kind : std::uint8_t { On, Conic, Cubic };  // a point on the line, or one that bends it
    struct Point {
        Vec2 position;
        Kind kind;
    };
    static constexpr std::size_t MostPoints = 32'767;  // what can be drawn at once
    static constexpr float FarthestPlace = 100'000;    // units

    std::vector<Point> points;
    std::vector<int> ends;  // of each contour: its last point
    bool isEvenOdd = true;

    void MoveTo(Vec2 to);  // begins a contour
    void LineTo(Vec2 to) { points.push_back({to, Kind::On}); }
    void ConicTo(Vec2 control, Vec2 to);
    void CubicTo(Vec2 first, Vec2 second, Vec2 to);
    void ArcTo(Vec2 radii, float rotation, bool isLarge, bool isClockwise, Vec2 to);  // as in SVG
    void Close();
    void AddEllipse(Vec2 centre, Vec2 radii);
    void AddRectangle(const Rect& area, float radius);

    // Open pieces of its lines: a dash, a gap, and so on through the lengths.
    VectorShape Dashed(const std::vector<float>& lengths) const;

    // What a pen of this width leaves along it. Contours that end where they began count as closed.
    VectorShape Stroked(float width, bool hasRoundEnds) const;

    // The commands of an SVG path. Throws std::runtime_error where they are wrong.
    static VectorShape FromPath(std::string_view commands);

    // How much of each pixel it covers, y upwards. The offset leads from the origin to the top left corner.
    Atlas::Bitmap Draw(const Mat3x2& toPixels, Vec2& offset) const;
};
