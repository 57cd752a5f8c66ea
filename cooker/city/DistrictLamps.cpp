// Street lamps, floodlights, and the light of the sky between them.
#include "cooker/city/CloseShapes.h"
#include "cooker/city/District.h"
#include "cooker/city/near/Posts.h"

namespace cook {
namespace {

struct LampLook {
    float height, arm;
    float strength, reach;  // of what it throws on the ground
};

LampLook LampOf(RoadKind kind) {
    switch (kind) {
        case RoadKind::Quay:
            return {8.5f, 2.8f, 4.4f, 13};
        case RoadKind::Avenue:
            return {8.8f, 3, 1.8f, 14};
        case RoadKind::Street:
            return {7.6f, 2.4f, 1.6f, 13.5f};
        case RoadKind::Lane:
            return {5.2f, 1, 1.25f, 13.5f};
        case RoadKind::Mountain:
            return {8, 2.6f, 4.2f, 13.5f};
    }
}

// A pier before a rock face, which leans back over the foot of whatever stands behind the kerb.
void AddPier(CityModel& model, const Frame3& frame, float height) {
    model.Box(frame, {-0.45f, -0.6f, -1.6f}, {0.45f, height - 0.15f, 0.2f},
              {CityLayer::Stone, Vec3(1.1f), {0, 0}, {0.1f, height / 9.6f}});
    model.Box(frame, {-0.55f, height - 0.15f, -1.6f}, {0.55f, height, 0.25f}, CityModel::Painted(0xC8BEC4), true);
}

void AddLamp(CityModel& model, const Frame3& frame, const LampLook& look, std::uint32_t post, Vec3 light) {
    const CityModel::AsProps props(model);
    const auto steel = CityModel::Painted(0x4A4858);
    const Vec3 top = frame.At(0, look.height, 0), end = frame.At(0, look.height + 0.35f, look.arm);
    {
        CityModel::AsThing thing(model, look.height);
        const Frame3 ground = model.OnDrawnGround(frame, {0.1f, 0.1f});
        thing.SeenNear({.shape = CloseShapeNumber(CloseKind::Post, post),
                        .place = ground.origin,
                        .forward = frame.forward,
                        .size = (top.y - ground.origin.y) / look.height,
                        .detail = 0.012f,
                        .slope = ground.slope});
        model.Beam(frame.At(0, -0.3f, 0), top, 0.075f, steel);
    }
    model.Beam(top, end, 0.055f, steel);
    const Frame3 head{end, frame.forward};
    model.Box(head, {-0.17f, -0.07f, -0.25f}, {0.17f, 0.07f, 0.85f}, steel);
    const float under = -0.09f;
    model.Quad(head.At(0.15f, under, -0.2f), head.At(-0.15f, under, -0.2f), head.At(-0.15f, under, 0.8f),
               head.At(0.15f, under, 0.8f), CityModel::Lit(light * 3.0f));
    const Vec3 bulb = head.At(0, under, 0.3f);
    model.Halo(bulb, 1.5f, light * 0.55f, WorldLook::Lamp);
    model.Halo(bulb, 4.2f, light * 0.07f);
    // The pool lies out on the road, and is warmer than the lamp.
    model.Light(head.At(0, under, 2), light * Vec3(1, 0.66f, 0.34f) * look.strength, look.reach);
    model.Cone(bulb, light, look.height - 0.4f);
}

void AddMast(CityModel& model, const Frame3& mast, Vec3 light) {
    model.Beam(mast.At(0, -0.5f, 0), mast.At(0, 15, 0), 0.18f, CityModel::Painted(0x5A5668));
    for (const float side : {-0.9f, 0.0f, 0.9f}) {
        model.Box(mast, {side - 0.35f, 14.6f, 0.1f}, {side + 0.35f, 15.3f, 0.5f}, CityModel::Lit(light * 2.5f), true);
        model.Halo(mast.At(side, 14.9f, 0.5f), 1.8f, light * 0.5f, WorldLook::Lamp);
    }
}

}  // namespace

void District::BuildLamps() {
    const Vec3 lamps = _plan.Light.Lamps.Rgb(), light = lamps * lamps;
    for (const auto& thing : _things) {
        const Frame3 at{{thing.place.x, _shape.Height(thing.place), thing.place.y}, thing.forward};
        _model.GoTo(thing.place);
        if (thing.kind == ThingKind::Mast) AddMast(_model, at, lamps);
        if (thing.kind != ThingKind::Lamp && thing.kind != ThingKind::CornerLamp) continue;
        const bool isAtCorner = thing.kind == ThingKind::CornerLamp;
        LampLook look = isAtCorner ? LampLook{9, 3.4f, 1.25f, 13.5f} : LampOf(thing.road);
        look.arm += thing.arm;
        if (_shape.EdgeAt(thing.place).kind == EdgeKind::Rock) AddPier(_model, at, 3.2f);
        AddLamp(_model, at, look, isAtCorner ? CornerPost : std::uint32_t(thing.road), light);
    }
    // What the corners' lamps give together in the middle of a junction.
    for (const auto& junction : _roads.Junctions()) _model.Light(junction.position, light * 0.75f, 27);
    // Halfway between two lamps the sky takes over: cool light at both kerbs.
    for (const auto& road : _roads.Roads()) {
        const float spacing = LampSpacing(road.plan->Kind);
        const int count = int(road.length / spacing);
        for (int i = 0; i < count; ++i)
            for (const float side : {-1.0f, 1.0f}) {
                const Vec2 kerb =
                    road.Beside((float(i) + 0.5f) * road.length / float(count) + spacing / 2, road.HalfWidth() * side);
                _model.Light({kerb.x, _shape.Height(kerb) + 3, kerb.y}, {0.03f, 0.12f, 0.26f}, spacing * 0.45f);
            }
    }
    for (const auto& yard : _shape.Yards())
        for (const auto& corner : {Vec2(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
            const Vec2 place = yard.plan->Centre + (corner - 0.5f) * (yard.plan->Size - 6.0f);
            if (_shape.Kerb(place) > 0) continue;
            const Vec2 pool = place + glm::normalize(yard.plan->Centre - place) * 16.0f;
            _model.Light({pool.x, 0, pool.y}, lamps * 1.1f, 36);
            const Vec2 middle = glm::mix(place, yard.plan->Centre, 0.62f);
            _model.Light({middle.x, 0, middle.y}, lamps * 0.5f, 40);
        }
}

}  // namespace cook
