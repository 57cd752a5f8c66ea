#include "cooker/city/Passerby.h"

namespace cook {

void AddPasserby(CityModel& model, const Frame3& at, std::uint32_t chance, bool isRaining) {
    CityModel::AsThing thing(model, 0.12f);
    const CityModel::AsPerson person(model, at.origin);
    static const std::uint32_t coats[] = {0xC8352E, 0xE8A020, 0x2E6A8A, 0x3E7A5A,
                                          0xD8D0C8, 0x6A4A8A, 0x2A2A38, 0xD86A8A};
    static const std::uint32_t skins[] = {0xE8B898, 0xB8805C, 0x7A5040, 0xD8A080};
    static const std::uint32_t hairs[] = {0x2A2024, 0x6A4630, 0x1C1A22, 0xC89A5A};
    const float size = 0.93f + 0.012f * float(chance % 16), step = chance & 16 ? 0.13f : 0.04f;
    const CityModel::Look coat = CityModel::Painted(coats[chance / 32 % 8], 1.2f), dark = CityModel::Painted(0x24222E);
    const CityModel::Look skin = CityModel::Painted(skins[chance / 256 % 4], 1.1f);
    for (const float side : {-1.0f, 1.0f}) {
        Frame3 leg = at;
        leg.origin = at.At(side * 0.09f, 0, side * step);
        model.Drum(leg, 0, 0.78f * size, 0.06f, 0.09f, 3, dark, false);
        model.Cable(at.At(side * 0.21f, 1.37f * size, 0), at.At(side * 0.27f, 0.82f * size, -side * step), 0.055f, coat,
                    at.Way(0.7f, 0, 0.7f));
    }
    // A coat with a waist and shoulders, a head with hair or a cap.
    model.Drum(at, 0.66f * size, 1.02f * size, 0.24f, 0.17f, 4, coat, false);
    model.Drum(at, 1.02f * size, 1.36f * size, 0.17f, 0.24f, 4, coat, false);
    model.Drum(at, 1.36f * size, 1.48f * size, 0.24f, 0.07f, 4, coat, false);
    model.Drum(at, 1.47f * size, 1.66f * size, 0.08f, 0.115f, 4, skin, false);
    model.Drum(at, 1.66f * size, 1.76f * size, 0.125f, 0.07f, 4,
               chance & 1024 ? CityModel::Painted(hairs[chance / 64 % 4]) : coat);
    const bool hasUmbrella = isRaining && chance / 2048 % 4 == 0;
    const auto openUmbrella = [&](int sides) {
        const Vec3 top = at.At(0.16f, 2.2f, 0.06f);
        model.Cable(at.At(0.2f, 1.05f * size, 0.12f), top, 0.02f, dark, at.Way(1, 0, 0));
        Frame3 cover = at;
        cover.origin = top;
        model.Spire(cover, -0.3f, 0, 0.65f, sides, CityModel::Painted(NeonHex[chance / 16384 % 8], 1.1f));
    };
    if (hasUmbrella) openUmbrella(6);

    thing.StandIn();
    model.Drum(at, 0, 0.75f * size, 0.13f, 0.15f, 3, dark, false);
    model.Drum(at, 0.7f * size, 1.45f * size, 0.23f, 0.2f, 3, coat, false);
    model.Drum(at, 1.45f * size, 1.74f * size, 0.1f, 0.11f, 3, skin, false);
    if (hasUmbrella) openUmbrella(4);
}

}  // namespace cook
