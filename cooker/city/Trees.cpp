#include "cooker/city/Trees.h"

namespace cook {

using Look = CityModel::Look;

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

void AddPlanter(CityModel& model, const Frame3& at, Dice& dice) {
    model.Drum(at, 0, 0.7f, 1.1f, 1.2f, 8, {CityLayer::Stone, Vec3(1.2f), {0, 0}, {0.7f, 0.08f}});
    AddTree(model, at.origin + Vec3(0, 0.6f, 0), dice);
}

}  // namespace cook
