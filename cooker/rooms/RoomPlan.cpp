/*
 * Chooses the looks that surfaces and things are built with, and refuses plans whose cars have too
 * little space. A Covering picks its layer by cladding and repeats the picture by the wall's
 * metres, while Site's helpers give small parts a fixed patch of a layer. Both double plain
 * colours, because that layer is only about half bright.
 */
#include "cooker/rooms/RoomPlan.h"

#include <fmt/format.h>

namespace cook {

CityModel::Look Covering::Look(Vec2 size) const {
    const Vec3 tint = Linear(Tint) * Brightness;
    switch (Of) {
        case Cladding::Paint:
            // One picture covers 4 m, so a wall of 18 m shows it 4.5 times.
            return {RoomLayer::Plain, tint * 2.0f, {0, 0}, size / 4.0f};
        case Cladding::Timber:
            return {RoomLayer::Timber, tint, {0, 0}, size / 5.0f};
        case Cladding::Tiles:
            return {RoomLayer::Tiles, tint, {0, 0}, size / 4.0f};
        case Cladding::Marble:
            return {RoomLayer::Marble, tint, {0, 0}, size / 5.0f};
        case Cladding::Brick:
            return {RoomLayer::Brick, tint, {0, 0}, size / 5.0f};
        case Cladding::RollerDoor:
            // A detail keeps its own part of the picture, so the wall's size does not count here.
            return Site::Picture(Detail::RollerDoor, tint);
        case Cladding::Mosaic:
            return Site::Picture(Detail::Mosaic, tint);
    }
    return {};
}

void RoomPlan::AfterRead() const {
    if (!Car) throw std::runtime_error("a room needs a \"Car\": where the main one stands, which cameras go round");
    const auto refuse = [&](const char* name, const CarSpot& spot, float space) {
        // The distance to the nearest wall along each axis, negative outside: in a room of 18 x 14
        // m a car at [5, 0] has 4 and 7 m, too little for the main one.
        const Vec2 free = Vec2(Size.x, Size.z) * 0.5f - glm::abs(spot.Place);
        if (std::min(free.x, free.y) < space)
            throw std::runtime_error(
                fmt::format("{}: [{}, {}] is less than {} m from a wall", name, spot.Place.x, spot.Place.y, space));
    };
    refuse("Car", *Car, 5);  // cameras need that
    for (const auto& spot : OwnCars) refuse("OwnCars", spot, 1);
    for (const auto& spot : OtherPlayers) refuse("OtherPlayers", spot, 1);
}

void Site::HangFromCeiling(Vec3 place) const {
    model.Beam(place, {place.x, plan.Size.y, place.z}, 0.01f, Painted(Colour::FromHex(0x1E1A26)));
}

CityModel::Look Site::Painted(const Colour& colour, float share) {
    return {RoomLayer::Plain, Linear(colour) * (2 * share), {0, 0}, {0.05f, 0.05f}};
}

CityModel::Look Site::Lit(Vec3 light) { return {RoomLayer::Shine, light, {0, 0}, {0.1f, 0.1f}, true}; }

CityModel::Look Site::Picture(Detail detail, Vec3 tint) {
    auto look = CityModel::Of(detail, tint);
    // CityModel::Of chooses the part of the picture; only the layer is changed, to where rooms
    // keep their details.
    look.layer = RoomLayer::Details;
    return look;
}

}  // namespace cook
