#include "cooker/city/Contour.h"

#include <algorithm>
#include <cstdint>
#include <unordered_map>
#include <utility>

namespace cook {

std::vector<Contour> TraceContours(const std::function<float(Vec2)>& distance, Vec2 low, Vec2 high, float step) {
    constexpr int Coarse = 4;
    const int columns = (int((high.x - low.x) / step) / Coarse + 1) * Coarse + 1;
    const int rows = (int((high.y - low.y) / step) / Coarse + 1) * Coarse + 1;
    std::vector<float> values(std::size_t(columns * rows), NAN);
    const auto place = [&](int node) { return low + Vec2(node % columns, node / columns) * step; };
    const auto at = [&](int node) {
        auto& value = values[std::size_t(node)];
        if (std::isnan(value)) value = distance(place(node));
        return value;
    };

    // Each crossing lies on an edge between two nodes. Lines run from edge to edge through the cells.
    struct Crossing {
        Vec2 place;
        std::int64_t next;
    };
    std::unordered_map<std::int64_t, Crossing> crossings;
    const auto edgeOf = [&](int from, int to) {
        return std::int64_t(std::min(from, to)) * 2 + (std::abs(to - from) == 1 ? 0 : 1);
    };
    const auto cross = [&](int from, int to) {
        const auto edge = edgeOf(from, to);
        if (crossings.contains(edge)) return edge;
        Vec2 a = place(std::min(from, to)), b = place(std::max(from, to));
        float valueA = at(std::min(from, to)), valueB = at(std::max(from, to));
        Vec2 middle = a;
        for (int i = 0; i < 6; ++i) {
            middle = glm::mix(a, b, std::clamp(valueA / (valueA - valueB), 0.05f, 0.95f));
            const float value = distance(middle);
            if (std::abs(value) < 2e-4f) break;
            ((value < 0) == (valueA < 0) ? a : b) = middle;
            ((value < 0) == (valueA < 0) ? valueA : valueB) = value;
        }
        crossings[edge] = {middle, -1};
        return edge;
    };
    for (int y = 0; y + 1 < rows; ++y) {
        for (int x = 0; x + 1 < columns; ++x) {
            if (x % Coarse == 0) {
                // A whole block far from zero is skipped.
                const int corner = (y / Coarse * Coarse) * columns + x;
                if (std::abs(at(corner + (columns + 1) * (Coarse / 2))) > step * Coarse * 1.5f) {
                    x += Coarse - 1;
                    continue;
                }
            }
            const int node = y * columns + x;
            const int corners[4] = {node, node + 1, node + 1 + columns, node + columns};  // counter-clockwise
            bool isIn[4];
            int count = 0;
            for (int k = 0; k < 4; ++k) count += isIn[k] = at(corners[k]) < 0;
            if (count == 0 || count == 4) continue;
            // A line leaves where the way round the cell goes from in to out, and comes in where it goes back.
            std::int64_t leaving[2], entering[2];
            int lines = 0, ends = 0;
            for (int k = 0; k < 4; ++k) {
                const int next = (k + 1) % 4;
                if (isIn[k] && !isIn[next]) entering[lines++] = cross(corners[k], corners[next]);
                if (!isIn[k] && isIn[next]) leaving[ends++] = cross(corners[k], corners[next]);
            }
            if (lines == 2) {
                const bool isMiddleIn = distance(place(node) + Vec2(step / 2)) < 0;
                // Found in order round the cell: joined so that the middle lies on its own side.
                const bool startsIn = isIn[0];
                if (startsIn != isMiddleIn) std::swap(leaving[0], leaving[1]);
            }
            for (int k = 0; k < lines; ++k) crossings[entering[k]].next = leaving[k];
        }
    }

    std::vector<Contour> contours;
    std::vector<std::int64_t> starts;
    for (const auto& [edge, crossing] : crossings) starts.push_back(edge);
    std::ranges::sort(starts);  // the same order everywhere
    for (const auto start : starts) {
        Contour contour;
        for (auto edge = start; edge >= 0 && crossings.at(edge).next != -2;) {
            auto& crossing = crossings.at(edge);
            contour.push_back(crossing.place);
            edge = std::exchange(crossing.next, -2);
        }
        if (contour.size() > 3) contours.push_back(std::move(contour));
    }
    return contours;
}

}  // namespace cook
