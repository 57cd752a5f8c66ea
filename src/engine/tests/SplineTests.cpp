/*
 * Checks that a spline is addressed by share of its length and not by curve parameter, and that
 * the nearest place, a part and a changed knot agree with that measure. The tests share one set of
 * corners, used open or closed into a ring, and compare within tolerances because lengths and
 * places are floating-point results.
 */
#include <gtest/gtest.h>

#include "engine/data/Spline.h"

namespace {

const std::vector<Vec3> Corners = {{0, 0, 0}, {100, 0, 20}, {140, 8, 130}, {-20, 3, 90}};

TEST(Spline, IsMeasuredByItsLength) {
    const Spline line = Spline::Through({{0, 0, 0}, {0, 0, 10}, {0, 0, 100}});
    EXPECT_NEAR(line.Length(), 100, 0.01f);
    // The middle knot lies at z = 10 of 100, so share 0.1 must reach it, although it is halfway by
    // count of curves.
    for (float t : {0.0f, 0.03f, 0.1f, 0.5f, 0.83f, 1.0f}) {
        EXPECT_NEAR(line.Evaluate(t).position.z, t * 100, 0.05f);
        EXPECT_NEAR(line.ShareAt(line.PlaceAt(t)), t, 1e-4f);
    }
    for (const bool isClosed : {false, true}) {
        const Spline bend = Spline::Through(Corners, isClosed);
        EXPECT_EQ(bend.CurveCount(), isClosed ? 4 : 3);
        // Equal shares are equally far apart, and knots are passed.
        const int steps = 400;
        Vec3 last = bend.Evaluate(0).position;
        for (int i = 1; i <= steps; ++i) {
            const Vec3 next = bend.Evaluate(float(i) / steps).position;
            EXPECT_NEAR(glm::distance(last, next), bend.Length() / steps, bend.Length() / steps * 0.02f) << i;
            last = next;
        }
        // A closed spline has one curve more, which leads back to the first corner; an open one
        // ends at the last.
        EXPECT_LT(glm::distance(last, isClosed ? Corners[0] : Corners[3]), 0.01f);
    }
    EXPECT_EQ(Spline().Length(), 0);
    EXPECT_EQ(Spline().Evaluate(0.5f).position, Vec3(0));
}

TEST(Spline, FindsTheNearestPlace) {
    const Spline ring = Spline::Through(Corners, true);
    for (float t : {0.01f, 0.2f, 0.49f, 0.77f, 0.99f}) {
        const auto [position, tangent, up] = ring.Evaluate(t);
        // The cross product is at right angles to the tangent, so the place left behind stays the
        // nearest one, exactly 6 away.
        const Vec3 aside = glm::normalize(glm::cross(Up, tangent)) * 6.0f;
        const auto found = ring.FindNearest(position + aside);
        EXPECT_NEAR(found.t, t, 0.002f);
        EXPECT_NEAR(found.distance, 6, 0.02f);
    }
}

TEST(Spline, PartsFollowTheWhole) {
    const Spline ring = Spline::Through(Corners, true);
    // Ends above 1 run on past the ring's start. From 0.6 to 1.55 is 0.95 of the length, and its
    // middle, 1.075, is compared with the ring at 0.075.
    for (const auto& [from, to] : {std::pair{0.1f, 0.2f}, {0.1f, 0.7f}, {0.8f, 1.1f}, {0.6f, 1.55f}}) {
        const Spline part = ring.Part(from, to);
        EXPECT_NEAR(part.Length(), ring.Length() * (to - from), 0.2f);
        for (float t = 0; t <= 1; t += 0.125f) {
            const float whole = glm::mix(from, to, t);
            EXPECT_LT(glm::distance(part.Evaluate(t).position, ring.Evaluate(whole > 1 ? whole - 1 : whole).position),
                      0.3f);
        }
    }
}

TEST(Spline, TellsOfChanges) {
    Spline spline = Spline::Through(Corners);
    int changes = 0;
    spline.Changed.Add([&] { ++changes; });
    auto knot = spline.Knots()[1];
    knot.Position.y = 40;
    // The change is told within the call, and the length is measured anew with the raised corner.
    spline.SetKnot(1, knot);
    EXPECT_EQ(changes, 1);
    EXPECT_GT(spline.Length(), Spline::Through(Corners).Length());
}

}  // namespace
