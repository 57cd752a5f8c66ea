/*
 * Walks a described record down to its numbers and throws at the first one beyond its limit. A
 * limit is found by member name and handed down to whatever lies inside, while a chain of Place
 * entries remembers the way for the message.
 */
#include "cars/replay/ReplayLimits.h"

#include <cmath>
#include <limits>
#include <stdexcept>

namespace {

constexpr double Any = std::numeric_limits<double>::max();
constexpr double Years = 1e9;          // seconds; some play without a break
constexpr double WorldSize = 100'000;  // metres; far beyond every city

// By the member that holds the number, or that holds the record around it. All others are shares, factors and signs.
const std::unordered_map<std::string_view, double> Limits = {
    {"Position", WorldSize},
    {"GroundContactPosition", WorldSize},
    {"Velocity", 1000},  // metres per second
    {"AngularVelocity", 1000},
    {"Speed", 3600},  // km/h
    {"Rotation", 360},
    {"DriftAngle", 360},
    {"LastAngle", 360},
    {"LastAngleDelta", 360},
    {"TotalRotation", 1'000'000},
    {"TimeGrounded", Years},
    {"TimeAirborne", Years},
    {"TimeSinceDriftStateChange", Years},
    {"TimeSinceCollision", Years},
    {"HandbrakeDownTime", Years},
    {"TimeCleanDriving", Years},
    {"Cooldown", Years},
    {"_value0To100", 1000},
    {"Input", 15},  // the levels of a channel
    {"Score", 1'000'000'000},
    {"TriggerCount", 1'000'000},
    {"Id", Any},
    {"Frame", Any},
    {"CollisionLayers", Any},
};

// Each Place lives on the stack of the CheckAll call that made it and points to the one outside,
// so the chain holds as long as the walk is in there.
struct Place {
    const Place* outer;
    std::string_view name;

    std::string Text() const { return (outer && !outer->name.empty() ? outer->Text() + "." : "") + std::string(name); }
};

void CheckAll(const TypeTable& type, const void* value, double limit, const Place& place) {
    const auto check = [&](double number) {
        // Written as a negated comparison so that NaN fails too. Infinity fails even under Any,
        // the largest finite double.
        if (!(std::abs(number) <= limit))
            throw std::invalid_argument("The recording is damaged: " + place.Text() + " is " + std::to_string(number));
    };
    if (type.kind == TypeKind::Float) check(*static_cast<const float*>(value));
    if (type.kind == TypeKind::Integer) check(double(type.integer.get(value)));
    for (const auto& field : type.fields) {
        // A listed name replaces the limit from outside, other names inherit it. The parts of a
        // "Position" may thus reach 100,000, though their own names aren't listed.
        const auto own = Limits.find(field.name);
        CheckAll(field.type(), field.in(const_cast<void*>(value)), own == Limits.end() ? limit : own->second,
                 {&place, field.name});
    }
    if (type.kind == TypeKind::List)
        type.list.each(value, [&](const void* element) { CheckAll(type.list.element(), element, limit, place); });
}

}  // namespace

// Starts with 1, the limit for each number that has no listed name on its way.
void ReplayLimits::Check(const TypeTable& type, const void* record) { CheckAll(type, record, 1, {nullptr, type.name}); }
