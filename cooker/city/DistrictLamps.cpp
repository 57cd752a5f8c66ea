// Street lamps, trees, and what hangs over the roads.
#include <numbers>

#include "cooker/city/District.h"

namespace cook {
namespace {

struct LampLook {
    float spacing, height, arm;
    float behindKerb;
    float strength, reach;  // of what it throws on the ground
};

LampLook LampOf(RoadKind kind) {
    switch (kind) {
        case RoadKind::Quay:
            return {35, 8.5f, 2.8f, 0.7f, 5, 13};
        case RoadKind::Avenue:
            return {30, 8.8f, 3, 0.7f, 1.8f, 14};
        case RoadKind::Street:
            return {25, 7.6f, 2.4f, 0.7f, 1.6f, 13.5f};
        case RoadKind::Lane:
            return {20, 5.2f, 1, 1.1f, 1.25f, 13.5f};
        default:
            return {40, 8, 2.6f, 1.5f, 5, 13.5f};
    }
}

void AddLamp(CityModel& model, const Frame3& frame, const LampLook& look, Vec3 light) {
    const CityModel::AsProps props(model);
    const auto steel = CityModel::Painted(0x4A4858);
    const Vec3 top = frame.At(0, look.height, 0), end = frame.At(0, look.height + 0.35f, look.arm);
    model.Beam(frame.At(0, -0.3f, 0), top, 0.075f, steel);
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
    model.Light(head.At(0, under, 2), light * Vec3(1, 0.78f, 0.5f) * look.strength, look.reach);
    model.Cone(bulb, light, look.height - 0.4f);
}

void AddTree(CityModel& model, Vec3 foot, float height, Vec3 leaves, Dice& dice) {
    const CityModel::AsProps props(model);
    model.Beam(foot, foot + Vec3(0, height * 0.55f, 0), 0.11f, CityModel::Painted(0x6A5048));
    for (int k = 0; k < 3; ++k) {
        const Vec3 centre =
            foot + Vec3(dice.Between(-0.7f, 0.7f), height * (0.62f + 0.15f * float(k)), dice.Between(-0.7f, 0.7f));
        const float radius = height * (0.27f - 0.045f * float(k));
        model.Blob(centre, Vec3(radius, radius * 0.85f, radius), int(dice.Next() & 1023),
                   {CityLayer::Plain, leaves * 2.0f});
    }
}

}  // namespace

void District::BuildLamps() {
    Dice dice(77);
    // One in each corner of a junction, and what they give together in its middle.
    for (const auto& junction : _roads.Junctions()) {
        const Vec2 middle = OnGround(junction.position);
        const Vec3 light = _plan.Light.Lamps.Rgb() * _plan.Light.Lamps.Rgb();
        _model.Light(junction.position, light * 0.75f, 27);
        for (std::size_t k = 0; k < junction.arms.size(); ++k) {
            const auto& next = junction.arms[(k + 1) % junction.arms.size()];
            constexpr float Turn = 2 * std::numbers::pi_v<float>;
            float gap = next.angle - junction.arms[k].angle;
            if (gap <= 0) gap += Turn;
            if (gap < 0.9f) continue;
            const float angle = junction.arms[k].angle + gap / 2;
            const Vec2 out(std::cos(angle), std::sin(angle));
            float distance = 12;
            while (distance < 40 && _shape.Kerb(middle + out * distance) < 0.8f) distance += 0.25f;
            const Vec2 place = middle + out * distance;
            _model.GoTo(place);
            AddLamp(_model, {{place.x, _shape.Height(place), place.y}, -out}, {0, 9, 3.4f, 0.8f, 1.25f, 13.5f}, light);
        }
    }
    for (std::size_t r = 0; r < _roads.Roads().size(); ++r) {
        const auto& road = _roads.Roads()[r];
        const auto look = LampOf(road.plan->Kind);
        const Vec3 light = _plan.Light.Lamps.Rgb() * _plan.Light.Lamps.Rgb();
        const int count = int(road.length / look.spacing);
        for (int i = 0; i < count; ++i) {
            const float along = (float(i) + 0.5f) * road.length / float(count);
            // On alternate sides; in wide streets on both.
            for (const bool isRight : {false, true}) {
                if (road.plan->Kind != RoadKind::Avenue && isRight == (i % 2 == 0)) continue;
                const float lateral = (road.HalfWidth() + look.behindKerb) * (isRight ? 1.0f : -1.0f);
                const Vec2 place = road.Beside(along, lateral);
                // Not in the middle of a junction or of another road.
                if (_shape.Kerb(place) < look.behindKerb - 0.4f) continue;
                const Vec2 inwards = RightOf(road.At(along).direction) * (isRight ? -1.0f : 1.0f);
                _model.GoTo(place);
                AddLamp(_model, {{place.x, _shape.Height(place), place.y}, inwards}, look, light);
            }
            // Halfway to the next lamp the sky takes over: cool light at both kerbs.
            for (const bool isRight : {false, true}) {
                const Vec2 kerb = road.Beside(along + look.spacing / 2, road.HalfWidth() * (isRight ? 1.0f : -1.0f));
                _model.Light({kerb.x, _shape.Height(kerb) + 3, kerb.y}, {0.03f, 0.12f, 0.26f}, look.spacing * 0.45f);
            }
            if (road.plan->Kind != RoadKind::Avenue) continue;
            for (const float shift : {0.33f, 0.66f})
                for (const bool isRight : {false, true}) {
                    const float at = along + shift * look.spacing;
                    const Vec2 place = road.Beside(at, (road.HalfWidth() + 1.6f) * (isRight ? 1.0f : -1.0f));
                    if (_shape.Kerb(place) < 1.2f) continue;
                    _model.GoTo(place);
                    AddTree(_model, {place.x, _shape.Height(place), place.y}, dice.Between(4.8f, 6.6f),
                            Linear(dice.Falls(0.5f) ? 0xE0668E : 0x4A8A6E), dice);
                }
        }
    }
}

}  // namespace cook
