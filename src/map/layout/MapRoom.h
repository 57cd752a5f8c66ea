// Room on a crowded map. Each stands as near to its own place as it can, a gap apart from all that came before it.
#pragma once
#include <optional>

#include "engine/math/Math.h"

class MapRoom {
public:
    // A rectangle with room around it; without a rectangle that is a disc.
    struct Shape {
        Vec2 Middle{0}, Half{0};
        float Radius = 0;

        static Shape Of(const Rect& area) { return {area.Centre(), area.Size() * 0.5f}; }
        Shape Moved(Vec2 way) const { return {Middle + way, Half, Radius}; }
    };

    explicit MapRoom(float gap) : _gap(gap) {}

    void Take(const Shape& shape) { _taken.push_back(shape); }
    void TakeStalk(Vec2 from, Vec2 to);
    // A part of the interface that lies over the map. Who belongs further under it than this is covered.
    void TakeEdge(const Rect& area, float depth) { _edges.emplace_back(area, depth); }
    bool IsCovered(Vec2 place) const;

    // How far it goes aside, nowhere where there is no room at all. Where it was before, it rather stays.
    Vec2 FindFor(const Shape& shape, Vec2 before) const;
    // How far a card moves from the place above its icon: to one of the other sides, if need be. Where it was before,
    // it stays. None: no side has room for it.
    std::optional<Vec2> FindBeside(const Shape& icon, const Shape& card, Vec2 before) const;

private:
    bool IsFree(const Shape& shape, Vec2 place) const;

    float _gap;
    std::vector<Shape> _taken;
    std::vector<std::pair<Rect, float>> _edges;
};
