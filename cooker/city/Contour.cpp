#include "cooker/city/Contour.h"

#include <algorithm>
#include <cstdint>
#include <unordered_map>
#include <utility>

namespace cook {
namespace {

// Finds where the lines cross the edges of a grid, and runs from edge to edge through its cells.
class Tracer {
public:
    Tracer(const std::function<float(Vec2)>& distance, Vec2 low, Vec2 high, float step)
        : _distance(distance),
          _low(low),
          _step(step),
          _columns((int((high.x - low.x) / step) / Coarse + 1) * Coarse + 1),
          _rows((int((high.y - low.y) / step) / Coarse + 1) * Coarse + 1),
          _values(std::size_t(_columns * _rows), NAN) {}

    void Trace() {
        for (int y = 0; y + 1 < _rows; ++y)
            for (int x = 0; x + 1 < _columns; ++x) {
                if (x % Coarse == 0 && IsBlockFarOff(x, y))
                    x += Coarse - 1;
                else
                    TraceCell(y * _columns + x);
            }
    }

    std::vector<Contour> TakeContours() {
        std::vector<Contour> contours;
        std::vector<std::int64_t> starts;
        for (const auto& [edge, crossing] : _crossings) starts.push_back(edge);
        std::ranges::sort(starts);  // the same order everywhere
        for (const auto start : starts) {
            Contour contour;
            for (auto edge = start; edge >= 0 && _crossings.at(edge).next != Taken;) {
                auto& crossing = _crossings.at(edge);
                contour.push_back(crossing.place);
                edge = std::exchange(crossing.next, Taken);
            }
            if (contour.size() > 3) contours.push_back(std::move(contour));
        }
        return contours;
    }

private:
    static constexpr int Coarse = 4;
    static constexpr std::int64_t None = -1, Taken = -2;
    struct Crossing {
        Vec2 place;
        std::int64_t next;  // the edge that the line comes to
    };

    Vec2 PlaceOf(int node) const { return _low + Vec2(node % _columns, node / _columns) * _step; }
    float At(int node) {
        auto& value = _values[std::size_t(node)];
        if (std::isnan(value)) value = _distance(PlaceOf(node));
        return value;
    }
    bool IsBlockFarOff(int x, int y) {
        const int corner = (y / Coarse * Coarse) * _columns + x;
        return std::abs(At(corner + (_columns + 1) * (Coarse / 2))) > _step * Coarse * 1.5f;
    }

    // The edge between two nodes, with the place on it where the distance is 0.
    std::int64_t Cross(int from, int to) {
        const auto [first, second] = std::minmax(from, to);
        const auto edge = std::int64_t(first) * 2 + (second - first == 1 ? 0 : 1);
        if (_crossings.contains(edge)) return edge;
        Vec2 a = PlaceOf(first), b = PlaceOf(second);
        float valueA = At(first), valueB = At(second);
        Vec2 middle = a;
        for (int i = 0; i < 6; ++i) {
            middle = glm::mix(a, b, std::clamp(valueA / (valueA - valueB), 0.05f, 0.95f));
            const float value = _distance(middle);
            if (std::abs(value) < 2e-4f) break;
            ((value < 0) == (valueA < 0) ? a : b) = middle;
            ((value < 0) == (valueA < 0) ? valueA : valueB) = value;
        }
        _crossings[edge] = {middle, None};
        return edge;
    }

    void TraceCell(int node) {
        const int corners[4] = {node, node + 1, node + 1 + _columns, node + _columns};  // counter-clockwise
        bool isIn[4];
        int count = 0;
        for (int k = 0; k < 4; ++k) count += isIn[k] = At(corners[k]) < 0;
        if (count == 0 || count == 4) return;
        // A line leaves where the way round the cell goes from in to out, and comes in where it goes back.
        std::int64_t leaving[2], entering[2];
        int lines = 0, ends = 0;
        for (int k = 0; k < 4; ++k) {
            const int next = (k + 1) % 4;
            if (isIn[k] && !isIn[next]) entering[lines++] = Cross(corners[k], corners[next]);
            if (!isIn[k] && isIn[next]) leaving[ends++] = Cross(corners[k], corners[next]);
        }
        if (lines == 2) {
            // Found in order round the cell: joined so that the middle lies on its own side.
            const bool isMiddleIn = _distance(PlaceOf(node) + Vec2(_step / 2)) < 0;
            if (isIn[0] != isMiddleIn) std::swap(leaving[0], leaving[1]);
        }
        for (int k = 0; k < lines; ++k) _crossings[entering[k]].next = leaving[k];
    }

    const std::function<float(Vec2)>& _distance;
    Vec2 _low;
    float _step;
    int _columns, _rows;
    std::vector<float> _values;  // of the nodes, as far as they were asked for
    std::unordered_map<std::int64_t, Crossing> _crossings;
};

}  // namespace

std::vector<Contour> TraceContours(const std::function<float(Vec2)>& distance, Vec2 low, Vec2 high, float step) {
    Tracer tracer(distance, low, high, step);
    tracer.Trace();
    return tracer.TakeContours();
}

}  // namespace cook
