// Suspension bridges: their lamps and cables are what one sees of the far shore.
#include "cooker/city/District.h"

namespace cook {

void District::BuildBridges() {
    constexpr float Towers[] = {0.3f, 0.72f}, HalfWidth = 8, Thick = 2.4f;
    const auto steel = CityModel::Painted(0x8E7FA8, 1.2f), cable = CityModel::Painted(0x5A4E78, 1.2f);
    for (const auto& plan : _plan.Bridges) {
        const Vec2 way = plan.To - plan.From, ahead = glm::normalize(way);
        const float length = glm::length(way), top = plan.Towers, deck = plan.Deck;
        const auto at = [&](float along, float aside, float height) {
            const Vec2 place = plan.From + way * along + RightOf(ahead) * aside;
            return Vec3(place.x, _plan.WaterHeight + height, place.y);
        };
        const auto frameAt = [&](float along) { return Frame3{at(along, 0, 0), ahead}; };
        // From tower to tower, and down to the deck's ends.
        const auto cableHeight = [&](float along) {
            const auto hang = [&](float from, float to, float end, float other, float sag) {
                const float t = (along - from) / (to - from);
                return glm::mix(end, other, t) - sag * 4 * t * (1 - t);
            };
            if (along < Towers[0]) return hang(0, Towers[0], deck + 1, top, 9);
            if (along > Towers[1]) return hang(Towers[1], 1, top, deck + 1, 9);
            return hang(Towers[0], Towers[1], top, top, top - deck - 4);
        };
        constexpr int Pieces = 48;
        for (int i = 0; i < Pieces; ++i) {
            const float from = float(i) / Pieces, to = float(i + 1) / Pieces;
            _model.GoTo(at(from, 0, 0));
            if (i % 4 == 0)
                _model.Box(frameAt(from), {-HalfWidth, deck - Thick, 0}, {HalfWidth, deck, length * 4 / Pieces}, steel,
                           true);
            for (const float side : {-HalfWidth, HalfWidth}) {
                _model.Cable(at(from, side, cableHeight(from)), at(to, side, cableHeight(to)), 0.35f, cable);
                _model.Cable(at(from, side, deck), at(from, side, cableHeight(from)), 0.07f, cable,
                             Vec3(ahead.x, 0, ahead.y));
            }
            const Vec3 lamp = Linear(0xFFC48A);
            _model.Halo(at(from, -HalfWidth, cableHeight(from) + 0.6f), 1.5f, lamp * 0.8f, WorldLook::Lamp);
            if (i % 2) _model.Halo(at(from, HalfWidth, deck + 7), 1.8f, lamp * 0.6f, WorldLook::Lamp);
        }
        for (const float along : Towers) {
            const Frame3 frame = frameAt(along);
            _model.GoTo(frame.origin);
            for (const float side : {-HalfWidth, HalfWidth}) {
                _model.Beam(frame.At(side * 1.25f, -4, 0), frame.At(side, top + 2, 0), 2, steel);
                _model.Halo(frame.At(side, top + 4, 0), 3, Vec3(1.5f, 0.14f, 0.1f), WorldLook::Lamp);
            }
            for (const float height : {deck - 4, deck + (top - deck) * 0.5f, top - 3})
                _model.Box(frame, {-HalfWidth, height, -1.5f}, {HalfWidth, height + 4, 1.5f}, steel, true);
        }
        for (const float along : {0.06f, 0.18f, 0.83f, 0.94f})
            _model.Box(frameAt(along), {-HalfWidth * 0.8f, -3, -3}, {HalfWidth * 0.8f, deck - Thick, 3}, steel);
    }
}

}  // namespace cook
