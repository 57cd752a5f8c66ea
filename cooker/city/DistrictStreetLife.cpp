// Somebody is always about: parked cars, people, signals, trees and palms. Few triangles each, and all of them baked.
#include "cooker/city/Clock.h"
#include "cooker/city/District.h"
#include "cooker/city/ParkedCar.h"
#include "cooker/city/Passerby.h"
#include "cooker/city/Signal.h"
#include "cooker/city/Stall.h"
#include "cooker/city/Trees.h"

namespace cook {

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
                if (thing.arm > 0) {  // a round bastion carries it, a little higher than the sea wall
                    constexpr float Wall = 1;
                    _model.Drum(at, _plan.WaterHeight - 1 - at.origin.y, Wall, 1.5f, 1.3f, 8,
                                {CityLayer::Stone, Vec3(1.1f), {0, 0}, {1, 0.6f}});
                    foot.y += Wall;
                }
                AddPalm(_model, foot, dice);
                break;
            }
            case ThingKind::Stall:
                AddStall(_model, at, thing.look);
                AddPasserby(_model, {at.At(0.7f, 0, -0.5f), at.forward}, thing.look, false, false);
                break;
            case ThingKind::Planter:
                AddPlanter(_model, at, dice);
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
            // Far from the roads the land is drawn in wide triangles, metres off its shape.
            const float land = LandHeight(place), drawn = _model.GroundAt({place.x, land, place.y}, 40).value_or(land);
            const Frame3 at{{place.x, drawn - 0.6f, place.y}, {0, 1}};
            const auto leaves = CityModel::Painted(isDark ? 0x3E7A68 : 0x6A8A66, 1.1f);
            _model.GoTo(place);
            _model.Spire(at, height * 0.17f, 0, height * 0.14f, 4, leaves);
            _model.Spire(at, height * 0.17f, height, height * 0.14f, 4, leaves);
        }
}

}  // namespace cook
