/*
 * Evaluates curves and colour gradients over time and defines how both are written in content. A
 * curve is a list of keys in order of time, each with a value and a slope on either side. Smooth,
 * Straight and the reader fill in the slopes, and Evaluate joins neighbouring keys with a cubic
 * that follows them. Gradients have no slopes and mix neighbouring stops linearly. The converters
 * are registered with ContentStyle during static initialisation.
 */
#include "engine/data/Curve.h"

#include <algorithm>
#include <charconv>

#include "engine/data/ContentStyle.h"

namespace {

// Slopes that keep the curve between its keys: none at a peak, the harmonic mean elsewhere.
void SmoothKey(std::vector<Curve::Key>& keys, std::size_t i) {
    // The slope of the stretch from this key to the next one. Keys at the same time give 0 instead
    // of a division by zero.
    const auto slope = [&](std::size_t from) {
        const float time = keys[from + 1].Time - keys[from].Time;
        return time > 0 ? (keys[from + 1].Value - keys[from].Value) / time : 0;
    };
    float smooth = 0;
    // The first and the last key have a stretch on one side only and take its slope. A single key
    // stays flat.
    if (keys.size() > 1 && (i == 0 || i == keys.size() - 1)) {
        smooth = slope(i == 0 ? 0 : i - 1);
    } else if (keys.size() > 1) {
        const float before = slope(i - 1), after = slope(i);
        // Slopes of 1 and 3 give 2 * 1 * 3 / 4 = 1.5, nearer to the flatter side. The test leaves
        // 0 at peaks, dips and flat stretches, and also keeps the divisor from being 0.
        if (before * after > 0) smooth = 2 * before * after / (before + after);
    }
    keys[i].InSlope = keys[i].OutSlope = smooth;
}

float Number(const JsonValue& json, const JsonInput& input) {
    if (!json.is_number()) input.Fail("expected a number");
    return json.to_number<float>();
}

// Turns "0:1 20:0.84" into the points (0, 1) and (20, 0.84). Spaces may stand between pairs but
// not inside one, because from_chars does not skip them.
std::vector<Vec2> ReadPairs(std::string_view text, const JsonInput& input) {
    std::vector<Vec2> points;
    const auto* end = text.data() + text.size();
    const auto number = [&](const char* from, float& value) {
        const auto [next, error] = std::from_chars(from, end, value);
        if (error != std::errc{}) input.Fail("expected pairs like \"0:1 20:0.84\"");
        return next;
    };
    for (const auto* at = text.data(); at < end;) {
        if (*at == ' ') {
            ++at;
            continue;
        }
        Vec2 point{0};
        at = number(at, point.x);
        if (at == end || *at != ':') input.Fail("expected pairs like \"0:1 20:0.84\"");
        at = number(at + 1, point.y);
        // Equal times are refused too, since Straight divides by the difference between
        // neighbouring times.
        if (!points.empty() && point.x <= points.back().x) input.Fail("the points are not in the order of their times");
        points.push_back(point);
    }
    return points;
}

const bool InContent = [] {
    ContentStyle::Add(TableOf<Curve>(),
                      {[](const void* value, JsonOutput& output) {
                           output.BeginArray();
                           // All four numbers are written, so reading the list back takes the
                           // slopes as they are instead of smoothing the keys again.
                           for (const auto& key : static_cast<const Curve*>(value)->Keys)
                               output.Write(Vec4{key.Time, key.Value, key.InSlope, key.OutSlope});
                           output.EndArray();
                       },
                       [](void* value, const JsonValue& json, JsonInput& input) {
                           // A text of pairs gives straight stretches, while a list of keys gives
                           // a smooth curve or one with slopes of its own.
                           if (const auto* text = json.if_string()) {
                               *static_cast<Curve*>(value) = Curve::Straight(ReadPairs(*text, input));
                               return;
                           }
                           const auto* list = json.if_array();
                           if (!list) input.Fail("expected a list of keys like [time, value]");
                           auto& keys = static_cast<Curve*>(value)->Keys;
                           keys.clear();
                           for (const auto& entry : *list) {
                               const auto* numbers = entry.if_array();
                               if (!numbers || numbers->size() < 2 || numbers->size() > 4)
                                   input.Fail("expected a key [time, value]");
                               keys.push_back({Number((*numbers)[0], input), Number((*numbers)[1], input)});
                               // Equal times are allowed here, unlike in the text form: two keys
                               // at one time make the curve jump.
                               if (keys.size() > 1 && keys.back().Time < keys[keys.size() - 2].Time)
                                   input.Fail("the keys are not in the order of their times");
                           }
                           // A second pass, because SmoothKey also looks at the key after the one
                           // it sets. Each entry added exactly one key, so the same index fits
                           // both lists.
                           for (std::size_t i = 0; i < keys.size(); ++i) {
                               const auto& numbers = (*list)[i].get_array();
                               if (numbers.size() == 2) {
                                   SmoothKey(keys, i);
                               } else {
                                   // With three numbers the third is also the last, so one slope
                                   // serves both sides. With four, the slopes before and after the
                                   // key can differ.
                                   keys[i].InSlope = Number(numbers[2], input);
                                   keys[i].OutSlope = Number(numbers.back(), input);
                               }
                           }
                       }});
    ContentStyle::Add(TableOf<Gradient::Stop>(), {[](const void* value, JsonOutput& output) {
                                                      const auto& stop = *static_cast<const Gradient::Stop*>(value);
                                                      output.BeginArray();
                                                      output.Float(stop.Time);
                                                      output.Write(stop.Tint);
                                                      output.EndArray();
                                                  },
                                                  [](void* value, const JsonValue& json, JsonInput& input) {
                                                      const auto* pair = json.if_array();
                                                      if (!pair || pair->size() != 2)
                                                          input.Fail("expected a stop like [0.5, \"#F2C230\"]");
                                                      auto& stop = *static_cast<Gradient::Stop*>(value);
                                                      stop.Time = Number((*pair)[0], input);
                                                      input.Read(stop.Tint, (*pair)[1]);
                                                  }});
    ContentStyle::Add(TableOf<Gradient>(), {[](const void* value, JsonOutput& output) {
                                                output.Write(static_cast<const Gradient*>(value)->Stops);
                                            },
                                            [](void* value, const JsonValue& json, JsonInput& input) {
                                                auto& stops = static_cast<Gradient*>(value)->Stops;
                                                stops.clear();
                                                input.Read(stops, json);
                                            }});
    return true;
}();

}  // namespace

// With only two points both keys get the slope between them, which makes the cubic a straight
// line.
Curve Curve::Line(Vec2 from, Vec2 to) { return Smooth({from, to}); }

// The points must come in order of time, as nothing here sorts them. All keys are in place before
// the first slope is worked out, since a slope depends on both neighbours.
Curve Curve::Smooth(const std::vector<Vec2>& points) {
    Curve curve;
    for (const Vec2& point : points) curve.Keys.push_back({point.x, point.y});
    for (std::size_t i = 0; i < curve.Keys.size(); ++i) SmoothKey(curve.Keys, i);
    return curve;
}

// Both ends of a stretch get the slope of that stretch, so Evaluate draws a straight line with
// corners at the keys. From (0, 1) to (20, 0.84) the slope is -0.008. Neighbouring times must
// differ. The outer slopes of the first and last key are left unset here, and Evaluate does not
// use them.
Curve Curve::Straight(const std::vector<Vec2>& points) {
    Curve curve;
    for (const Vec2& point : points) {
        curve.Keys.push_back({point.x, point.y});
        if (curve.Keys.size() < 2) continue;
        auto &from = curve.Keys[curve.Keys.size() - 2], &to = curve.Keys.back();
        from.OutSlope = to.InSlope = (to.Value - from.Value) / (to.Time - from.Time);
    }
    return curve;
}

// The slopes are scaled along with the values, so the result at each time is the factor times the
// old one. The times stay.
Curve operator*(Curve curve, float factor) {
    for (auto& key : curve.Keys) key.Value *= factor, key.InSlope *= factor, key.OutSlope *= factor;
    return curve;
}

float Curve::Evaluate(float time) const {
    if (Keys.empty()) return 0;
    // Finds the first key later than the time, which needs keys in order. Before the first key and
    // from the last one on, the end values hold.
    const auto next = std::ranges::upper_bound(Keys, time, {}, &Key::Time);
    if (next == Keys.begin()) return Keys.front().Value;
    if (next == Keys.end()) return Keys.back().Value;
    const Key &from = next[-1], &to = *next;
    // Here from.Time <= time < to.Time, so the length is above 0 even where other keys share a
    // time.
    const float length = to.Time - from.Time, t = (time - from.Time) / length, s = 1 - t;
    // Cubic Hermite interpolation. From 0 to 1 with flat slopes, t = 0.25 gives 0.0625 * 2.5 =
    // 0.156. The slopes are per unit of time, hence the factor length.
    return from.Value * (1 + 2 * t) * s * s + to.Value * t * t * (3 - 2 * t) +
           (from.OutSlope * s - to.InSlope * t) * t * s * length;
}

// Stops must be in order of time for the search. Between stops at 0 and 0.5, time 0.2 mixes with a
// share of 0.4. Two stops at the same time make a hard edge.
Colour Gradient::Evaluate(float time) const {
    if (Stops.empty()) return {};
    const auto next = std::ranges::upper_bound(Stops, time, {}, &Stop::Time);
    if (next == Stops.begin()) return Stops.front().Tint;
    if (next == Stops.end()) return Stops.back().Tint;
    return Mix(next[-1].Tint, next->Tint, (time - next[-1].Time) / (next->Time - next[-1].Time));
}
