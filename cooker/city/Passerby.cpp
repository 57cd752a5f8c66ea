#include "cooker/city/Passerby.h"

#include "cooker/city/CloseShapes.h"
#include "cooker/city/near/People.h"

namespace cook {

void AddPasserby(CityModel& model, const Frame3& at, std::uint32_t chance, bool isRaining, bool talks) {
    struct Cloth {
        std::uint32_t coat, seconds[3];  // what goes with it
    };
    static const Cloth cloths[] = {
        {0xC8352E, {0xF2E6D4, 0x2E4A7A, 0xE8A020}}, {0xE8A020, {0x3A4A8A, 0xF2E6D4, 0x1F6A6A}},
        {0x2E6A8A, {0xF2E6D4, 0xE8A020, 0xE07038}}, {0x3E7A5A, {0xF2E6D4, 0xE8A020, 0xD8486A}},
        {0xD8D0C8, {0xC8352E, 0x3A5C9A, 0x1FA89A}}, {0x6A4A8A, {0xE8A020, 0xF2E6D4, 0x1FA89A}},
        {0x2A2A38, {0xD8486A, 0xF2E6D4, 0xE8A020}}, {0xD86A8A, {0x3A4A8A, 0xF2E6D4, 0x1FA89A}}};
    static const std::uint32_t skins[] = {0xE8B898, 0xB8805C, 0x7A5040, 0xD8A080};
    static const std::uint32_t hairs[] = {0x2A2024, 0x6A4630, 0x1C1A22, 0xC89A5A};
    static const std::uint32_t trousers[] = {0x2E3A5A, 0x2A2832, 0x5A4A48, 0x3E4A46};
    Dice dice(chance);
    const bool hasUmbrella = isRaining && !talks && chance / 2048 % 4 == 0;
    const Doing doing = hasUmbrella ? Doing::HoldsUmbrella : talks ? Doing::Talks : Doing::Waits;
    const CloseKind kind = hasUmbrella ? CloseKind::UmbrellaHolder : talks ? CloseKind::Talker : CloseKind::Passerby;
    const auto which = std::uint32_t(dice.Below(int(CloseCounts[std::size_t(kind)])));
    const auto& cloth = cloths[CoatOf(chance)];
    // Umbrellas match what else is bright on them.
    const std::uint32_t second = hasUmbrella ? NeonHex[chance / 16384 % 8] : cloth.seconds[dice.Below(3)],
                        legs = trousers[dice.Below(4)], hair = hairs[chance / 64 % 4], face = skins[chance / 256 % 4];
    const float size = 0.93f + 0.012f * float(chance % 16), hem = HemOf(doing, which);

    CityModel::AsThing thing(model, 0.12f);
    thing.SeenNear({.shape = CloseShapeNumber(kind, which),
                    .place = at.origin,
                    .forward = at.forward,
                    .size = size,
                    .detail = 0.012f,
                    .paints = {cloth.coat, second, face, hair, legs},
                    .slope = at.slope,
                    .stepsAside = 1});
    const CityModel::AsPerson person(model, at.origin);
    const CityModel::Look coat = CityModel::Painted(cloth.coat, 1.2f), dark = CityModel::Painted(legs, 0.9f);
    CityModel::Look skin = CityModel::Painted(face, 1.1f);
    skin.isSkin = true;
    for (const float side : {-1.0f, 1.0f}) {
        Frame3 leg = at;
        leg.origin = at.At(side * 0.085f, 0, side * 0.03f);
        model.Drum(leg, 0, (hem + 0.04f) * size, 0.075f, 0.085f, 3, dark, false);
        model.Cable(at.At(side * 0.2f, 1.36f * size, 0), at.At(side * 0.26f, 0.84f * size, 0.02f), 0.055f, coat,
                    at.Way(0.7f, 0, 0.7f));
    }
    // A coat with a waist and shoulders, a head with hair or a hat.
    model.Drum(at, hem * size, 1.02f * size, 0.23f, 0.18f, 4, coat, false);
    model.Drum(at, 1.02f * size, 1.34f * size, 0.18f, 0.22f, 4, coat, false);
    model.Drum(at, 1.34f * size, 1.47f * size, 0.22f, 0.07f, 4, coat, false);
    model.Drum(at, 1.47f * size, 1.66f * size, 0.08f, 0.115f, 4, skin, false);
    model.Drum(at, 1.66f * size, 1.76f * size, 0.125f, 0.07f, 4,
               CityModel::Painted(WearsHat(doing, which) ? second : hair));
    const auto openUmbrella = [&](int sides) {
        const Vec3 top = at.At(0.16f * size, UmbrellaTop * size, 0.08f * size);
        model.Cable(at.At(0.2f, 1.05f * size, 0.12f), top, 0.02f, dark, at.Way(1, 0, 0));
        Frame3 cover = at;
        cover.origin = top;
        model.Spire(cover, -0.3f * size, 0, 0.65f * size, sides, CityModel::Painted(second, 1.1f));
    };
    if (hasUmbrella) openUmbrella(6);

    thing.StandIn();
    model.Drum(at, 0, 0.75f * size, 0.13f, 0.15f, 3, dark, false);
    model.Drum(at, 0.7f * size, 1.45f * size, 0.23f, 0.2f, 3, coat, false);
    model.Drum(at, 1.45f * size, 1.74f * size, 0.1f, 0.11f, 3, skin, false);
    if (hasUmbrella) openUmbrella(4);
}

}  // namespace cook
