#include "cooker/city/Sights.h"

#include <gtest/gtest.h>

namespace {

using namespace cook;

// A street from west to east, a long wall to its north, and a house and a tower behind that.
TEST(Sights, WhatAWallHidesIsSeenOnlyFromBesideIt) {
    CityModel model({0, -100}, {1000, 900}, 100);
    const auto build = [&](Vec3 low, Vec3 high) {
        model.GoTo((low + high) * 0.5f);
        model.Box({}, low, high, {});
        return SightNumber(std::size_t(int(low.z + 100) / 100 * 10 + int(low.x) / 100), Part::Walls);
    };
    build({20, 0, 110}, {480, 12, 111});
    const int house = build({220, 0, 310}, {240, 6, 330}), tower = build({220, 0, 510}, {240, 150, 530});
    for (auto& chunk : model.chunks)
        for (auto& part : chunk.parts) part.UpdateBounds();
    const auto map = FindSights(model, {0, -100}, {1000, 900},
                                [](Vec2 place) { return std::abs(place.y) < 5 ? std::optional(0.0f) : std::nullopt; });

    const auto sees = [&](Vec3 eye, int thing) {
        const auto seen = map->From(eye);
        return seen.empty() || (seen[std::size_t(thing) / 64] >> thing % 64 & 1);
    };
    EXPECT_FALSE(sees({230, 2, 0}, house));
    EXPECT_TRUE(sees({230, 2, 0}, tower));
    EXPECT_TRUE(sees({900, 2, 0}, house)) << "past the end of the wall";
    EXPECT_TRUE(sees({230, 30, 0}, house)) << "from above";
    EXPECT_TRUE(sees({230, 2, 300}, house)) << "where nobody drives";

    const std::string bytes = map->Write();
    const Owned<SightMap> read(SightMap::Read("sights", bytes));
    EXPECT_EQ(read->Write(), bytes);
    EXPECT_THROW(SightMap::Read("sights", std::string_view(bytes).substr(0, bytes.size() - 8)), AssetError);
}

}  // namespace
