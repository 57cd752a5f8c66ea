#include "cooker/cars/Studio.h"

#include <gtest/gtest.h>

#include "engine/graphics/Texture.h"

using namespace cook;

// A red box before a larger green one, on a dark blue plate; mirrored parts still show their outsides.
TEST(StudioTests, ShowTheNearestOutsides) {
    const auto paint = [](Vec3 colour) { return Coat{.paint = colour, .smoothness = 0}; };
    CarMesh box;
    box.Box({}, Vec3{0.5f}, {});
    for (const float side : {1.0f, -1.0f}) {
        Studio studio;
        studio.Add(box, paint({0, 0.6f, 0}), {}, {}, {side * 2, 1, 1});
        studio.Add(box, paint({0.6f, 0, 0}), {}, {{0, 0, 1}}, {side, 1, 1});
        const auto picture = studio.Photograph({.turn = 0, .raise = 0, .reach = 2});
        const auto at = [&](float x) { return picture->PixelAt(int(x * Studio::Width), Studio::Height / 2); };
        const Colour red = at(0.5f), green = at(0.7f), plate = at(0.95f);
        EXPECT_GT(red.r, 0.3f);
        EXPECT_LT(red.g, red.r / 2);
        EXPECT_GT(green.g, 0.3f);
        EXPECT_LT(green.r, green.g / 2);
        EXPECT_LT(plate.b, 0.4f);
        EXPECT_GT(plate.b, plate.r);
    }
}
