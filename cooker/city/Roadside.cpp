#include "cooker/city/Roadside.h"

#include <algorithm>
#include <numbers>

#include "cooker/city/Passerby.h"
#include "cooker/city/Ramps.h"
#include "cooker/city/paint/Canvas.h"

namespace cook {
namespace {

constexpr float WidePavement = 3.4f;  // on a narrower one everything stands behind the wall, out of the cars' way

// Nobody runs into something before a ramp, or lands on it.
bool IsClearOfRamps(const RoadMap& roads, Vec2 place, float radius) {
    return std::ranges::none_of(PlaceRamps(roads), [&](const Ramp& ramp) {
        const Vec2 way = place - ramp.place;
        const float ahead = glm::dot(way, ramp.direction);
        return std::abs(glm::dot(way, RightOf(ramp.direction))) < 6 + radius && ahead > -30 && ahead < 40;
    });
}

// People stand close to the fronts, metres beyond the kerb: out of the cars' way.
constexpr float NearestPerson = 4.3f, FarthestPerson = 5.2f;

class Placer {
public:
    explicit Placer(const GroundShape& shape) : _shape(shape), _roads(shape.Roads()) {}

    std::vector<RoadsideThing> Place() {
        LightJunctions();
        for (const auto& road : _roads.Roads()) LightRoad(road);
        LightYards();
        for (const auto& junction : _roads.Junctions()) AddSignals(junction);
        FillBays();
        for (const auto& yard : _shape.Yards()) FurnishYard(yard);
        for (const auto& road : _roads.Roads())
            for (const bool isRight : {false, true}) {
                AddPalms(road, isRight);
                if (GroundShape::SideOf(*road.plan, isRight).offset < WidePavement) continue;
                ParkCars(road, isRight);
                AddPeople(road, isRight);
            }
        return std::move(_things);
    }

private:
    // Whatever the plan: nothing that cars touch stands in a lane.
    void Add(RoadsideThing thing) {
        thing.look = _dice.Next();
        if (thing.half.x <= 0 || _shape.Lane(thing.place) > thing.half.x) _things.push_back(thing);
    }
    bool IsFree(Vec2 place, float radius) const {
        return std::ranges::none_of(_things,
                                    [&](const auto& thing) { return glm::distance(thing.place, place) < radius; });
    }
    // The pavement's own edge is there: no junction, no yard, no other road.
    bool IsBeside(Vec2 place, float beyond) const { return std::abs(_shape.Kerb(place) - beyond) < 0.2f; }

    void LightJunctions() {
        for (const auto& junction : _roads.Junctions()) {
            const Vec2 middle = OnGround(junction.position);
            for (std::size_t k = 0; k < junction.arms.size(); ++k) {
                const auto& next = junction.arms[(k + 1) % junction.arms.size()];
                float gap = next.angle - junction.arms[k].angle;
                if (gap <= 0) gap += 2 * std::numbers::pi_v<float>;
                if (gap < 0.9f) continue;
                const float angle = junction.arms[k].angle + gap / 2;
                const Vec2 out(std::cos(angle), std::sin(angle));
                float distance = 12;
                while (distance < 40 && _shape.Kerb(middle + out * distance) < 0.8f) distance += 0.25f;
                AddLamp(ThingKind::CornerLamp, RoadKind::Street, middle + out * distance, out, 0.8f);
            }
        }
    }
    void AddLamp(ThingKind kind, RoadKind road, Vec2 place, Vec2 out, float beyond) {
        const float room = _shape.EdgeAt(place).offset, back = std::max(room + 0.25f - beyond, 0.0f);
        if (room < WidePavement)
            Add({.kind = kind, .place = place + out * back, .forward = -out, .road = road, .arm = back});
        else
            Add({.kind = kind, .place = place, .forward = -out, .road = road, .half = {0.2f, 0.2f}});
    }

    void LightRoad(const Road& road) {
        const RoadKind kind = road.plan->Kind;
        const float spacing = LampSpacing(kind);
        const float beyond = kind == RoadKind::Lane ? 1.1f : kind == RoadKind::Mountain ? 1.5f : 0.7f;
        const int count = int(road.length / spacing);
        for (int i = 0; i < count; ++i) {
            const float along = (float(i) + 0.5f) * road.length / float(count);
            // On alternate sides; in wide streets on both, with trees between.
            for (const bool isRight : {false, true}) {
                const float side = isRight ? 1.0f : -1.0f;
                if (kind != RoadKind::Avenue && isRight == (i % 2 == 0)) continue;
                const Vec2 place = road.Beside(along, (road.HalfWidth() + beyond) * side);
                // Not in the middle of a junction or of another road.
                if (_shape.Kerb(place) < beyond - 0.4f) continue;
                AddLamp(ThingKind::Lamp, kind, place, RightOf(road.At(along).direction) * side, beyond);
            }
            if (kind != RoadKind::Avenue) continue;
            for (const float shift : {0.33f, 0.66f})
                for (const float side : {-1.0f, 1.0f}) {
                    const Vec2 place = road.Beside(along + shift * spacing, (road.HalfWidth() + 1.6f) * side);
                    if (_shape.Kerb(place) < 1.2f) continue;
                    Add({.kind = ThingKind::Tree, .place = place, .half = {0.22f, 0.22f}});
                }
        }
    }

    // Masts with floodlights in the corners of the yards.
    void LightYards() {
        for (const auto& yard : _shape.Yards())
            for (const auto& corner : {Vec2(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
                const Vec2 place = yard.plan->Centre + (corner - 0.5f) * (yard.plan->Size - 6.0f);
                if (_shape.Kerb(place) > 0) continue;
                const Vec2 inwards = glm::normalize(yard.plan->Centre - place);
                // Just outside; where a road passes, in line with the trees beside it.
                float out = 4.6f;
                while (out > -8 && _shape.Lane(place - inwards * out) < 2.4f) out -= 0.25f;
                Add({.kind = ThingKind::Mast,
                     .place = place - inwards * out,
                     .forward = inwards,
                     .half = {0.25f, 0.25f}});
            }
    }

    void FillBays() {
        int row = 0;
        for (const auto& [place, forward] : PlaceBays(_shape)) {
            // No single bay stays free: whoever drove into it could not turn round.
            if (row == 0) row = _dice.Falls(0.4f) ? -2 - _dice.Below(2) : 1 + _dice.Below(6);
            const bool isTaken = row > 0;
            row += isTaken ? -1 : 1;
            if (isTaken)
                Add({.kind = ThingKind::Car,
                     .place = place,
                     .forward = _dice.Falls(0.7f) ? forward : -forward,
                     .half = {0.88f, 2.1f},
                     .height = 1.2f});
        }
    }

    // Goods, stalls or trees stand in the corners of a yard. Its middle stays free for slides, its edges for lanes.
    void FurnishYard(const GroundShape::Yard& yard) {
        const auto& plan = *yard.plan;
        // Trees part it from its road, but for the way in.
        const auto& road = _roads.Roads()[std::size_t(yard.road)];
        const float middle = _roads.FindOn(yard.road, plan.Centre).along;
        for (float away = -90; away <= 90; away += 15) {
            const float along = middle + away, lateral = (road.HalfWidth() + 2.4f) * (yard.isRight ? 1.0f : -1.0f);
            if (std::abs(away) < 20 || along < 0 || along > road.length) continue;
            const Vec2 place = road.Beside(along, lateral);
            if (_shape.Kerb(place) > -3 || _shape.DistanceTo(yard, place) > -1 || !IsClearOfRamps(_roads, place, 1.2f))
                continue;
            if (std::ranges::any_of(_roads.Junctions(), [&](const Junction& junction) {
                    return glm::distance(OnGround(junction.position), place) < 42;
                }))
                continue;
            Add({.kind = plan.HasClock && away == 30 ? ThingKind::Clock : ThingKind::Planter,
                 .place = place,
                 .half = {1.1f, 1.1f},
                 .height = 2});
        }
        const float clear = std::min(plan.Size.x, plan.Size.y) * 0.33f;
        const bool holdsContainers = plan.Sides == YardSides::Containers;
        const ThingKind kind = holdsContainers                   ? ThingKind::Containers
                               : plan.Sides == YardSides::Houses ? ThingKind::Stall
                                                                 : ThingKind::Planter;
        const Vec2 half = holdsContainers            ? Vec2(6.1f, 1.25f)
                          : kind == ThingKind::Stall ? Vec2(2, 1.4f)
                                                     : Vec2(1.2f, 1.2f);
        const Vec2 step = holdsContainers ? Vec2(14, 2.8f) : kind == ThingKind::Stall ? Vec2(5.5f, 9) : Vec2(9, 9);
        for (float y = -plan.Size.y / 2; y < plan.Size.y / 2; y += step.y)
            for (float x = -plan.Size.x / 2; x < plan.Size.x / 2; x += step.x) {
                const Vec2 place = plan.Centre + Vec2(x, y);
                if (std::abs(x) < clear * 0.55f || std::abs(y) < clear * 0.55f ||
                    glm::length(Vec2(x, y)) < clear + half.x)
                    continue;
                if (_shape.Kerb(place) > -15 || !IsClearOfRamps(_roads, place, half.x)) continue;
                if (_roads.FindOn(yard.road, place).distance < 26 || _dice.Falls(0.15f)) continue;
                Add({.kind = kind, .place = place, .forward = {0, y > 0 ? -1.0f : 1.0f}, .half = half, .height = 2.6f});
            }
    }

    // For those who come to a crossing of streets: beside their lane, before it widens.
    void AddSignals(const Junction& junction) {
        if (junction.arms.size() < 3) return;
        for (const auto& [index, isForward, angle] : junction.arms) {
            const auto& road = _roads.Roads()[std::size_t(index)];
            if (road.plan->Kind == RoadKind::Lane || road.plan->Kind == RoadKind::Mountain) continue;
            const float start = road.knots[std::size_t(std::ranges::find(road.plan->Points, junction.point) -
                                                       road.plan->Points.begin())];
            const float way = isForward ? 1.0f : -1.0f;
            for (float out = 22; out < 48; out += 1) {
                const float along = start + way * out;
                if (!road.plan->IsClosed && (along < 0 || along > road.length)) break;
                const float lateral = -way * (road.HalfWidth() + 0.8f);
                const Vec2 place = road.Beside(along, lateral);
                if (!IsBeside(place, 0.8f)) continue;
                const Vec2 outwards = road.At(along).direction * way;
                // One street waits while the other goes.
                const bool isGreen = std::abs(std::cos(angle - junction.arms.front().angle)) > 0.7f;
                RoadsideThing signal{.kind = ThingKind::Signal, .place = place, .forward = outwards};
                const float room = _shape.EdgeAt(place).offset;
                if (room < WidePavement)
                    signal.arm = room - 0.55f, signal.place += RightOf(outwards) * -signal.arm;
                else
                    signal.half = {0.18f, 0.18f};
                // No tree hides it.
                std::erase_if(_things, [&](const auto& thing) {
                    return thing.kind == ThingKind::Tree && glm::distance(thing.place, place) < 2.4f;
                });
                Add(signal);
                _things.back().look = isGreen;
                AwaitGreen(road, along + way * 2);
                break;
            }
        }
    }

    // People who want to cross.
    void AwaitGreen(const Road& road, float along) {
        for (const float side : {-1.0f, 1.0f})
            for (int k = _dice.Below(4); k > 0; --k) {
                const float beyond = _dice.Between(NearestPerson, FarthestPerson);
                const Vec2 place = road.Beside(along + _dice.Between(-1.5f, 1.5f), (road.HalfWidth() + beyond) * side);
                if (!IsBeside(place, beyond) || _shape.Wall(place) > -0.8f || !IsFree(place, 0.6f)) continue;
                Add({.kind = ThingKind::Person, .place = place, .forward = RightOf(road.At(along).direction) * -side});
                if (_things.size() < 2) continue;
                // Nobody wears the coat of who came before.
                auto &one = _things.back(), &before = _things[_things.size() - 2];
                if (before.kind == ThingKind::Person && CoatOf(before.look) == CoatOf(one.look)) one.look ^= 32;
            }
    }

    // Beside the sea; on its side they grow from the wall.
    void AddPalms(const Road& road, bool isRight) {
        if (road.plan->Kind != RoadKind::Quay) return;
        const float side = isRight ? 1.0f : -1.0f, beyond = isRight ? 2.6f : 1.5f;
        for (float along = 9; along < road.length; along += isRight ? 23.0f : 29.0f) {
            const Vec2 place = road.Beside(along, (road.HalfWidth() + beyond) * side);
            const Vec2 sea = road.Beside(along, road.HalfWidth() + 12);
            if (!IsBeside(place, beyond) || _shape.Sea(sea) <= 0 || !IsFree(place, 4)) continue;
            Add({.kind = ThingKind::Palm,
                 .place = place,
                 .forward = RightOf(road.At(along).direction) * -side,
                 .arm = isRight ? 1.0f : 0.0f,
                 .half = Vec2(isRight ? 0.0f : 0.25f)});
        }
    }

    // In rows with gaps, half hidden between lamps and trees.
    void ParkCars(const Road& road, bool isRight) {
        constexpr float Beyond = 1.35f;
        const float side = isRight ? 1.0f : -1.0f;
        int row = 0;
        for (float along = 6; along < road.length - 6; along += 5.6f) {
            if (row == 0) row = _dice.Falls(0.5f) ? -1 - _dice.Below(4) : 1 + _dice.Below(5);
            const bool isTaken = row > 0;
            row += isTaken ? -1 : 1;
            if (!isTaken) continue;
            const Vec2 place = road.Beside(along, (road.HalfWidth() + Beyond) * side);
            if (!IsBeside(place, Beyond) || !IsFree(place, 2.9f)) continue;
            const Vec2 way = road.At(along).direction;
            if (!IsBeside(place + way * 4.0f, Beyond) || !IsBeside(place - way * 4.0f, Beyond)) continue;
            Add({.kind = ThingKind::Car, .place = place, .forward = way * side, .half = {0.88f, 2.1f}, .height = 1.2f});
        }
    }

    // Alone or in pairs before the fronts.
    void AddPeople(const Road& road, bool isRight) {
        const float side = isRight ? 1.0f : -1.0f, shops = road.plan->Frontage.Shops;
        for (float along = 4; along < road.length - 4; along += _dice.Between(11, 27) - 8 * shops) {
            const float beyond = _dice.Between(NearestPerson, FarthestPerson);
            const int count = _dice.Falls(0.4f) ? 2 : 1;
            const float turn = _dice.Between(0, 6.28f);
            // Of those who stand there alone, half look into a window.
            const Vec2 way = road.At(along).direction;
            Vec2 forward(std::sin(turn), std::cos(turn));
            if (count == 1 && turn < 3.14f) forward = glm::normalize(RightOf(way) * side + way * (turn * 0.3f - 0.45f));
            const std::size_t before = _things.size();
            for (int k = 0; k < count; ++k) {
                const Vec2 place = road.Beside(along + float(k) * 0.8f, (road.HalfWidth() + beyond) * side);
                if (!IsBeside(place, beyond) || _shape.Wall(place) > -0.8f || !IsFree(place, 0.7f)) continue;
                Add({.kind = ThingKind::Person, .place = place, .forward = forward});
            }
            if (_things.size() < before + 2) continue;
            // Two talk to each other, and never wear the same coat.
            auto &one = _things[before], &other = _things[before + 1];
            one.forward = way, other.forward = -way, other.place = one.place + way * 0.8f;
            one.talks = other.talks = true;
            if (CoatOf(one.look) == CoatOf(other.look)) other.look ^= 32;
        }
    }

    const GroundShape& _shape;
    const RoadMap& _roads;
    std::vector<RoadsideThing> _things;
    Dice _dice{503};
};

}  // namespace

float LampSpacing(RoadKind kind) {
    switch (kind) {
        case RoadKind::Quay:
            return 35;
        case RoadKind::Avenue:
            return 30;
        case RoadKind::Street:
            return 25;
        case RoadKind::Lane:
            return 20;
        case RoadKind::Mountain:
            return 40;
    }
}

std::vector<Bay> PlaceBays(const GroundShape& shape) {
    std::vector<Bay> bays;
    for (const auto& yard : shape.Yards())
        for (const auto& out : {Vec2(1, 0), {0, 1}, {-1, 0}, {0, -1}}) {
            const Vec2 aside = RightOf(out);
            const float reach = glm::dot(glm::abs(out), yard.plan->Size) / 2,
                        half = glm::dot(glm::abs(aside), yard.plan->Size) / 2;
            for (float x = 9 - half; x < half - 9; x += Bay::Width) {
                const Bay bay{yard.plan->Centre + out * (reach - Bay::Length / 2 - 0.4f) + aside * x, out};
                const auto isAtEdge = [&](float further) {
                    return shape.Kerb(bay.At(further, Bay::Length / 2)) < -0.2f &&
                           shape.Kerb(bay.At(further, 4)) > 0.3f;
                };
                if (IsClearOfRamps(shape.Roads(), bay.place, 2) && isAtEdge(-Bay::Width / 2) &&
                    isAtEdge(Bay::Width / 2))
                    bays.push_back(bay);
            }
        }
    return bays;
}

std::vector<RoadsideThing> PlaceRoadside(const GroundShape& shape) { return Placer(shape).Place(); }

}  // namespace cook
