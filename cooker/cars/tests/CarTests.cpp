// Cars are cut from their documents: panels whose liveries have room of their own, and mistakes that are named.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "cooker/Generator.h"
#include "cooker/cars/BodyParts.h"
#include "cooker/cars/LiveryRoom.h"
#include "cooker/cars/Wheels.h"
#include "engine/assets/Template.h"

namespace {

using namespace cook;

class CarTests : public testing::Test {
protected:
    CarDocument _document = Job("content", "cars/nibbet.car.json").Document<CarDocument>();
};

}  // namespace

TEST_F(CarTests, HaveRoomForALiveryOnEveryPanel) {
    const CarShape shape(_document);
    const Bodyshop shop(_document, shape, DetailOf(0));
    const auto factory = BuildFactoryParts(shop);
    auto parts = BuildBodyParts(shop, factory);
    parts["body"] = factory.body;
    for (const auto& [name, mesh] : parts) {
        EXPECT_GT(mesh.Count(), 0u) << name;
        EXPECT_LT(SharedLiveryRoom(mesh, Atlas(mesh)), MostSharedLiveryRoom) << name;
    }
    // A roof laid over a door.
    auto folded = factory.body;
    for (auto& face : folded.faces)
        for (auto& corner : face.corners) corner.metres.y = std::abs(corner.metres.y);
    EXPECT_GT(SharedLiveryRoom(folded, Atlas(folded)), MostSharedLiveryRoom);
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
    EXPECT_THROW(BuildFactoryParts(shop), std::runtime_error);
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
