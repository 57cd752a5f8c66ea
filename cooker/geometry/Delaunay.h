// A Delaunay triangulation that grows point by point; wanted edges are then flipped into it.
#pragma once
#include <array>
#include <deque>
#include <vector>

#include "engine/math/Math.h"

namespace cook {

class Delaunay {
public:
    using Point = glm::dvec2;
    struct Triangle {
        std::array<int, 3> corner;  // counter-clockwise; the first three points lie far outside
        std::array<int, 3> next;    // the neighbour across from each corner, -1 where there is none
    };

    Delaunay(Point low, Point high);  // all points to come lie between the two

    // Points that come near each other are found quickly. None may come twice.
    int Add(Point point);
    // Makes a straight line between two points an edge. Lines that cross an earlier one undo it.
    void Force(int from, int to);

    const std::vector<Point>& Points() const { return _points; }
    const std::vector<Triangle>& Triangles() const { return _triangles; }

private:
    int Find(Point point);
    void Relink(int triangle, int from, int to);
    int CornerFacing(int triangle, int neighbour) const;
    bool IsConvex(int triangle, int corner) const;
    void Flip(int triangle, int corner);
    void Legalise(int triangle, int point);
    bool Crosses(int from, int to, int a, int b) const;
    std::pair<int, int> FindEdge(int a, int b) const;
    std::deque<std::pair<int, int>> CrossedEdges(int from, int to) const;
    // Visits the triangles around a point until told to stop.
    template<class Visit>
    void Around(int point, Visit&& visit) const;
    void Settle(int triangle) {
        for (int corner : _triangles[std::size_t(triangle)].corner) _home[std::size_t(corner)] = triangle;
    }

    std::vector<Point> _points;
    std::vector<Triangle> _triangles;
    std::vector<int> _home;  // a triangle of each point
    int _last = 0;
};

}  // namespace cook
