// Somebody is always about: parked cars, people, signals, trees and palms. Few triangles each, and all of them baked.
#include "cooker/city/Clock.h"
#include "cooker/city/District.h"
#include "cooker/city/ParkedCar.h"
#include "cooker/city/Passerby.h"
#include "cooker/city/Signal.h"

namespace cook {
namespace {

using Look = CityModel::Look;

// A counter with goods under a striped cloth, a lamp, and whoever sells.
void AddStall(CityModel& model, const Frame3& at, std::uint32_t chance) {
    const Look wood = CityModel::Of(Detail::Slats, Vec3(0.7f)), post = CityModel::Painted(0x5A4A50);
    model.Box(at, {-1.9f, 0, 0.2f}, {1.9f, 0.95f, 1.2f}, wood);
    for (int k = 0; k < 3; ++k) {
        const float x = -1.75f + 1.2f * float(k);
        model.Box(at, {x, 0.95f, 0.3f}, {x + 1.1f, 1.15f, 1.1f},
                  CityModel::Painted(NeonHex[(chance + std::uint32_t(k)) % 8], 0.8f));
    }
    for (const float x : {-1.95f, 1.95f})
        for (const float z : {-1.3f, 1.3f})
            model.Cable(at.At(x, 0, z), at.At(x, 2.4f, z), 0.05f, post, at.Way(0.7f, 0, 0.7f));
    const std::uint32_t cloth = NeonHex[chance / 8 % 4 * 2];
    for (int stripe = 0; stripe < 3; ++stripe) {
        const float x = -2.2f + 1.46f * float(stripe);
        const Look look = CityModel::Painted(stripe % 2 ? 0xF0E6DA : cloth, 1.1f);
        for (const float side : {-1.0f, 1.0f})
            model.QuadBothSides(at.At(x, 2.35f, side * 1.6f), at.At(x + 1.46f, 2.35f, side * 1.6f),
                                at.At(x + 1.46f, 3.05f, 0), at.At(x, 3.05f, 0), look);
    }
    const Vec3 light = Linear(0xFFB45E);
    model.Halo(at.At(0, 2.2f, 0.6f), 1.1f, light * 0.9f, WorldLook::Lamp);
    model.Light(at.At(0, 0, 1.8f), light * 0.9f, 7);
    Frame3 seller = at;
    seller.origin = at.At(0.7f, 0, -0.5f);
    AddPasserby(model, seller, chance, false, false);
}

void AddTree(CityModel& model, Vec3 foot, Dice& dice) {
    CityModel::AsThing thing(model, 0.2f);
    const float height = dice.Between(4.8f, 6.6f);
    const Vec3 leaves = Linear(dice.Falls(0.5f) ? 0xE0668E : 0x4A8A6E);
    const auto addTrunk = [&] {
        model.Beam(foot, foot + Vec3(0, height * 0.55f, 0), 0.11f, CityModel::Painted(0x6A5048));
    };
    struct Crown {
        Vec3 centre;
        float radius;
        int seed;
    } crowns[3];
    const auto addCrowns = [&](int around, int down) {
        for (const auto& [centre, radius, seed] : crowns)
            model.Blob(centre, Vec3(radius, radius * 0.85f, radius), seed, CityModel::Of(Detail::Leaves, leaves * 2.4f),
                       around, down);
    };
    for (int k = 0; k < 3; ++k) {
        const float aside = dice.Between(-0.7f, 0.7f), ahead = dice.Between(-0.7f, 0.7f);
        crowns[k] = {foot + Vec3(aside, height * (0.62f + 0.15f * float(k)), ahead),
                     height * (0.27f - 0.045f * float(k)), int(dice.Next() & 1023)};
    }
    addTrunk(), addCrowns(6, 3);
    thing.StandIn();
    addTrunk(), addCrowns(4, 2);
}

void AddPalm(CityModel& model, Vec3 foot, Dice& dice) {
    const float height = dice.Between(6.5f, 9), lean = dice.Between(0, 6.28f);
    const Vec3 bend(std::cos(lean) * 0.7f, 0, std::sin(lean) * 0.7f);
    const Vec3 middle = foot + Vec3(0, height * 0.55f, 0) + bend * 0.3f, top = foot + Vec3(0, height, 0) + bend;
    const auto bark = CityModel::Painted(0x6A4A48, 1.1f);
    model.Beam(foot - Vec3(0, 0.3f, 0), middle, 0.17f, bark);
    model.Beam(middle, top, 0.13f, bark);
    constexpr int Leaves = 8;
    for (int k = 0; k < Leaves; ++k) {
        const float angle = lean + (float(k) + dice.Between(-0.25f, 0.25f)) * 6.2831853f / Leaves;
        const Vec3 out(std::cos(angle), 0, std::sin(angle)), aside(-out.z * 0.42f, 0, out.x * 0.42f);
        const float droop = dice.Between(0.7f, 1.5f);
        const Vec3 bow = top + out * 1.5f + Vec3(0, 0.45f, 0), tip = top + out * 2.9f - Vec3(0, droop, 0);
        const Look leaf = CityModel::Painted(k % 2 ? 0x2E7A62 : 0x3C8C6A, 1.1f);
        model.QuadBothSides(top - aside * 0.3f, top + aside * 0.3f, bow + aside, bow - aside, leaf);
        model.Triangle(bow - aside, bow + aside, tip, leaf), model.Triangle(bow + aside, bow - aside, tip, leaf);
    }
}

}  // namespace

void District::BuildStreetLife() {
    Dice dice(78);
    for (const auto& thing : _things) {
        const float pavement = _shape.Kerb(thing.place) > 0 ? _shape.PavementStep(thing.place) : 0;
        const Frame3 at{{thing.place.x, _shape.Height(thing.place) + pavement, thing.place.y}, thing.forward};
        _model.GoTo(thing.place);
        const bool isSmall =
            thing.kind == ThingKind::Car || thing.kind == ThingKind::Person || thing.kind == ThingKind::Stall;
        const CityModel::AsProps props(_model, isSmall ? Part::Life : Part::Props);
        switch (thing.kind) {
            case ThingKind::Car:
                AddParkedCar(_model, _model.OnDrawnGround(at, {0.8f, 1.5f}), thing.look);
                break;
            case ThingKind::Person:
                AddPasserby(_model, _model.OnDrawnGround(at, {0.2f, 0.2f}), thing.look, _plan.Light.WetAmount > 0.5f,
                            thing.talks);
                break;
            case ThingKind::Signal:
                AddSignal(_model, at, thing, 3.6f + thing.arm);
                break;
            case ThingKind::Tree:
                AddTree(_model, at.origin, dice);
                break;
            case ThingKind::Palm: {
                Vec3 foot = at.origin;
                if (thing.arm > 0) {  // a round bastion of the sea wall carries it
                    constexpr float Wall = 0.95f;
                    _model.Drum(at, _plan.WaterHeight - 1 - at.origin.y, Wall, 1.5f, 1.3f, 8,
                                {CityLayer::Stone, Vec3(1.1f), {0, 0}, {1, 0.6f}});
                    foot.y += Wall;
                }
                AddPalm(_model, foot, dice);
                break;
            }
            case ThingKind::Stall:
                AddStall(_model, at, thing.look);
                break;
            case ThingKind::Planter:
                _model.Drum(at, 0, 0.7f, 1.1f, 1.2f, 8, {CityLayer::Stone, Vec3(1.2f), {0, 0}, {0.7f, 0.08f}});
                AddTree(_model, at.origin + Vec3(0, 0.6f, 0), dice);
                _model.Halo(at.At(0, 0.9f, 1.1f), 0.6f, _plan.Light.Lamps.Rgb() * 0.8f, WorldLook::Lamp);
                _model.Light(at.origin, _plan.Light.Lamps.Rgb() * 0.8f, 9);
                break;
            case ThingKind::Clock:
                BuildClockBoard(_model, _shape, thing);
                break;
            case ThingKind::Lamp:  // stand with the light and the edges
            case ThingKind::CornerLamp:
            case ThingKind::Mast:
            case ThingKind::Containers:
                break;
        }
    }
}

// Cypresses on the slopes beside the mountain's roads: eight triangles each, seen from afar.
void District::BuildTrees() {
    if (_plan.Town.Walls != WallStyle::Plaster) return;
    constexpr float Spacing = 13;
    Dice dice(515);
    const auto isBuilt = [&](Vec2 place) {
        return std::ranges::any_of(_model.footprints, [&](const auto& corners) {
            return glm::distance((corners[0] + corners[2]) * 0.5f, place) <
                   glm::distance(corners[0], corners[2]) / 2 + 2;
        });
    };
    for (float y = _roads.Low().y; y < _roads.High().y; y += Spacing)
        for (float x = _roads.Low().x; x < _roads.High().x; x += Spacing) {
            const Vec2 place(x + dice.Between(-5, 5), y + dice.Between(-5, 5));
            const float height = dice.Between(5, 10), wall = _shape.Wall(place);
            const bool isDark = dice.Falls(0.7f);
            const EdgeKind edge = _shape.EdgeAt(place).kind;
            const bool isRock = edge == EdgeKind::Rock;
            if (edge != EdgeKind::GuardRail && edge != EdgeKind::LowWall && !isRock) continue;
            if (wall < (isRock ? 19 : 4) || wall > 50 || _shape.Sea(place) > -5 || isBuilt(place)) continue;
            const Frame3 at{{place.x, LandHeight(place) - 0.6f, place.y}, {0, 1}};
            const Look leaves = CityModel::Painted(isDark ? 0x3E7A68 : 0x6A8A66, 1.1f);
            _model.GoTo(place);
            _model.Spire(at, height * 0.17f, 0, height * 0.14f, 4, leaves);
            _model.Spire(at, height * 0.17f, height, height * 0.14f, 4, leaves);
        }
}

}  // namespace cook
