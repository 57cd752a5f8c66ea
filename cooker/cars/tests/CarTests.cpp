// Cars are cut from their documents: panels whose liveries have room of their own, and mistakes that are named.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "cooker/Generator.h"
#include "cooker/cars/BodyParts.h"
#include "cooker/cars/BodySlots.h"
#include "cooker/cars/Coarser.h"
#include "cooker/cars/LiveryRoom.h"
#include "cooker/cars/Wheels.h"
#include "engine/assets/Template.h"

namespace {

using namespace cook;

CarDocument Read(const std::string& name) {
    Job job("content", "cars/" + name + ".car.json");
    return ReadCar(job);
}

class CarTests : public testing::Test {
protected:
    CarDocument _document = Read("nibbet");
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

TEST_F(CarTests, AreSolidAlongTheirMiddle) {
    for (const char* name : {"skerrel", "yorune", "obelant"}) {
        const CarShape shape(Read(name));
        for (float z = -2.4f; z < 2.4f; z += 0.001f) {
            const float beside = shape.skin.Distance({0.004f, 0.6f, z});
            if (beside < -0.1f) ASSERT_LT(shape.skin.Distance({0, 0.6f, z}), beside * 0.7f) << name << " at " << z;
        }
    }
}

TEST_F(CarTests, WearTheirWideArchesOutside) {
    const CarShape shape(_document);
    const Bodyshop shop(_document, shape, DetailOf(0));
    const auto factory = BuildFactoryParts(shop);
    const auto wide = BuildBodyParts(shop, factory).at("kit_wide_skirts");
    float outwards = 0, all = 0;
    for (std::size_t i = factory.skirts.Count(); i < wide.Count(); ++i) {
        const auto& [a, b, c] = wide.faces[i].corners;
        const Vec3 normal = glm::cross(b.position - a.position, c.position - a.position);
        outwards += a.position.x > 0 ? normal.x : -normal.x, all += glm::length(normal);
    }
    EXPECT_GT(outwards, all * 0.4f);
}

// A box whose every side is a grid needs no more than twelve triangles, and its livery lies where it lay.
TEST(CoarserTests, LeavesWhatOutlinesAndLiveriesNeed) {
    CarMesh box;
    for (const Vec3& turn :
         {Vec3{0}, Vec3{90, 0, 0}, Vec3{180, 0, 0}, Vec3{-90, 0, 0}, Vec3{0, 90, 0}, Vec3{0, -90, 0}})
        box.Patch(8, 8, [&](float u, float v) { return FromEuler(turn) * Vec3{u * 2 - 1, v * 2 - 1, -1}; }, {});
    const auto coarse = Coarser(box, 0.01f);
    ASSERT_EQ(coarse.Count(), 12u);
    EXPECT_EQ(coarse.GetBounds().Size(), Vec3{2});
    const Atlas before(box), after(coarse);
    for (const auto& [island, place] : before.islands)
        EXPECT_LT(glm::distance(after.islands.at(island).high - after.islands.at(island).low, place.high - place.low),
                  0.001f);
    EXPECT_LT(SharedLiveryRoom(coarse, after), MostSharedLiveryRoom);
}

// A flat door whose livery is laid out round a bend.
TEST(CoarserTests, LeavesPaintWhereItLay) {
    const auto liveryAt = [](Vec3 place) { return Vec2{place.x + 0.2f * std::abs(place.y - 0.35f), place.y}; };
    CarMesh door;
    door.Patch(30, 20, [](float u, float v) { return Vec3{u * 1.2f, v * 0.7f, 0}; }, {});
    for (auto& face : door.faces)
        for (auto& corner : face.corners) corner.metres = liveryAt(corner.position);
    const auto coarse = Coarser(door, 0.002f);
    EXPECT_LT(coarse.Count(), 10u);
    for (const auto& [corners, finish, island, smoothing] : coarse.faces)
        for (int i = 0; i < 3; ++i) {
            const auto &a = corners[i], &b = corners[(i + 1) % 3];
            const Vec2 painted = liveryAt((a.position + b.position) / 2.0f);
            EXPECT_LT(glm::distance((a.metres + b.metres) / 2.0f, painted), 0.01f) << painted.x << ", " << painted.y;
        }
}

TEST_F(CarTests, TakePartsInTheirSlots) {
    Job job("content", "cars/nibbet.car.json");
    const BodySlots slots(job);
    std::map<std::string, CarMesh> parts;
    for (const char* part : {"hood_stock", "front_stock", "rear_stock", "skirts_stock", "spoiler_stock", "hood_vent",
                             "kit_wide_front", "kit_wide_rear"})
        parts[part];
    const auto mods = slots.ModsOf(parts);
    EXPECT_THAT(mods.at("hood_vent"), testing::ElementsAre("hood_vent"));
    EXPECT_THAT(mods.at("kit_wide"), testing::ElementsAre("kit_wide_front", "kit_wide_rear"));
    EXPECT_THAT(slots.FactoryParts("kit_wide"), testing::ElementsAre("hood_stock", "spoiler_stock"));
    parts["roof_rack"];
    EXPECT_THROW(slots.ModsOf(parts), std::runtime_error);
    parts.erase("roof_rack"), parts.erase("hood_stock");
    EXPECT_THROW(slots.ModsOf(parts), std::runtime_error);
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
    // Cubic metres; a tyre is hollow where the rim lies.
    EXPECT_NEAR(volume(BuildTyre(0.22f, 0)), 0.035f, 0.015f);
    EXPECT_GT(volume(BuildBrake(0)), 0);
    for (const auto& wheel : Job("content", "cars/seven.wheels.json").Document<std::vector<WheelDocument>>())
        EXPECT_GT(volume(BuildWheel(wheel, 0).spokes), 0) << wheel.Name;
}
