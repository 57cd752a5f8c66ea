/*
 * Keeps a path of Bézier curves and finds places on it by share of length. Measure walks the
 * curves in short chords and leaves a table of running lengths; PlaceAt searches that table to
 * turn a share into a curve and its parameter, and ShareAt goes the other way. Evaluate does the
 * arithmetic that the rest builds on. The table follows from the knots, so whatever changes them
 * must measure anew before it raises Changed.
 */
#include "engine/data/Spline.h"

#include <algorithm>

Spline::Spline(std::vector<SplineKnot> knots, bool isClosed) : _knots(std::move(knots)), _isClosed(isClosed) {
    Measure();
}

Spline Spline::Through(const std::vector<Vec3>& points, bool isClosed) {
    const int count = int(points.size());
    std::vector<SplineKnot> knots;
    for (int i = 0; i < count; ++i) {
        // Closed, the neighbours wrap round: of 4 points, point 0 has 3 before it and 1 after it.
        // An open end is its own neighbour, so its outer handle has length 0.
        const int before = isClosed ? (i + count - 1) % count : std::max(i - 1, 0);
        const int after = isClosed ? (i + 1) % count : std::min(i + 1, count - 1);
        const Vec3 chord = points[after] - points[before];
        // Normalizing a chord of length 0 would give NaN; such a knot gets handles of length 0.
        const Vec3 direction = glm::length(chord) > 0 ? glm::normalize(chord) : Vec3{0};
        knots.push_back({points[i], direction * (-glm::distance(points[before], points[i]) / 3),
                         direction * (glm::distance(points[after], points[i]) / 3)});
    }
    return Spline(std::move(knots), isClosed);
}

void Spline::SetKnot(int index, const SplineKnot& knot) {
    _knots.at(std::size_t(index)) = knot;
    Measure();
    Changed();
}

void Spline::SetKnots(std::vector<SplineKnot> knots, bool isClosed) {
    _knots = std::move(knots);
    _isClosed = isClosed;
    Measure();
    Changed();
}

Spline::Curve Spline::CurveAt(int index) const {
    const auto& from = _knots[std::size_t(index)];
    const auto& to = _knots[std::size_t(index + 1) % _knots.size()];
    return {from.Position, from.Position + from.TangentOut, to.Position + to.TangentIn, to.Position};
}

void Spline::Measure() {
    _lengths.clear();
    // Without two knots the table stays empty, which Length and PlaceAt take as a length of 0.
    if (_knots.size() < 2) return;
    _lengths.push_back(0);
    double length = 0;
    for (int curve = 0; curve < CurveCount(); ++curve) {
        Vec3 last = _knots[std::size_t(curve)].Position;
        // Each curve is walked in 48 * 4 = 192 chords, but only every fourth sum is kept. Two
        // curves leave 2 * 48 + 1 = 97 entries.
        for (int i = 1; i <= Pieces * 4; ++i) {
            const Vec3 next = Evaluate(Place{curve, float(i) / (Pieces * 4)}).position;
            length += glm::distance(last, next);
            last = next;
            if (i % 4 == 0) _lengths.push_back(float(length));
        }
    }
}

Spline::Point Spline::Evaluate(Place place) const {
    if (_knots.empty()) return {};
    const auto& knot = _knots[std::size_t(place.curve)];
    if (_knots.size() < 2) return {knot.Position, knot.TangentOut, knot.Rotation * Up};
    const auto [a, b, c, d] = CurveAt(place.curve);
    const float t = place.parameter, u = 1 - t;
    const Quat lean = glm::slerp(knot.Rotation, _knots[std::size_t(place.curve + 1) % _knots.size()].Rotation, t);
    // The position weighs the four points, at t = 0.5 with 1/8, 3/8, 3/8 and 1/8; the tangent is
    // the derivative of the same polynomial.
    return {a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t),
            (b - a) * (3 * u * u) + (c - b) * (6 * u * t) + (d - c) * (3 * t * t), lean * Up};
}

Spline::Place Spline::PlaceAt(float t) const {
    if (_lengths.empty()) return {};
    const float length = std::clamp(t, 0.0f, 1.0f) * Length();
    // The search leaves out the first and the last entry, so `above` can always be read. At t = 1
    // it gives the last piece with `within` 1, the end of the last curve and not a curve behind
    // it.
    const auto above = std::upper_bound(_lengths.begin() + 1, _lengths.end() - 1, length);
    const int piece = int(above - _lengths.begin()) - 1;
    const float start = _lengths[std::size_t(piece)], size = *above - start;
    const float within = size > 0 ? std::min((length - start) / size, 1.0f) : 0;
    // Half way through piece 50 is curve 1 at parameter (2 + 0.5) / 48.
    return {piece / Pieces, (float(piece % Pieces) + within) / Pieces};
}

float Spline::ShareAt(Place place) const {
    if (Length() <= 0) return 0;
    const float pieces = place.parameter * Pieces;
    // Parameter 1 would be piece 48, the first of the next curve; it is read as the end of piece
    // 47, so the last curve stays inside the table.
    const int piece = std::min(int(pieces), Pieces - 1);
    const auto first = std::size_t(place.curve * Pieces + piece);
    return glm::mix(_lengths[first], _lengths[first + 1], pieces - float(piece)) / Length();
}

Spline::Nearest Spline::FindNearest(Vec3 point, int resolution, int iterations) const {
    if (_knots.empty()) return {};
    Place best;
    float nearest = INFINITY;
    const auto search = [&](int curve, float from, float to, int pieces) {
        Vec3 start = Evaluate(Place{curve, from}).position;
        for (int i = 1; i <= pieces; ++i) {
            const float after = glm::mix(from, to, float(i) / float(pieces));
            const Vec3 end = Evaluate(Place{curve, after}).position, along = end - start;
            const float squared = glm::dot(along, along);
            // Projects the point onto the chord and holds it between the chord's ends; a chord
            // without length counts as its start.
            const float share = squared > 0 ? std::clamp(glm::dot(point - start, along) / squared, 0.0f, 1.0f) : 0;
            const float distance = glm::distance(point, start + along * share);
            if (distance < nearest) {
                nearest = distance;
                best = {curve, glm::mix(after - (to - from) / float(pieces), after, share)};
            }
            start = end;
        }
    };
    const int pieces = std::max(resolution, 1) * 4;
    for (int curve = 0; curve < CurveCount(); ++curve) search(curve, 0, 1, pieces);
    float reach = 1 / float(pieces);
    for (int i = 0; i < iterations; ++i) {
        const Place middle = best;
        // Distances are to chords, not to the curve, so a coarse one can be smaller than any that
        // the finer chords give. Kept, it would block every better place.
        nearest = INFINITY;
        search(middle.curve, std::max(middle.parameter - reach, 0.0f), std::min(middle.parameter + reach, 1.0f), 8);
        // The window is two reaches wide and cut into 8, so a new chord is a quarter of the old
        // reach: from 1/16 to 1/64 with the default resolution.
        reach /= 4;
    }
    const Vec3 position = Evaluate(best).position;
    return {position, ShareAt(best), glm::distance(point, position)};
}

Spline Spline::Part(float from, float to) const {
    const Place first = PlaceAt(from), last = PlaceAt(to > 1 && _isClosed ? to - 1 : to);
    int curves = last.curve - first.curve;
    // The way runs over the closed end. Of 4 curves, from curve 3 to curve 1 gives -2 + 4 = 2, and
    // the loop visits 3, 0 and 1.
    if (_isClosed && (to > 1 || curves < 0 || (curves == 0 && last.parameter < first.parameter)))
        curves += CurveCount();
    std::vector<SplineKnot> knots;
    for (int i = 0; i <= curves; ++i) {
        const int curve = (first.curve + i) % CurveCount();
        const float begin = i == 0 ? first.parameter : 0, end = i == curves ? last.parameter : 1;
        // A part that starts or stops right at a knot would get a curve of almost no length there.
        if (end - begin < 1e-5f && curves > 0) continue;
        const auto start = Evaluate(Place{curve, begin}), stop = Evaluate(Place{curve, end});
        // A Bézier handle is a third of the derivative, and the derivative shrinks with the
        // stretch of parameter that is kept: from 0.25 to 0.75 the handle is a sixth of the
        // tangent.
        const Vec3 handle = start.tangent * ((end - begin) / 3);
        // Later curves start at the knot where the one before stopped, so only the provisional
        // handle on its far side is replaced.
        if (knots.empty())
            knots.push_back({start.position, -handle, handle});
        else
            knots.back().TangentOut = handle;
        knots.push_back({stop.position, stop.tangent * ((begin - end) / 3), stop.tangent * ((end - begin) / 3)});
    }
    return Spline(std::move(knots));
}
