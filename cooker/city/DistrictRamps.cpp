// Ramps to jump from, as high as cars feel them: painted arrows and glowing edges, to be seen from afar.
#include "cooker/city/District.h"
#include "cooker/city/Ramps.h"

namespace cook {

void District::BuildRamps() {
    const auto steel = CityModel::Painted(0x2B2A3D), arrow = CityModel::Lit(Shining(0xFFB21E) * 0.8f),
               edge = CityModel::Lit(Shining(0xFF3D8B) * 1.4f);
    for (const auto& ramp : PlaceRamps(_roads)) {
        const Vec2 along = ramp.direction * Ramp::Length, aside = RightOf(ramp.direction) * Ramp::Width;
        // From the left to the right and from the foot to the lip, both 0 to 1.
        const auto ground = [&](float across, float up) {
            const Vec2 place = ramp.place + aside * (across - 0.5f) + along * (up - 0.5f);
            return Vec3(place.x, _shape.Height(place), place.y);
        };
        const auto deck = [&](float across, float up, float lift = 0) {
            return ground(across, up) + Vec3(0, Ramp::Height * up + lift, 0);
        };
        const Vec3 foot{0, -0.3f, 0};
        _model.GoTo(ramp.place);
        _model.Quad(deck(0, 0), deck(1, 0), deck(1, 1), deck(0, 1), steel);
        _model.Quad(ground(0, 1) + foot, ground(0, 0) + foot, deck(0, 0), deck(0, 1), steel);
        _model.Quad(ground(1, 0) + foot, ground(1, 1) + foot, deck(1, 1), deck(1, 0), steel);
        _model.Quad(ground(1, 1) + foot, ground(0, 1) + foot, deck(0, 1), deck(1, 1), steel);

        constexpr float Paint = 0.02f;
        for (const float up : {0.08f, 0.36f, 0.64f}) {
            _model.Quad(deck(0.12f, up, Paint), deck(0.5f, up + 0.16f, Paint), deck(0.5f, up + 0.28f, Paint),
                        deck(0.12f, up + 0.12f, Paint), arrow);
            _model.Quad(deck(0.5f, up + 0.16f, Paint), deck(0.88f, up, Paint), deck(0.88f, up + 0.12f, Paint),
                        deck(0.5f, up + 0.28f, Paint), arrow);
        }
        for (const float side : {0.0f, 0.97f})
            _model.Quad(deck(side, 0, Paint), deck(side + 0.03f, 0, Paint), deck(side + 0.03f, 1, Paint),
                        deck(side, 1, Paint), edge);
        // Whoever comes from behind sees a barrier.
        const auto back = [&](float across, float up) {
            const Vec2 out = ramp.direction * Paint;
            return ground(across, 1) + Vec3(out.x, Ramp::Height * up, out.y);
        };
        _model.Quad(back(1, 0.9f), back(0, 0.9f), back(0, 1), back(1, 1), edge);
        for (const float side : {0.04f, 0.28f, 0.52f, 0.76f})
            _model.Quad(back(side + 0.12f, 0.1f), back(side, 0.1f), back(side + 0.08f, 0.8f), back(side + 0.2f, 0.8f),
                        arrow);
        for (const float side : {0.0f, 1.0f}) _model.Light(deck(side, 0.7f, 0.4f), Linear(0xFF3D8B) * 0.5f, 8);
    }
}

}  // namespace cook
