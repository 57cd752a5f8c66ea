// Authored responses: a number or a colour that follows time, speed, distance or whatever the user feeds in.
#pragma once
#include <vector>

#include "engine/data/Fields.h"

// Keys joined by cubic pieces; beyond the ends the outer keys hold. Every machine gets the same result.
//
// In content it is a list of keys. [time, value] is joined smoothly and never overshoots its neighbours,
// [time, value, slope] passes with that slope, [time, value, slopeIn, slopeOut] has a corner. A text of pairs,
// "0:1 20:0.84 40:0.6", runs straight from point to point.
class Curve {
public:
    struct Key {
        float Time = 0, Value = 0, InSlope = 0, OutSlope = 0;
        friend bool operator==(const Key&, const Key&) = default;
        FIELDS(Key, Time, Value, InSlope, OutSlope)
    };
    std::vector<Key> Keys;  // in the order of their times

    static Curve Line(Vec2 from = {0, 0}, Vec2 to = {1, 1});
    static Curve Smooth(const std::vector<Vec2>& points);
    static Curve Straight(const std::vector<Vec2>& points);

    bool IsEmpty() const { return Keys.empty(); }
    float Evaluate(float time) const;                   // 0 where there are no keys
    friend Curve operator*(Curve curve, float factor);  // its values
    friend bool operator==(const Curve&, const Curve&) = default;
    FIELDS(Curve, Keys)
};

// In content: [[0, "#FF7A2E"], [1, "#FF7A2E00"]].
class Gradient {
public:
    struct Stop {
        float Time = 0;
        Colour Tint;
        friend bool operator==(const Stop&, const Stop&) = default;
        FIELDS(Stop, Time, Tint)
    };
    std::vector<Stop> Stops;  // in the order of their times

    Colour Evaluate(float time) const;  // white where there are no stops
    friend bool operator==(const Gradient&, const Gradient&) = default;
    FIELDS(Gradient, Stops)
};
