// What hangs across the roads: lanterns, bulbs, bunting, sails and pipes.
#include "cooker/city/District.h"

namespace cook {
namespace {

// A line that sags between two fronts, with something at each of its points.
template<class Hang>
void HangLine(CityModel& model, Vec3 from, Vec3 to, float sag, int count, Hang&& hang) {
    Vec3 last = from;
    for (int k = 1; k <= count; ++k) {
        const float t = float(k) / float(count);
        const Vec3 next = glm::mix(from, to, t) - Vec3(0, sag * 4 * t * (1 - t), 0);
        if (k < count) hang(next, k);
        if (k % 2 && k < count) continue;  // half as many pieces look the same
        model.Cable(last, next, 0.02f, CityModel::Painted(0x1E1A26));
        last = next;
    }
}

// From one side of a road to the other.
struct Span {
    const Road& road;
    float along, reach;  // from the road's middle to either end
    float ground, height;
    Vec3 from{0}, to{0};

    Vec3 End(float side, float shift) const {
        const Vec2 place = road.Beside(along + shift, reach * side);
        return {place.x, ground + height, place.y};
    }
    Vec2 Direction() const { return road.At(along).direction; }
    void Light(CityModel& model, Vec3 light, float radius) const {
        const Vec2 middle = road.At(along).position;
        model.Light({middle.x, ground, middle.y}, light, radius);
    }
};

void HangLanterns(CityModel& model, const Span& span, int count) {
    HangLine(model, span.from, span.to, 1.2f, count, [&](Vec3 place, int k) {
        const Vec3 light = Shining(k % 2 ? 0xFF5A3A : 0xFFB43A);
        const Frame3 lantern{place - Vec3(0, 0.95f, 0), span.Direction()};
        model.Drum(lantern, 0, 0.35f, 0.22f, 0.42f, 6, CityModel::Lit(light * 1.25f), false);
        model.Drum(lantern, 0.35f, 0.75f, 0.42f, 0.2f, 6, CityModel::Lit(light * 1.5f), false);
        model.Halo(lantern.At(0, 0.4f, 0), 1.5f, light * 0.35f);
        if (k % 2) model.Light(place, light * 0.45f, 9);
    });
}

void HangBulbs(CityModel& model, const Span& span) {
    HangLine(model, span.from, span.to, 1.5f, 11, [&](Vec3 place, int) {
        const Vec3 light = Linear(0xFFD08A);
        const Frame3 bulb{place - Vec3(0, 0.22f, 0), span.Direction()};
        model.Drum(bulb, -0.1f, 0.1f, 0.04f, 0.09f, 3, CityModel::Lit(light * 2.2f), false);
        model.Halo(bulb.origin, 0.7f, light * 0.5f, WorldLook::Lamp);
    });
    span.Light(model, Linear(0xFFC07A) * 0.35f, 9);
}

void HangBunting(CityModel& model, const Span& span) {
    HangLine(model, span.from, span.to, 1.1f, 14, [&](Vec3 place, int k) {
        const Vec3 aside = glm::normalize(span.to - span.from) * 0.36f;
        const auto flag = CityModel::Painted(NeonHex[std::size_t(k * 3) % 8], 1.2f);
        model.Triangle(place + aside, place - aside, place - Vec3(0, 0.85f, 0), flag);
        model.Triangle(place - aside, place + aside, place - Vec3(0, 0.85f, 0), flag);
    });
}

// A cloth from one side to two places on the other.
void StretchSail(CityModel& model, const Span& span, Dice& dice) {
    const float side = dice.Falls(0.5f) ? -1 : 1;
    const Vec3 tip = span.End(side, 0) + Vec3(0, 1.6f, 0), a = span.End(-side, -4), b = span.End(-side, 4);
    static const std::uint32_t cloths[] = {0xE8D8B8, 0xC8452F, 0x2E8C88, 0xE0B060};
    const auto cloth = CityModel::Painted(cloths[dice.Below(4)], 1.3f);
    model.Triangle(tip, a, b, cloth), model.Triangle(tip, b, a, cloth);
    for (const Vec3& top : {tip, a, b})
        model.Beam(top - Vec3(0, span.height + 2, 0), top, 0.09f, CityModel::Painted(0x6A5048));
    model.Halo((tip + a + b) / 3.0f - Vec3(0, 0.8f, 0), 1.6f, Linear(0xFFC07A) * 0.3f);
    span.Light(model, Linear(0xFFB066) * 0.5f, 10);
}

// Two of them, and one leaks.
void LayPipes(CityModel& model, const Span& span) {
    const Vec2 direction = span.Direction();
    for (int k = 0; k < 2; ++k) {
        const Vec3 shift = Vec3(direction.x, 0, direction.y) * (float(k) * 1.1f) + Vec3(0, float(k) * 0.4f, 0);
        model.Beam(span.from + shift, span.to + shift, 0.32f - 0.1f * float(k),
                   CityModel::Painted(k ? 0xB86A3A : 0x7A7480, 1.2f));
    }
    for (int puff = 0; puff < 4; ++puff)
        model.Halo(glm::mix(span.from, span.to, 0.3f) + Vec3(float(puff) * 0.5f, float(puff) * 1.1f, 0),
                   1.6f + float(puff) * 0.7f, Vec3(0.07f, 0.055f, 0.08f) * (1 - float(puff) * 0.2f));
    span.Light(model, Neon(1) * 0.5f, 11);
    model.Halo(span.from, 0.8f, Linear(0xFF6A3A) * 0.8f, WorldLook::Lamp);
}

bool HasBothKerbs(const GroundShape& shape, const Road& road, float along) {
    return std::ranges::all_of(std::array{-1.0f, 1.0f}, [&](float side) {
        return std::abs(shape.Kerb(road.Beside(along, road.HalfWidth() * side))) < 0.05f;
    });
}

}  // namespace

void District::BuildOverheads() {
    const CityModel::AsProps props(_model);
    Dice dice(91);
    for (const auto& road : _roads.Roads()) {
        const Overhead over = road.plan->Over;
        if (over == Overhead::Nothing) continue;
        const bool isLane = road.plan->Kind == RoadKind::Lane;
        const float every = over == Overhead::Sails ? 13.0f : over == Overhead::Pipes ? 34.0f : isLane ? 24.0f : 17.0f;
        for (float along = 12; along < road.length - 8; along += every) {
            if (!HasBothKerbs(_shape, road, along) || !HasBothKerbs(_shape, road, along + 5)) continue;
            const Vec2 middle = road.At(along).position;
            const float height = isLane ? 6.2f : 7.6f + dice.Between(-0.3f, 0.5f);
            Span span{road, along, road.HalfWidth() + (isLane ? 1.1f : 5.8f), _shape.Height(middle), height};
            span.from = span.End(-1, 0), span.to = span.End(1, dice.Between(-2, 2));
            _model.GoTo(middle);
            if (isLane && over != Overhead::Sails)  // nothing to hang it on but posts
                for (const Vec3& top : {span.from, span.to})
                    _model.Beam(top - Vec3(0, height + 0.5f, 0), top + Vec3(0, 0.3f, 0), 0.09f,
                                CityModel::Painted(0x4A3A40));
            switch (over) {
                case Overhead::Lanterns:
                    HangLanterns(_model, span, isLane ? 5 : 7);
                    break;
                case Overhead::Bulbs:
                    HangBulbs(_model, span);
                    break;
                case Overhead::Bunting:
                    HangBunting(_model, span);
                    break;
                case Overhead::Sails:
                    StretchSail(_model, span, dice);
                    break;
                case Overhead::Pipes:
                    LayPipes(_model, span);
                    break;
                case Overhead::Nothing:
                    break;
            }
        }
    }
}

}  // namespace cook
