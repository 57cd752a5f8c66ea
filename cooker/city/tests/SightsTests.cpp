/*
 * Checks how a city model is cut into pieces and what a sight map says can be seen from a street.
 * Both tests put shapes into a CityModel and cut it first, because the bounds and sight numbers
 * they use belong to the cut model. The second then asks for the sights from several eyes, and at
 * last writes the map, reads it back and compares the bytes.
 */
#include "cooker/city/Sights.h"

#include "cooker/city/Pieces.h"

#include <gtest/gtest.h>

namespace {

using namespace cook;

TEST(Pieces, HoldEverythingApartByPlaceAndDirection) {
    CityModel model({0, 0}, {100, 100}, 100);
    for (int i = 0; i < 60; ++i) model.Box({{float(i), 0, 50}, {0, 1}}, {0, 0, 0}, {0.8f, 3, 0.8f}, {});
    model.Halo({50, 5, 50}, 4, Vec3(1));
    const auto& walls = model.chunks[0].parts[std::size_t(Part::Walls)];
    const std::size_t before = walls.indices.size();
    CutIntoPieces(model);
    EXPECT_EQ(walls.indices.size(), before);
    // The pieces must follow one another in the index list, so a gap or an overlap between two of
    // them breaks this chain.
    std::size_t next = 0;
    for (const auto& piece : walls.pieces) {
        EXPECT_EQ(piece.indices.first, next);
        next += piece.indices.count;
        EXPECT_LE(piece.indices.count, 48 * 3);
        EXPECT_LT(piece.bounds.Size().x, 31);
    }
    EXPECT_EQ(next, before);
    const auto& halo = model.chunks[0].parts[std::size_t(Part::Halos)].pieces.at(0);
    EXPECT_EQ(halo.bounds, (Bounds{{46, 1, 46}, {54, 9, 54}}));
}

// A street from west to east, a long wall to its north, and a house and a tower behind that.
TEST(Sights, WhatAWallHidesIsSeenOnlyFromBesideIt) {
    CityModel model({0, -100}, {1000, 900}, 100);
    const auto build = [&](Vec3 low, Vec3 high) {
        model.GoTo((low + high) * 0.5f);
        model.Box({}, low, high, {});
        // Rows hold ten chunks of 100 m and z starts at -100, so the house at x 220, z 310 gives
        // 410 / 100 * 10 + 2 = 42.
        return std::size_t(int(low.z + 100) / 100 * 10 + int(low.x) / 100);
    };
    build({20, -9, 110}, {480, 12, 111});
    const auto houseChunk = build({220, 0, 310}, {240, 6, 330}), towerChunk = build({220, 0, 510}, {240, 150, 530});
    CutIntoPieces(model);
    const int house = SightNumber(model, houseChunk, Part::Walls), tower = SightNumber(model, towerChunk, Part::Walls);
    const auto map = FindSights(model, {0, -100}, {1000, 900},
                                [](Vec2 place) { return std::abs(place.y) < 5 ? std::optional(0.0f) : std::nullopt; });

    const auto sees = [&](Vec3 eye, int thing) {
        const auto seen = map->From(eye);
        // An empty answer means that nothing is known to be hidden, so it counts as seeing.
        // Otherwise thing 70 is bit 6 of word 1.
        return seen.empty() || (seen[std::size_t(thing) / 64] >> thing % 64 & 1);
    };
    // A line from 2 m over the wall's top of 12 m at z 110 is about 30 m high at z 310, far above
    // the house's 6 m, but only 48 m at z 510, where the tower has 150 m.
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
