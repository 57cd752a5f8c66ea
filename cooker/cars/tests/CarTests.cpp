// Cars are cut from their documents: panels whose liveries have room of their own, and mistakes that are named.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "cooker/Generator.h"
#include "cooker/cars/BodyParts.h"
#include "cooker/cars/Wheels.h"
#include "engine/assets/Template.h"

namespace {

using namespace cook;

class CarTests : public testing::Test {
protected:
    CarDocument _document = Job("content", "cars/nibbet.car.json").Document<CarDocument>();
};

constexpr int Side = 700;

// How many places of the texture, with so many places on a side, lie in two triangles at once.
int OverlapsIn(const CarMesh& mesh) {
    const Atlas atlas(mesh);
    std::vector<bool> isTaken(Side * Side);
    int overlaps = 0;
    for (const auto& face : mesh.faces) {
        if (!face.finish.HasLivery()) continue;
        Vec2 at[3];
        for (int i = 0; i < 3; ++i) {
            at[i] = atlas.Find(face.island, face.corners[i].metres) * float(Side);
            EXPECT_TRUE(at[i].x >= 0 && at[i].y >= 0 && at[i].x <= Side && at[i].y <= Side);
        }
        const Vec2 low = glm::min(at[0], glm::min(at[1], at[2])), high = glm::max(at[0], glm::max(at[1], at[2]));
        const auto side = [&](int i, Vec2 p) {
            const Vec2 along = at[(i + 1) % 3] - at[i], to = p - at[i];
            return (along.x * to.y - along.y * to.x) / std::max(glm::length(along), 1e-6f);
        };
        for (int y = int(low.y); y < std::min(Side, int(high.y) + 1); ++y) {
            for (int x = int(low.x); x < std::min(Side, int(high.x) + 1); ++x) {
                const Vec2 place = Vec2(x, y) + 0.5f;
                const float a = side(0, place), b = side(1, place), c = side(2, place), edge = 0.1f;
                if (!(a > edge && b > edge && c > edge) && !(a < -edge && b < -edge && c < -edge)) continue;
                overlaps += isTaken[std::size_t(y * Side + x)];
                isTaken[std::size_t(y * Side + x)] = true;
            }
        }
    }
    return overlaps;
}

}  // namespace

TEST_F(CarTests, HaveRoomForALiveryOnEveryPanel) {
    const CarShape shape(_document);
    const Bodyshop shop(_document, shape, DetailOf(0));
    const auto factory = shop.Build();
    auto parts = BuildBodyParts(shop, factory);
    parts["body"] = factory.body;
    for (const auto& [name, mesh] : parts) {
        EXPECT_GT(mesh.Count(), 0u) << name;
        // The folded edges of door gaps and flaps share places that nobody sees.
        EXPECT_LT(OverlapsIn(mesh), Side * Side / 500) << name;
    }
    Bounds bounds;
    for (const auto& face : factory.body.faces)
        for (const auto& corner : face.corners) bounds.Add(corner.position);
    EXPECT_NEAR(bounds.max.y, _document.Height, 0.03f);
    EXPECT_NEAR(bounds.max.x, -bounds.min.x, 0.001f);
}

TEST_F(CarTests, RefuseWindowsThatLeaveTheirPanel) {
    _document.Windows.front().Points.front().y += 1.2f;
    const CarShape shape(_document);
    const Bodyshop shop(_document, shape, DetailOf(1));
    EXPECT_THROW(shop.Build(), std::runtime_error);
}

TEST_F(CarTests, RollOnWheelsThatFaceOutwards) {
    const auto volume = [](const CarMesh& mesh) {
        float sum = 0;
        for (const auto& [corners, finish, island, smoothing] : mesh.faces)
            sum += glm::dot(corners[0].position, glm::cross(corners[1].position, corners[2].position)) / 6;
        return sum;
    };
    // Cubic metres; a tyre is open where the rim lies.
    EXPECT_NEAR(volume(BuildTyre(0.22f, 0)), 0.06f, 0.02f);
    EXPECT_GT(volume(BuildBrake(0)), 0);
    for (const auto& wheel : Job("content", "cars/seven.wheels.json").Document<std::vector<WheelDocument>>())
        EXPECT_GT(volume(BuildWheel(wheel, 0).spokes), 0) << wheel.Name;
}
