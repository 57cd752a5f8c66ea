// How icons of the map make room for each other.
#include <gtest/gtest.h>

#include "map/layout/MapRoom.h"

namespace {

// Two discs of this radius keep their middles at least 44 + 44 + 12 = 100 apart.
constexpr float Gap = 12, Radius = 44;

// The second value is half the size of a box; at zero only the radius is left, which makes a disc.
MapRoom::Shape Disc(Vec2 place, float radius = Radius) { return {place, Vec2{0}, radius}; }

// The places are only 30 by 40 apart, so the icons would overlap heavily. Each one is taken at its
// shifted place before the next asks, so the earlier ones have precedence.
TEST(RoomTests, TheFirstStandsOnItsPlaceAndTheOthersKeepOff) {
    MapRoom room(Gap);
    std::vector<MapRoom::Shape> standing;
    for (int i = 0; i < 14; ++i) {
        const auto icon = Disc({float(i % 4) * 30, float(i / 4) * 40}, i < 9 ? Radius : 30);
        const auto placed = icon.Moved(room.FindFor(icon, {}));
        if (i == 0) EXPECT_EQ(placed.Middle, icon.Middle);
        for (const auto& other : standing)
            EXPECT_GE(glm::distance(placed.Middle, other.Middle), placed.Radius + other.Radius + Gap - 0.01f) << i;
        EXPECT_LT(glm::distance(placed.Middle, icon.Middle), 300) << i;
        standing.push_back(placed);
        room.Take(placed);
    }
}

// A neighbour slides from x = -15 to 14 past an icon that stays. Each step has a new room, so only
// the shift handed over from the step before can keep the side; a product above 0.5 means a turn
// of less than 60 degrees.
TEST(RoomTests, WhoStoodOnOneSideStaysThereWhileTheMapMoves) {
    Vec2 before{0};
    for (float way = 0; way < 30; way += 1) {
        MapRoom room(Gap);
        room.Take(Disc({way - 15, 0}));
        const Vec2 aside = room.FindFor(Disc({0, 10}), before);
        if (way > 0) EXPECT_GT(glm::dot(glm::normalize(aside), glm::normalize(before)), 0.5f) << way;
        before = aside;
    }
}

TEST(RoomTests, NothingLiesUnderATitleAndWhatAPanelCoversIsKnown) {
    MapRoom room(Gap);
    // Rectangles are x, y, width and height: the title reaches up to y = -400, the panel right to
    // x = -536.
    room.TakeEdge({-350, -540, 700, 140}, INFINITY);
    room.TakeEdge({-960, -400, 424, 800}, 0);
    const Vec2 up = room.FindFor(Disc({0, -450}), {});
    EXPECT_GE(-450 + up.y - Radius, -400 + Gap - 0.01f);
    EXPECT_NEAR(up.x, 0, 30);
    // The title pushes icons away too, but taken with INFINITY it does not count as a cover.
    EXPECT_FALSE(room.IsCovered({0, -450}));
    EXPECT_TRUE(room.IsCovered({-700, 0}));
    EXPECT_GE(room.FindFor(Disc({-530, 0}), {}).x, -536 + Gap + Radius + 530 - 6);  // at its edge: beside it
}

// The sides are shifts of a card that starts 148 above its icon, so -296 brings it 148 below.
// Beside the icon, 44 + 12 + 95 = 151 is the least distance.
TEST(RoomTests, ACardTakesASideOfItsIconThatIsFreeAndStaysThere) {
    const auto icon = Disc({0, 0});
    const MapRoom::Shape card{{0, 148}, {95, 88}};
    const Vec2 above{0}, below{0, -296}, left{-151, -148}, right{151, -148};
    MapRoom room(Gap);
    room.Take(icon);
    EXPECT_EQ(room.FindBeside(icon, card, above), above);
    EXPECT_EQ(room.FindBeside(icon, card, right), right);
    room.Take(Disc({20, 150}));
    EXPECT_EQ(room.FindBeside(icon, card, above), below);
    room.Take(Disc({-20, -150}));
    EXPECT_EQ(room.FindBeside(icon, card, above), left);
    // Neither side stands a hair too near to its icon: it would jump from one to the other.
    for (const float hair : {-1e-4f, 1e-4f})
        for (const Vec2& side : {left, right})
            EXPECT_EQ(room.FindBeside(icon, card.Moved({hair, hair}), side).value().x, side.x);

    room.TakeEdge({-600, 60, 1200, 400}, 0);  // the header
    // Under the header the left card would come within about 39 of the middle of the lower disc,
    // which needs 44 + 12. So it changes to the right.
    EXPECT_EQ(room.FindBeside(icon, card, left), right + Vec2(0, -48)) << "lower, where there is room";
    // Between the two edges 80 are left, and the card is 176 high.
    room.TakeEdge({-600, -400, 1200, 380}, 0);
    EXPECT_FALSE(room.FindBeside(icon, card, left));
}

}  // namespace
