// What gives each place its own face: things that hang across the roads, the sides of the yards, the harbour's boats.
#include <numbers>

#include "cooker/city/District.h"

namespace cook {
namespace {

using Look = CityModel::Look;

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

void AddContainer(CityModel& model, const Frame3& frame, Vec3 low, Dice& dice) {
    static const std::uint32_t paints[] = {0xC8452F, 0x2E7F86, 0xE8A020, 0x3A5A9A, 0x8A5A3A, 0xB8B0B4, 0x6A3F70};
    const Vec3 tint = Linear(paints[dice.Below(7)]) * dice.Between(1.5f, 2.2f);
    const Vec3 high = low + Vec3(12.2f, 2.6f, 2.5f);
    const auto at = [&](float x, float y, float z) { return frame.At(x, y, z); };
    const auto side = CityModel::Of(Detail::ContainerSide, tint), end = CityModel::Of(Detail::ContainerEnd, tint);
    model.Quad(at(low.x, low.y, low.z), at(high.x, low.y, low.z), at(high.x, high.y, low.z), at(low.x, high.y, low.z),
               side);
    model.Quad(at(high.x, low.y, high.z), at(low.x, low.y, high.z), at(low.x, high.y, high.z),
               at(high.x, high.y, high.z), side);
    model.Quad(at(high.x, low.y, low.z), at(high.x, low.y, high.z), at(high.x, high.y, high.z),
               at(high.x, high.y, low.z), end);
    model.Quad(at(low.x, low.y, high.z), at(low.x, low.y, low.z), at(low.x, high.y, low.z), at(low.x, high.y, high.z),
               end);
    model.Quad(at(low.x, high.y, low.z), at(high.x, high.y, low.z), at(high.x, high.y, high.z),
               at(low.x, high.y, high.z), side);
}

void AddBoat(CityModel& model, Vec3 place, float heading, float length, bool isWorking) {
    const Frame3 frame{place, {std::sin(heading), std::cos(heading)}};
    const float wide = length * 0.26f, deck = length * 0.17f;
    const auto hull = CityModel::Painted(isWorking ? 0x2E5A66 : 0xD8D2DC, 1.1f);
    const Vec3 rim[] = {{0, deck * 1.4f, length * 1.1f},
                        {wide, deck, length * 0.3f},
                        {wide * 0.85f, deck * 0.9f, -length},
                        {-wide * 0.85f, deck * 0.9f, -length},
                        {-wide, deck, length * 0.3f}};
    for (std::size_t k = 0; k < 5; ++k) {
        const Vec3 a = rim[k], b = rim[(k + 1) % 5];
        const auto keel = [&](Vec3 p) { return frame.At(p.x * 0.7f, -0.5f, p.z * 0.88f); };
        model.QuadBothSides(keel(a), keel(b), frame.At(b.x, b.y, b.z), frame.At(a.x, a.y, a.z), hull);
    }
    const auto planks = CityModel::Painted(0x9A7A68);
    model.Quad(frame.At(rim[3].x, deck * 0.9f, rim[3].z), frame.At(rim[2].x, deck * 0.9f, rim[2].z),
               frame.At(rim[1].x, deck, rim[1].z), frame.At(rim[4].x, deck, rim[4].z), planks);
    model.Triangle(frame.At(rim[4].x, deck, rim[4].z), frame.At(rim[1].x, deck, rim[1].z),
                   frame.At(0, deck * 1.4f, rim[0].z), planks);
    const float cabin = length * 0.15f;
    model.Box(frame, {-cabin, deck, -length * 0.55f}, {cabin, deck + length * 0.24f, length * 0.05f},
              CityModel::Painted(0xE8E2EA, 1.1f));
    model.Box(frame, {-cabin * 1.02f, deck + length * 0.13f, -length * 0.5f},
              {cabin * 1.02f, deck + length * 0.19f, length * 0.056f}, CityModel::Lit(Shining(0xFFC070) * 1.3f));
    const Vec3 mast = frame.At(0, length * 0.7f, -length * 0.2f);
    model.Beam(frame.At(0, deck, -length * 0.2f), mast, 0.06f, CityModel::Painted(0x8A8490));
    model.Halo(mast, 1.1f, Linear(0xFFD9A0) * 0.9f, WorldLook::Lamp);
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
        const float reach = road.HalfWidth() + (isLane ? 1.1f : 5.8f);
        for (float along = 12; along < road.length - 8; along += every) {
            const auto [middle, direction, ignored] = road.At(along);
            // Only where both sides stand.
            bool isFree = true;
            for (const float side : {-1.0f, 1.0f})
                isFree &= std::abs(_shape.Kerb(road.Beside(along, road.HalfWidth() * side))) < 0.05f &&
                          std::abs(_shape.Kerb(road.Beside(along + 5, road.HalfWidth() * side))) < 0.05f;
            if (!isFree) continue;
            const float height = isLane ? 6.2f : 7.6f + dice.Between(-0.3f, 0.5f), ground = _shape.Height(middle);
            const auto end = [&](float side, float shift) {
                const Vec2 place = road.Beside(along + shift, reach * side);
                return Vec3(place.x, ground + height, place.y);
            };
            const Vec3 from = end(-1, 0), to = end(1, dice.Between(-2, 2));
            _model.GoTo(middle);
            if (isLane && over != Overhead::Sails)  // nothing to hang it on but posts
                for (const Vec3& top : {from, to})
                    _model.Beam(top - Vec3(0, height + 0.5f, 0), top + Vec3(0, 0.3f, 0), 0.09f,
                                CityModel::Painted(0x4A3A40));
            switch (over) {
                case Overhead::Lanterns:
                    HangLine(_model, from, to, 1.2f, isLane ? 5 : 7, [&](Vec3 place, int k) {
                        const std::uint32_t hex = k % 2 ? 0xFF5A3A : 0xFFB43A;
                        const Vec3 light = Shining(hex);
                        const Frame3 lantern{place - Vec3(0, 0.95f, 0), direction};
                        _model.Drum(lantern, 0, 0.35f, 0.22f, 0.42f, 6, CityModel::Lit(light * 1.25f), false);
                        _model.Drum(lantern, 0.35f, 0.75f, 0.42f, 0.2f, 6, CityModel::Lit(light * 1.5f), false);
                        _model.Halo(lantern.At(0, 0.4f, 0), 1.5f, light * 0.35f);
                        if (k % 2) _model.Light(place, light * 0.45f, 9);
                    });
                    break;
                case Overhead::Bulbs:
                    HangLine(_model, from, to, 1.5f, 11, [&](Vec3 place, int) {
                        const Vec3 light = Linear(0xFFD08A);
                        const Frame3 bulb{place - Vec3(0, 0.22f, 0), direction};
                        _model.Drum(bulb, -0.1f, 0.1f, 0.04f, 0.09f, 3, CityModel::Lit(light * 2.2f), false);
                        _model.Halo(bulb.origin, 0.7f, light * 0.5f, WorldLook::Lamp);
                    });
                    _model.Light({middle.x, ground, middle.y}, Linear(0xFFC07A) * 0.35f, 9);
                    break;
                case Overhead::Bunting:
                    HangLine(_model, from, to, 1.1f, 14, [&](Vec3 place, int k) {
                        const Vec3 aside = glm::normalize(to - from) * 0.36f;
                        const Look flag = CityModel::Painted(NeonHex[std::size_t(k * 3) % 8], 1.2f);
                        _model.Triangle(place + aside, place - aside, place - Vec3(0, 0.85f, 0), flag);
                        _model.Triangle(place - aside, place + aside, place - Vec3(0, 0.85f, 0), flag);
                    });
                    break;
                case Overhead::Sails: {
                    // A cloth from one side to two places on the other.
                    const bool isLeft = dice.Falls(0.5f);
                    const Vec3 tip = end(isLeft ? -1 : 1, 0) + Vec3(0, 1.6f, 0), a = end(isLeft ? 1 : -1, -4),
                               b = end(isLeft ? 1 : -1, 4);
                    static const std::uint32_t cloths[] = {0xE8D8B8, 0xC8452F, 0x2E8C88, 0xE0B060};
                    const Look cloth = CityModel::Painted(cloths[dice.Below(4)], 1.3f);
                    _model.Triangle(tip, a, b, cloth), _model.Triangle(tip, b, a, cloth);
                    for (const Vec3& top : {tip, a, b})
                        _model.Beam(top - Vec3(0, height + 2, 0), top, 0.09f, CityModel::Painted(0x6A5048));
                    _model.Halo((tip + a + b) / 3.0f - Vec3(0, 0.8f, 0), 1.6f, Linear(0xFFC07A) * 0.3f);
                    _model.Light({middle.x, ground, middle.y}, Linear(0xFFB066) * 0.5f, 10);
                    break;
                }
                case Overhead::Pipes:
                    for (int k = 0; k < 2; ++k) {
                        const Vec3 shift =
                            Vec3(direction.x, 0, direction.y) * (float(k) * 1.1f) + Vec3(0, float(k) * 0.4f, 0);
                        _model.Beam(from + shift, to + shift, 0.32f - 0.1f * float(k),
                                    CityModel::Painted(k ? 0xB86A3A : 0x7A7480, 1.2f));
                    }
                    for (int puff = 0; puff < 4; ++puff)
                        _model.Halo(glm::mix(from, to, 0.3f) + Vec3(float(puff) * 0.5f, float(puff) * 1.1f, 0),
                                    1.6f + float(puff) * 0.7f, Vec3(0.07f, 0.055f, 0.08f) * (1 - float(puff) * 0.2f));
                    _model.Light({middle.x, ground, middle.y}, Neon(1) * 0.5f, 11);
                    _model.Halo(from, 0.8f, Linear(0xFF6A3A) * 0.8f, WorldLook::Lamp);
                    break;
                case Overhead::Nothing:
                    break;
            }
        }
    }
}

void District::BuildYards() {
    Dice dice(17);
    for (const auto& thing : _things) {
        if (thing.kind != ThingKind::Containers) continue;
        _model.GoTo(thing.place);
        const int stack = 1 + dice.Below(3);
        for (int level = 0; level < stack; ++level)
            AddContainer(_model, {{thing.place.x, _shape.Height(thing.place) - 0.1f, thing.place.y}, thing.forward},
                         {-6.1f + dice.Between(-0.15f, 0.15f), float(level) * 2.6f, -1.25f}, dice);
    }
    for (const auto& yard : _shape.Yards()) {
        if (yard.plan->Sides != YardSides::Containers) continue;
        for (int side = 0; side < 4; ++side) {
            const float angle = float(side) * std::numbers::pi_v<float> / 2;
            const Vec2 out(std::sin(angle), std::cos(angle)), aside = RightOf(out);
            const float reach = glm::dot(glm::abs(out), yard.plan->Size) / 2,
                        half = glm::dot(glm::abs(aside), yard.plan->Size) / 2;
            for (int deep = 0; deep < 2; ++deep)
                for (float x = -half; x < half - 8; x += 12.8f) {
                    const Vec2 place = yard.plan->Centre + out * (reach + 1.5f + float(deep) * 3) + aside * x;
                    const Vec2 middle = place + aside * 6.0f + out * 1.2f;
                    if (_shape.Wall(middle) < 0.5f || _shape.Kerb(middle) < 1.3f) continue;
                    _model.GoTo(middle);
                    const int stack = 1 + dice.Below(deep + 3);
                    for (int level = 0; level < stack; ++level)
                        AddContainer(_model, {{place.x, _shape.Height(yard.plan->Centre) - 0.1f, place.y}, out},
                                     {dice.Between(-0.15f, 0.15f), float(level) * 2.6f, 0}, dice);
                }
        }
    }
}

void District::BuildHarbour() {
    Dice dice(33);
    for (int k = 0; k < 46; ++k) {
        const Vec2 place(dice.Between(_roads.Low().x, _roads.High().x),
                         dice.Between(_roads.Low().y - 220, _roads.High().y));
        const float out = _shape.Sea(place);
        if (out < 26 || out > 260) continue;
        bool isFree = true;
        for (const auto& landmark : _plan.Landmarks)
            isFree &= glm::distance(landmark.Centre, place) > glm::length(landmark.Size) / 2 + 40;
        if (!isFree) continue;
        _model.GoTo(place);
        AddBoat(_model, {place.x, _plan.WaterHeight, place.y}, dice.Between(0, 6.28f), dice.Between(4.5f, 11),
                k % 3 == 0);
    }
}

}  // namespace cook
