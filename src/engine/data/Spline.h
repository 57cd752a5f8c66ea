// A smooth way through space: cubic Bézier curves from knot to knot, open or closed.
//
// A place on it is a share of its length, t from 0 to 1. Reading is safe on any thread while nobody changes it.
#pragma once
#include <vector>

#include "engine/core/Event.h"
#include "engine/data/Fields.h"

struct SplineKnot {
    Vec3 Position{0};
    Vec3 TangentIn{0}, TangentOut{0};  // from the position to the handles before and after it
    Quat Rotation{1, 0, 0, 0};         // its up axis leans the way
    friend bool operator==(const SplineKnot&, const SplineKnot&) = default;
    FIELDS(SplineKnot, Position, TangentIn, TangentOut, Rotation)
};

class Spline {
public:
    struct Point {
        Vec3 position{0};
        Vec3 tangent{0};  // the curve's derivative: its length is the speed along the parameter
        Vec3 up{0, 1, 0};
    };
    // A curve between two knots, and how far along its parameter: not its length.
    struct Place {
        int curve = 0;
        float parameter = 0;
    };
    struct Nearest {
        Vec3 position{0};
        float t = 0;
        float distance = 0;
    };

    Spline() = default;
    Spline(std::vector<SplineKnot> knots, bool isClosed = false);
    // Each knot's tangent runs parallel to the line between its neighbours; handles are a third of the way to the next.
    static Spline Through(const std::vector<Vec3>& points, bool isClosed = false);

    bool IsClosed() const { return _isClosed; }
    float Length() const { return _lengths.empty() ? 0 : _lengths.back(); }
    int CurveCount() const { return int(_knots.size()) - (_isClosed ? 0 : 1); }
    const std::vector<SplineKnot>& Knots() const { return _knots; }
    void SetKnot(int index, const SplineKnot& knot);
    void SetKnots(std::vector<SplineKnot> knots, bool isClosed);
    Event<> Changed;

    Point Evaluate(float t) const { return Evaluate(PlaceAt(t)); }
    Point Evaluate(Place place) const;
    Place PlaceAt(float t) const;
    float ShareAt(Place place) const;  // the t of a place
    // The first search looks at `resolution` pieces of each curve, every further one narrows the best of them down.
    Nearest FindNearest(Vec3 point, int resolution = 4, int iterations = 2) const;
    // The part between two shares, as a spline of its own. On a closed one it may run over the end.
    Spline Part(float from, float to) const;

    friend bool operator==(const Spline& a, const Spline& b) {
        return a._knots == b._knots && a._isClosed == b._isClosed;
    }
    void AfterRead() { Measure(); }
    FIELDS(Spline, _knots, _isClosed)

private:
    static constexpr int Pieces = 48;  // of each curve, whose lengths are known
    struct Curve {
        Vec3 a, b, c, d;
    };
    Curve CurveAt(int index) const;
    void Measure();

    std::vector<SplineKnot> _knots;
    bool _isClosed = false;
    std::vector<float> _lengths;  // from the start to the end of each piece, a 0 first
};
