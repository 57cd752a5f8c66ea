#include "cooker/city/Trees.h"

#include "cooker/city/CloseShapes.h"
#include "cooker/city/near/Greenery.h"

namespace cook {

using Look = CityModel::Look;

void AddTree(CityModel& model, Vec3 foot, Dice& dice) {
    const auto kind = std::uint32_t(dice.Below(int(CloseCounts[std::size_t(CloseKind::Tree)])));
    const float size = dice.Between(0.84f, 1.16f), turn = dice.Between(0, 6.2831853f);
    const Frame3 at{foot, {std::sin(turn), std::cos(turn)}};
    const Crown crown = CrownOf(kind);
    const auto add = [&](int around, int down) {
        model.Beam(foot, foot + Vec3(0, TreeHeight * size * 0.55f, 0), 0.125f, CityModel::Painted(0x6A5048));
        crown.Add(model, at, size, around, down);
    };
    CityModel::AsThing thing(model, 0.2f);
    thing.SeenNear({.shape = CloseShapeNumber(CloseKind::Tree, kind),
                    .place = foot,
                    .forward = at.forward,
                    .size = size,
                    .detail = 0.018f});
    add(6, 3);
    thing.StandIn();
    add(4, 2);
}

void AddPalm(CityModel& model, Vec3 foot, Dice& dice) {
    const auto kind = std::uint32_t(dice.Below(int(CloseCounts[std::size_t(CloseKind::Palm)])));
    const float size = dice.Between(0.85f, 1.17f), turn = dice.Between(0, 6.2831853f);
    const Frame3 at{foot, {std::sin(turn), std::cos(turn)}};
    const auto place = [&](Vec3 corner) { return at.At(corner.x * size, corner.y * size, corner.z * size); };
    const auto fans = PalmFansOf(kind);
    CityModel::AsThing thing(model, 0.2f);
    thing.SeenNear({.shape = CloseShapeNumber(CloseKind::Palm, kind),
                    .place = foot,
                    .forward = at.forward,
                    .size = size,
                    .detail = 0.03f});
    const auto bark = CityModel::Painted(0x6A4A48, 1.1f);
    model.Beam(foot - Vec3(0, 0.3f, 0), place(PalmMiddle), 0.17f, bark);
    model.Beam(place(PalmMiddle), place(PalmTop), 0.13f, bark);
    for (int k = 0; const auto& [angle, droop] : fans) {
        const Vec3 out(std::cos(angle), 0, std::sin(angle)), aside(-out.z * 0.42f, 0, out.x * 0.42f);
        const Vec3 bow = PalmTop + out * 1.5f + Up * 0.45f, tip = PalmTop + out * 2.9f - Up * droop;
        const Look leaf = CityModel::Painted(k++ % 2 ? 0x2E7A62 : 0x3C8C6A, 1.1f);
        model.QuadBothSides(place(PalmTop - aside * 0.3f), place(PalmTop + aside * 0.3f), place(bow + aside),
                            place(bow - aside), leaf);
        model.Triangle(place(bow - aside), place(bow + aside), place(tip), leaf);
        model.Triangle(place(bow + aside), place(bow - aside), place(tip), leaf);
    }
    thing.StandIn();
    model.Beam(foot, place(PalmTop), 0.14f, bark);
    for (const auto& [angle, droop] : fans) {
        const Vec3 out(std::cos(angle), 0, std::sin(angle)), aside(-out.z * 0.4f, 0, out.x * 0.4f);
        const Vec3 left = PalmTop + Up * 0.3f - aside, right = left + aside * 2.0f,
                   tip = PalmTop + out * 2.9f - Up * droop;
        const Look leaf = CityModel::Painted(0x358368, 1.1f);
        model.Triangle(place(left), place(right), place(tip), leaf);
        model.Triangle(place(right), place(left), place(tip), leaf);
    }
}

void AddPlanter(CityModel& model, const Frame3& at, Dice& dice) {
    {
        CityModel::AsThing thing(model, 0.3f);
        thing.SeenNear({.shape = CloseShapeNumber(CloseKind::Planter, 0),
                        .place = at.origin,
                        .forward = at.forward,
                        .detail = 0.018f});
        const Look stone{CityLayer::Stone, Vec3(1.2f), {0, 0}, {0.7f, 0.08f}};
        const auto plants = CityModel::Painted(0x3E8A72, 1.1f);
        model.Drum(at, 0, 0.7f, 1.1f, 1.2f, 8, stone, false);
        model.Spire(at, 0.7f, 1.1f, 1.25f, 8, plants);
        thing.StandIn();
        model.Drum(at, 0, 0.7f, 1.1f, 1.2f, 6, stone, false);
        model.Spire(at, 0.7f, 1.1f, 1.25f, 6, plants);
    }
    AddTree(model, at.origin + Vec3(0, 0.6f, 0), dice);
}

}  // namespace cook
