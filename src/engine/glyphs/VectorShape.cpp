#include "engine/glyphs/VectorShape.h"

#include <ft2build.h>
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <numbers>
#include <numeric>
#include <stdexcept>

#include "engine/glyphs/FreeType.h"

void VectorShape::MoveTo(Vec2 to) {
    Close();
    points.push_back({to, Kind::On});
}

void VectorShape::Close() {
    const int last = int(points.size()) - 1, before = ends.empty() ? -1 : ends.back();
    if (last > before) ends.push_back(last);
}

void VectorShape::ConicTo(Vec2 control, Vec2 to) {
    points.push_back({control, Kind::Conic});
    points.push_back({to, Kind::On});
}

void VectorShape::CubicTo(Vec2 first, Vec2 second, Vec2 to) {
    points.push_back({first, Kind::Cubic});
    points.push_back({second, Kind::Cubic});
    points.push_back({to, Kind::On});
}

void VectorShape::ArcTo(Vec2 radii, float rotation, bool isLarge, bool isClockwise, Vec2 to) {
    const Vec2 from = points.back().position;
    radii = glm::abs(radii);
    if (from == to) return;
    if (radii.x == 0 || radii.y == 0) return LineTo(to);
    // In a space where the ellipse is a unit circle, its centre lies on the line that halves the way.
    const float turn = glm::radians(rotation), c = std::cos(turn), s = std::sin(turn);
    const auto toCircle = [&](Vec2 p) { return Vec2{c * p.x + s * p.y, -s * p.x + c * p.y} / radii; };
    const auto fromCircle = [&](Vec2 p) {
        p *= radii;
        return Vec2{c * p.x - s * p.y, s * p.x + c * p.y};
    };
    Vec2 a = toCircle(from), b = toCircle(to);
    const Vec2 half = (b - a) / 2.0f;
    float distance = glm::dot(half, half);
    if (distance > 1) {  // too small to reach: it grows
        radii *= std::sqrt(distance);
        a = toCircle(from), b = toCircle(to);
        distance = 1;
    }
    const Vec2 way = (b - a) / 2.0f;
    const float aside = std::sqrt(std::max(0.0f, 1 / glm::dot(way, way) - 1)) * (isLarge == isClockwise ? 1 : -1);
    const Vec2 centre = (a + b) / 2.0f + Vec2{way.y, -way.x} * aside;
    const float start = std::atan2(a.y - centre.y, a.x - centre.x);
    float sweep = std::atan2(b.y - centre.y, b.x - centre.x) - start;
    if (isClockwise && sweep < 0) sweep += 2 * std::numbers::pi_v<float>;
    if (!isClockwise && sweep > 0) sweep -= 2 * std::numbers::pi_v<float>;
    const int pieces = std::max(1, int(std::ceil(std::abs(sweep) / (std::numbers::pi_v<float> / 2) - 0.001f)));
    const float step = sweep / float(pieces), reach = 4.0f / 3 * std::tan(step / 4);
    for (int i = 0; i < pieces; ++i) {
        const float begin = start + step * float(i), end = begin + step;
        const Vec2 p{std::cos(begin), std::sin(begin)}, q{std::cos(end), std::sin(end)};
        CubicTo(fromCircle(centre + p + Vec2{-p.y, p.x} * reach), fromCircle(centre + q - Vec2{-q.y, q.x} * reach),
                i + 1 == pieces ? to : fromCircle(centre + q));
    }
}

void VectorShape::AddEllipse(Vec2 centre, Vec2 radii) {
    MoveTo(centre + Vec2{radii.x, 0});
    ArcTo(radii, 0, false, true, centre - Vec2{radii.x, 0});
    ArcTo(radii, 0, false, true, centre + Vec2{radii.x, 0});
    Close();
}

void VectorShape::AddRectangle(const Rect& area, float radius) {
    const float r = std::min({radius, area.width / 2, area.height / 2});
    MoveTo({area.x + r, area.y});
    LineTo({area.Right() - r, area.y});
    if (r > 0) ArcTo(Vec2{r}, 0, false, true, {area.Right(), area.y + r});
    LineTo({area.Right(), area.Top() - r});
    if (r > 0) ArcTo(Vec2{r}, 0, false, true, {area.Right() - r, area.Top()});
    LineTo({area.x + r, area.Top()});
    if (r > 0) ArcTo(Vec2{r}, 0, false, true, {area.x, area.Top() - r});
    LineTo({area.x, area.y + r});
    if (r > 0) ArcTo(Vec2{r}, 0, false, true, {area.x + r, area.y});
    Close();
}

// ---------------------------------------------------------------------------------------------------------------- path

// ------------------------------------------------------------------------------------------------------------- drawing

namespace {

// Newer text libraries count without signs.
using Tag = std::remove_pointer_t<decltype(FT_Outline::tags)>;
using Count = std::remove_pointer_t<decltype(FT_Outline::contours)>;

// In 64ths of a pixel, as the text library wants it.
struct Outline {
    std::vector<FT_Vector> places;
    std::vector<Tag> tags;
    std::vector<Count> contours;
    FT_Outline outline{};

    Outline(const VectorShape& shape, const Mat3x2& toPixels) {
        for (const auto& point : shape.points) {
            const Vec2 place = toPixels * Vec3(point.position, 1);
            places.push_back({FT_Pos(std::lround(place.x * 64)), FT_Pos(std::lround(place.y * 64))});
            tags.push_back(point.kind == VectorShape::Kind::On      ? FT_CURVE_TAG_ON
                           : point.kind == VectorShape::Kind::Conic ? FT_CURVE_TAG_CONIC
                                                                    : FT_CURVE_TAG_CUBIC);
        }
        for (const int end : shape.ends) contours.push_back(Count(end));
        outline.n_contours = short(contours.size());
        outline.n_points = short(places.size());
        outline.points = places.data();
        outline.tags = tags.data();
        outline.contours = contours.data();
        outline.flags = shape.isEvenOdd ? FT_OUTLINE_EVEN_ODD_FILL : 0;
    }
};

}  // namespace

static Vec2 OnCurve(std::vector<Vec2> controls, float share) {
    for (std::size_t count = controls.size() - 1; count > 0; --count)
        for (std::size_t i = 0; i < count; ++i) controls[i] = glm::mix(controls[i], controls[i + 1], share);
    return controls[0];
}

VectorShape VectorShape::Dashed(const std::vector<float>& lengths) const {
    if (std::accumulate(lengths.begin(), lengths.end(), 0.0f) <= 0) return *this;
    VectorShape dashes;
    Vec2 at{0};
    std::size_t part = 0;
    float left = 0;
    const auto begin = [&](std::size_t next) {
        part = next;
        left = lengths[part % lengths.size()];
        if (part % 2 == 0) dashes.MoveTo(at);
    };
    const auto draw = [&](Vec2 to) {
        for (float way = glm::distance(at, to); way > 0;) {
            const float step = std::min(way, left);
            at += (to - at) * (step / way);
            if (part % 2 == 0) dashes.LineTo(at);
            way -= step, left -= step;
            if (left <= 0) begin(part + 1);
            if (dashes.points.size() > MostPoints) throw std::runtime_error("a line has too many dashes");
        }
    };
    int first = 0;
    for (const int end : ends) {
        at = points[std::size_t(first)].position;
        begin(0);
        std::vector<Vec2> controls{at};
        for (int i = first + 1; i <= end; ++i) {
            const auto& point = points[std::size_t(i)];
            controls.push_back(point.position);
            if (point.kind != Kind::On) continue;
            const int steps = controls.size() == 2 ? 1 : 32;
            for (int step = 1; step <= steps; ++step) draw(OnCurve(controls, float(step) / float(steps)));
            controls = {point.position};
        }
        first = end + 1;
    }
    dashes.Close();
    return dashes;
}

// What the pen has drawn, in units.
static void AddDrawn(FT_Stroker stroker, float precision, VectorShape& result) {
    FT_UInt pointCount = 0, contourCount = 0;
    FT_Stroker_GetCounts(stroker, &pointCount, &contourCount);
    FT_Outline drawn{};
    if (FT_Outline_New(FreeTypeLibrary(), pointCount, int(contourCount), &drawn) != 0) return;
    drawn.n_points = 0, drawn.n_contours = 0;
    FT_Stroker_Export(stroker, &drawn);
    const int before = int(result.points.size());
    for (int i = 0; i < drawn.n_points; ++i) {
        const char tag = char(drawn.tags[i] & 3);
        result.points.push_back({Vec2(drawn.points[i].x, drawn.points[i].y) / (precision * 64),
                                 tag == FT_CURVE_TAG_ON      ? VectorShape::Kind::On
                                 : tag == FT_CURVE_TAG_CONIC ? VectorShape::Kind::Conic
                                                             : VectorShape::Kind::Cubic});
    }
    for (int i = 0; i < drawn.n_contours; ++i) result.ends.push_back(before + drawn.contours[i]);
    FT_Outline_Done(FreeTypeLibrary(), &drawn);
}

VectorShape VectorShape::Stroked(float width, bool hasRoundEnds) const {
    constexpr float precision = 64;  // beyond the 64ths, since pictures have few units
    Outline source(*this, {precision, 0, 0, precision, 0, 0});
    VectorShape result;
    result.isEvenOdd = false;
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(FreeTypeLibrary(), &stroker) != 0) return result;
    FT_Stroker_Set(stroker, FT_Fixed(std::min(width, FarthestPlace) * precision * 32),
                   hasRoundEnds ? FT_STROKER_LINECAP_ROUND : FT_STROKER_LINECAP_BUTT, FT_STROKER_LINEJOIN_ROUND, 0);
    int first = 0;
    for (const int end : ends) {
        FT_Outline one = source.outline;
        Count last = Count(end - first);
        one.n_contours = 1;
        one.n_points = short(last + 1);
        one.points += first;
        one.tags += first;
        one.contours = &last;
        const bool isOpen = points[std::size_t(first)].position != points[std::size_t(end)].position;
        FT_Stroker_ParseOutline(stroker, &one, isOpen);  // forgets the contour before
        AddDrawn(stroker, precision, result);
        first = end + 1;
    }
    FT_Stroker_Done(stroker);
    return result;
}

Atlas::Bitmap VectorShape::Draw(const Mat3x2& toPixels, Vec2& offset) const {
    Outline outline(*this, toPixels);
    return DrawOutline(outline.outline, offset);
}
