/*
 * Flattens part of the skin into a grid and back. The constructor casts to 129 by 321 places, adds
 * up costs and lengths between neighbours and keeps them in tables. ToGrid turns a point into
 * angles and reads those tables; AnglesAt searches them backwards, and ToSkin and ToMetres build
 * on it. That search needs tables that do not fall along or across. A chart holds only a pointer
 * to its skin, which has to outlive it.
 */
#include "cooker/cars/Chart.h"

#include <algorithm>
#include <numbers>

namespace cook {

namespace {
constexpr float Pi = std::numbers::pi_v<float>;
}

Chart Chart::AroundAxis(const Skin& skin, float height, float fromZ, float toZ) {
    // From 49 degrees below level on one side, over the top, to as far below on the other; the
    // underside is left out.
    return Chart(skin, true, {0, height, 0}, 1, {fromZ, -0.85f}, {toZ, Pi + 0.85f});
}

Chart Chart::AroundPoint(const Skin& skin, Vec3 centre, float facing) {
    return Chart(skin, false, centre, facing, {-2.0f, -0.75f}, {2.0f, 1.1f});
}

Chart::Chart(const Skin& skin, bool isAxis, Vec3 centre, float facing, Vec2 from, Vec2 to)
    : _skin(&skin), _isAxis(isAxis), _centre(centre), _facing(facing), _from(from), _to(to) {
    std::vector<Vec3> points((Along + 1) * (Across + 1)), normals(points.size());
    const auto at = [](int i, int j) { return std::size_t(i * (Across + 1) + j); };
    for (int i = 0; i <= Along; ++i) {
        for (int j = 0; j <= Across; ++j) {
            const Vec2 share{float(i) / Along, float(j) / Across};
            points[at(i, j)] = Cast(from + (to - from) * share);
            normals[at(i, j)] = skin.Normal(points[at(i, j)]);
        }
    }
    // A step costs its length and, much more, how far the skin turns on it.
    const auto costOf = [&](std::size_t a, std::size_t b) {
        // A step of 1 cm on flat skin costs 0.0035; if the normal also changes by 0.1, it costs
        // 0.0335. The cap holds the turn at a sharp crease to 0.15.
        return 0.35f * glm::length(points[a] - points[b]) +
               0.30f * std::min(glm::length(normals[a] - normals[b]), 0.5f);
    };
    _lengthAlong.assign(points.size(), 0), _lengthAcross = _row = _lengthAlong;
    _column.assign(Along + 1, 0);
    for (int i = 0; i <= Along; ++i) {
        for (int j = 1; j <= Across; ++j) {
            _row[at(i, j)] = _row[at(i, j - 1)] + costOf(at(i, j), at(i, j - 1));
            _lengthAcross[at(i, j)] =
                _lengthAcross[at(i, j - 1)] + glm::length(points[at(i, j)] - points[at(i, j - 1)]);
        }
        if (i == 0) continue;
        float cost = 0;
        for (int j = 0; j <= Across; ++j) {
            cost += costOf(at(i, j), at(i - 1, j));
            _lengthAlong[at(i, j)] =
                _lengthAlong[at(i - 1, j)] +
                (isAxis ? (to.x - from.x) / Along : glm::length(points[at(i, j)] - points[at(i - 1, j)]));
        }
        // The mean over all places across, as one column line has to serve them all.
        _column[i] = _column[i - 1] + cost / (Across + 1);
    }
    // The last value is divided by itself only at the end, so those before it still see the full
    // sum.
    for (auto& column : _column) column *= 1 / _column.back();
    for (int i = 0; i <= Along; ++i) {
        const float total = _row[at(i, Across)];
        for (int j = 0; j <= Across; ++j) _row[at(i, j)] *= 1 / total;
        const float middle = _lengthAcross[at(i, Across / 2)];
        for (int j = 0; j <= Across; ++j) _lengthAcross[at(i, j)] -= middle;
    }
    // Rows run on smoothly from one station to the next.
    for (int pass = 0; pass < 6; ++pass) {
        // Each pass mixes a station with its neighbours 1 : 2 : 1, from a copy so that fresh
        // values do not feed the next. Rows still start at 0, end at 1 and do not fall between,
        // which AnglesAt needs.
        const auto rough = _row;
        for (int i = 0; i <= Along; ++i)
            for (int j = 0; j <= Across; ++j)
                _row[at(i, j)] =
                    (rough[at(std::max(i - 1, 0), j)] + 2 * rough[at(i, j)] + rough[at(std::min(i + 1, Along), j)]) / 4;
    }
    if (!isAxis) {
        // Measured from the middle, so that both halves of a bumper are laid out alike; heights as in the middle.
        for (int j = 0; j <= Across; ++j) {
            const float middle = _lengthAlong[at(Along / 2, j)];
            for (int i = 0; i <= Along; ++i) _lengthAlong[at(i, j)] -= middle;
        }
        for (int i = 0; i <= Along; ++i)
            for (int j = 0; j <= Across; ++j)
                if (i != Along / 2) _lengthAcross[at(i, j)] = _lengthAcross[at(Along / 2, j)];
    }
}

// Fresh tables end at 1, so the sizes become numbers of grid steps. On a chart that already has a
// size they multiply it.
Chart Chart::With(Size size) const {
    Chart chart = *this;
    for (auto& column : chart._column) column *= size.columns;
    for (auto& row : chart._row) row *= size.rows;
    return chart;
}

Vec3 Chart::Cast(Vec2 angles) const {
    if (_isAxis) return _skin->Along({0, _centre.y, angles.x}, {std::cos(angles.y), std::sin(angles.y), 0});
    const float level = std::cos(angles.y);
    return _skin->Along(_centre,
                        {std::sin(angles.x) * level, std::sin(angles.y), _facing * std::cos(angles.x) * level});
}

Vec2 Chart::AnglesOf(Vec3 point) const {
    const Vec3 d = point - _centre;
    if (_isAxis) {
        float angle = std::atan2(d.y, d.x);
        // The jump of atan2 from Pi to -Pi lies within the chart's range; this moves it to
        // straight down. An angle of -2.5 becomes 3.78.
        if (angle < -Pi / 2) angle += 2 * Pi;
        return {point.z, angle};
    }
    return {std::atan2(d.x, d.z * _facing), std::atan2(d.y, std::hypot(d.x, d.z))};
}

template<class Table>
float Chart::Read(const Table& table, Vec2 cell) const {
    // Only the cell is clamped, not the share within it, so places outside go on in a straight
    // line from the edge.
    const int i = std::clamp(int(cell.x), 0, Along - 1), j = std::clamp(int(cell.y), 0, Across - 1);
    const float a = cell.x - float(i), b = cell.y - float(j);
    const auto* row = &table[std::size_t(i * (Across + 1) + j)];
    return (row[0] * (1 - b) + row[1] * b) * (1 - a) + (row[Across + 1] * (1 - b) + row[Across + 2] * b) * a;
}

Vec2 Chart::ToGrid(Vec3 point) const {
    const Vec2 cell = (AnglesOf(point) - _from) / (_to - _from) * Vec2{Along, Across};
    const int i = std::clamp(int(cell.x), 0, Along - 1);
    return {_column[i] + (_column[i + 1] - _column[i]) * (cell.x - float(i)), Read(_row, cell)};
}

Vec2 Chart::AnglesAt(Vec2 grid) const {
    const auto next = std::ranges::upper_bound(_column, grid.x);
    const int i = std::clamp(int(next - _column.begin()) - 1, 0, Along - 1);
    Vec2 cell{float(i) + (grid.x - _column[i]) / std::max(_column[i + 1] - _column[i], 1e-6f), 0};
    // Rows differ from station to station, so cell.x has to be known first. Then 24 halvings of
    // 320 leave 0.00002 of a cell; a row beyond the range ends at the edge, while columns run on.
    float low = 0, high = Across;
    for (int step = 0; step < 24; ++step) {
        cell.y = (low + high) / 2;
        (Read(_row, cell) < grid.y ? low : high) = cell.y;
    }
    return _from + (_to - _from) * cell / Vec2{Along, Across};
}

Vec3 Chart::ToSkin(Vec2 grid) const { return Cast(AnglesAt(grid)); }

Vec2 Chart::ToMetres(Vec2 grid) const {
    const Vec2 cell = (AnglesAt(grid) - _from) / (_to - _from) * Vec2{Along, Across};
    return {Read(_lengthAlong, cell), Read(_lengthAcross, cell)};
}

// As even as the grid is coarse: reflections show every kink.
Vec3 Chart::NormalAt(Vec3 point) const {
    constexpr float Reach = 0.05f;
    const Vec3 middle = _skin->Normal(point, Reach);
    // Forward is no help for a normal that runs along z: their cross would be almost zero and have
    // no direction to normalize.
    const Vec3 aside = glm::normalize(glm::cross(middle, std::abs(middle.z) < 0.9f ? Forward : Up)),
               over = glm::cross(aside, middle);
    Vec3 sum = middle;
    for (const Vec3& way : {aside, -aside, over, -over}) sum += _skin->Normal(point + way * 0.08f, Reach);
    return glm::normalize(sum);
}

std::vector<Vec3> Chart::Line(Vec3 from, Vec3 to) const {
    const Vec2 a = AnglesOf(from), b = AnglesOf(to);
    // Steps of about 12 mm, so 0.1 m gives 8 steps and 9 points. The ends are cast as well and may
    // differ from the given ones where those are off the skin.
    const int steps = std::max(1, int(glm::length(to - from) / 0.012f));
    std::vector<Vec3> line;
    for (int i = 0; i <= steps; ++i) line.push_back(Cast(a + (b - a) * (float(i) / float(steps))));
    return line;
}

}  // namespace cook
