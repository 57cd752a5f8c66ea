// What gives each place its own face: the sides of the yards, the harbour's boats.
#include <numbers>

#include "cooker/city/District.h"

namespace cook {
namespace {

constexpr float ContainerLength = 12.2f;

void AddContainer(CityModel& model, const Frame3& frame, Vec3 low, Dice& dice, float length = ContainerLength) {
    static const std::uint32_t paints[] = {0xC8452F, 0x2E7F86, 0xE8A020, 0x3A5A9A, 0x8A5A3A, 0xB8B0B4, 0x6A3F70};
    const Vec3 tint = Linear(paints[dice.Below(7)]) * dice.Between(1.5f, 2.2f);
    const Vec3 high = low + Vec3(length, 2.6f, 2.5f);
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
    // Behind the edges that belong to containers they stand in two rows, from one end to the other.
    for (const auto& yard : _shape.Yards()) {
        if (yard.plan->Sides != YardSides::Containers) continue;
        for (int side = 0; side < 4; ++side) {
            const float angle = float(side) * std::numbers::pi_v<float> / 2;
            const Vec2 out(std::sin(angle), std::cos(angle)), aside = RightOf(out);
            const float reach = glm::dot(glm::abs(out), yard.plan->Size) / 2,
                        end = glm::dot(glm::abs(aside), yard.plan->Size) / 2 + 1.2f;
            const auto at = [&](float x, float behind) {
                return yard.plan->Centre + out * (reach + 1.5f + behind) + aside * x;
            };
            const auto isTheirs = [&](float x) {
                return _shape.EdgeAt(at(x, 0)).kind == EdgeKind::Containers && _shape.Wall(at(x, 0)) > 0;
            };
            constexpr float Step = 0.25f, Gap = 0.6f;
            for (float from = -end; from < end; from += Step) {
                float to = from;
                while (to < end && isTheirs(to)) to += Step;
                // As many as fit, a little longer or shorter than usual.
                const int count = int(std::round((to - from) / (ContainerLength + Gap)));
                for (int i = 0; i < 2 * count; ++i) {
                    const int row = i / count;
                    const float each = (to - from) / float(count);
                    const Vec2 place = at(from + each * float(i % count) + Gap / 2, float(row) * 3);
                    _model.GoTo(place);
                    const int stack = 1 + dice.Below(row + 3);
                    for (int level = 0; level < stack; ++level)
                        AddContainer(_model, {{place.x, _shape.Height(place) - 0.1f, place.y}, out},
                                     {dice.Between(-0.15f, 0.15f), float(level) * 2.6f, 0}, dice, each - Gap);
                }
                from = to;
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
