#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "cooker/city/CitySounds.h"
#include "cooker/city/CloseShapes.h"
#include "cooker/city/Courses.h"
#include "cooker/city/District.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/Passerby.h"
#include "cooker/city/Ramps.h"
#include "engine/assets/Content.h"
#include "engine/frame/App.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/CloseShapes.h"
#include "engine/services/Files.h"

namespace {

using namespace cook;

struct DistrictPlans : testing::TestWithParam<const char*> {
    DistrictPlan plan = LoadDistrictPlan("content/world/" + std::string(GetParam()) + ".district.json");
    RoadMap roads{plan};
    GroundShape shape{roads};

    ~DistrictPlans() override { App::Reset(); }

    static Owned<CollisionMesh> Place(const CollisionPart& part, Layer layer) {
        auto mesh = MakeOwned<CollisionMesh>(part.vertices, part.indices);
        auto& object = SceneObject::Create("Ground");
        object.SetLayer(layer);
        object.SetActive(false);
        object.AddComponent<MeshCollider>().Mesh = mesh.get();
        object.SetActive(true);
        return mesh;
    }
};
INSTANTIATE_TEST_SUITE_P(All, DistrictPlans, testing::Values("brinehook", "vesperfell"));

TEST_P(DistrictPlans, CanBeDrivenWithoutHolesOrBumps) {
    const auto collision = MakeDistrictCollision(plan);
    const auto ground = Place(collision.drivable, Layer::Drivable), wall = Place(collision.wall, Layer::Wall);
    const auto ramps = PlaceRamps(roads);
    const auto heightAt = [](Vec2 place) {
        const auto hit = Physics::Raycast({place.x, 120, place.y}, -Up, 240, MaskOf(Layer::Drivable));
        return hit ? hit.point.y : -INFINITY;
    };
    for (const auto& road : roads.Roads())
        for (const float lane : {-0.7f, 0.0f, 0.7f}) {
            constexpr float Step = 1.5f;
            float last = 0, lastSlope = 0;
            for (int i = 0; float(i) * Step < road.length; ++i) {
                const Vec2 place = road.Beside(float(i) * Step, road.HalfWidth() * lane);
                const float height = heightAt(place), slope = (height - last) / Step;
                ASSERT_GT(height, -100) << road.plan->Id << " has a hole at " << place.x << ", " << place.y;
                const bool isOnRamp =
                    std::ranges::any_of(ramps, [&](const Ramp& ramp) { return glm::distance(ramp.place, place) < 8; });
                if (i > 1 && !isOnRamp)
                    EXPECT_LT(std::abs(slope - lastSlope), 0.045f)
                        << road.plan->Id << " has a bump at " << place.x << ", " << place.y;
                last = height, lastSlope = slope;
            }
        }
    // Whoever leaves a road meets a wall, on either side.
    for (const auto& road : roads.Roads())
        for (float along = 5; along < road.length; along += 40)
            for (const bool isRight : {false, true}) {
                const auto [position, direction, height] = road.At(along);
                const Vec2 way = RightOf(direction) * (isRight ? 1.0f : -1.0f);
                EXPECT_TRUE(Physics::Raycast({position.x, shape.Height(position) + 1.5f, position.y}, {way.x, 0, way.y},
                                             400, MaskOf(Layer::Wall, Layer::Drivable)))
                    << road.plan->Id << " at " << along;
            }
    EXPECT_GT(heightAt({0, 0}), -100);
}

TEST_P(DistrictPlans, CoursesLieOnItsRoads) {
    const auto courses = MakeCourses(shape);
    EXPECT_LT(shape.Kerb(OnGround(courses.Spawn.Position)), -5);
    for (const auto* list : {&courses.Races, &courses.Challenges, &courses.Lessons})
        for (const auto& course : *list) {
            EXPECT_LT(shape.Kerb(OnGround(course.Start.Position)), -5) << course.Id;
            const Spline path = course.ToSpline();
            for (float t = 0; t < 1; t += 0.01f)
                if (!course.Path.empty()) EXPECT_LT(shape.Kerb(OnGround(path.Evaluate(t).position)), -2) << course.Id;
            for (const auto& marker : course.Markers) EXPECT_LT(shape.Kerb(OnGround(marker.Position)), -5) << course.Id;
        }
}

TEST_P(DistrictPlans, ClosesRoadsFromWallToWall) {
    for (const auto& [id, barriers] : MakeCourses(shape).Barriers)
        for (const auto& [place, width] : barriers)
            for (const float side : {-1.0f, 1.0f}) {
                const Vec3 end = place.Position + side * width / 2 * (place.ToPose().rotation * Right);
                EXPECT_NEAR(shape.Wall(OnGround(end)), 0.5f, 0.6f) << id;
            }
}

TEST_P(DistrictPlans, YardsEndAsPlannedAwayFromRoads) {
    for (const auto& yard : shape.Yards())
        for (const Vec2& out : {Vec2(1, 0), {0, 1}, {-1, 0}, {0, -1}}) {
            const Vec2 place = yard.plan->Centre + out * (glm::dot(glm::abs(out), yard.plan->Size) / 2 + 1);
            if (shape.Lane(place) > 60)
                EXPECT_EQ(shape.EdgeAt(place).kind, GroundShape::SideOf(*yard.plan).kind) << yard.plan->Name;
        }
}

// Everywhere something besides ships far out, and never more loops at once than one can tell apart.
TEST_P(DistrictPlans, IsHeard) {
    struct Heard {
        Vec3 place;
        double reach;
        bool isLoop;
    };
    std::vector<Heard> sounds;
    for (const auto& [kind, place] : PlaceCitySounds(shape)) {
        if (kind == "Horn") continue;
        const auto original = ParseJson(Files::Read("content/sounds/city/" + kind + ".template.json"), true);
        const auto& source = original.at("AudioSource").as_object();
        sounds.push_back({place, source.at("MaxDistance").to_number<double>(), source.contains("Loop")});
    }
    EXPECT_LT(sounds.size(), 250u);
    for (const auto& road : roads.Roads())
        for (float along = 0; along < road.length; along += 25) {
            const auto sample = road.At(along);
            const Vec3 ear(sample.position.x, sample.height + 2, sample.position.y);
            const auto isNear = [&](const Heard& sound) { return glm::distance(sound.place, ear) < sound.reach; };
            EXPECT_GT(std::ranges::count_if(sounds, isNear), 0) << road.plan->Id << " at " << along;
            EXPECT_LE(std::ranges::count_if(sounds, [&](const Heard& s) { return s.isLoop && isNear(s); }), 6)
                << road.plan->Id << " at " << along;
        }
}

TEST_P(DistrictPlans, GrowsItsTown) {
    const cook::District district(plan);
    std::size_t triangles = 0;
    for (const auto& chunk : district.Model().chunks)
        for (const auto& part : chunk.parts) triangles += part.indices.size() / 3;
    EXPECT_GT(triangles, 60'000u);
    EXPECT_GT(district.Model().footprints.size(), 300u);
    // No house stands where cars can be.
    for (const auto& corners : district.Model().footprints)
        for (const Vec2& corner : corners) EXPECT_GT(shape.Wall(corner), -1.2f) << corner.x << ", " << corner.y;
    // Streets are lit.
    const auto& road = roads.Roads().front();
    float most = 0;
    for (float along = 0; along < road.length; along += 5) {
        most = std::max(most, district.LightAt(road.Beside(along, -road.HalfWidth() + 2)).r);
    }
    EXPECT_GT(most, 0.5f);
}

// Whichever way the land slopes.
TEST_P(DistrictPlans, WindowsStandAboveTheGround) {
    const cook::District district(plan);
    int walls = 0;
    for (const auto& chunk : district.Model().chunks) {
        const auto& corners = chunk.parts[std::size_t(Part::Walls)].vertices;
        for (std::size_t i = 0; i + 3 < corners.size(); ++i) {
            // In the order in which its triangles name them.
            const Vec3 left = corners[i].position, right = corners[i + 2].position, above = corners[i + 3].position;
            const Vec2 middle = OnGround(left + right) * 0.5f;
            if (corners[i].layer > int(CityLayer::Halls) || corners[i].layer < int(CityLayer::Homes) ||
                left.y != right.y || OnGround(left) != OnGround(above) || left.y > above.y || shape.Kerb(middle) > 40 ||
                std::ranges::any_of(plan.Landmarks, [&](const LandmarkPlan& landmark) {
                    return glm::distance(landmark.Centre, middle) < glm::length(landmark.Size);
                }))
                continue;
            ++walls;
            const auto ground = district.Model().GroundAt({middle.x, left.y, middle.y}, 20);
            EXPECT_LT(ground.value_or(left.y) - left.y, 1) << middle.x << ", " << middle.y;
        }
    }
    EXPECT_GT(walls, 1000);
}

// Where a close shape takes the place of the usual one, nobody sees it grow or jump.
TEST_P(DistrictPlans, CloseShapesFillThePlaceOfTheUsualOnes) {
    const cook::District district(plan);
    const auto shapes = MakeCloseShapes();
    std::set<std::uint32_t> seen;
    for (const auto& chunk : district.Model().chunks)
        for (const auto& part : chunk.parts)
            for (const auto& closeUp : part.closeUps) {
                ASSERT_LT(closeUp.shape, shapes.size());
                seen.insert(closeUp.shape);
                const auto& piece = part.pieces[closeUp.piece].bounds;
                Bounds near;
                for (const auto& vertex : shapes[closeUp.shape].vertices)
                    near.Add(Vec3(CloseShapes::PlaceOf(closeUp) * Vec4(vertex.position, 1)));
                EXPECT_LT(glm::distance(near.Centre(), piece.Centre()), 0.45f) << closeUp.shape;
                EXPECT_NEAR(near.max.y, piece.max.y, 0.25f) << closeUp.shape;
            }
    EXPECT_GT(seen.size(), 20u);
}

TEST_P(DistrictPlans, PeopleWhoTalkFaceEachOtherInDifferentCoats) {
    const auto things = PlaceRoadside(shape);
    std::size_t talking = 0;
    for (std::size_t i = 0; i + 1 < things.size(); ++i) {
        const auto &one = things[i], &other = things[i + 1];
        if (!one.talks) continue;
        ++talking, ++i;
        EXPECT_TRUE(other.talks);
        EXPECT_NEAR(glm::distance(one.At(0, 0.8f), other.place), 0, 0.1f);
        EXPECT_NEAR(glm::distance(other.At(0, 0.8f), one.place), 0, 0.1f);
        EXPECT_NE(CoatOf(one.look), CoatOf(other.look));
    }
    EXPECT_GT(talking, 10u);
}

TEST_P(DistrictPlans, KeepsShopsOfOneNameApart) {
    const cook::District district(plan);
    std::map<int, std::vector<Vec3>> shops;  // the left edge of each, by its picture
    for (const auto& chunk : district.Model().chunks) {
        const auto& walls = chunk.parts[std::size_t(Part::Walls)].vertices;
        for (std::size_t i = 0; i + 3 < walls.size(); ++i) {
            const bool isShop = walls[i].layer == int(CityLayer::Shops) || walls[i].layer == int(CityLayer::MoreShops);
            const int column = walls[i].uv[0] / 512, row = -walls[i].uv[1] / 512;
            // Both corners of a front's left end, and no later piece of one that turns a corner.
            if (!isShop || walls[i].uv[0] % 512 > 4 || walls[i].uv[0] != walls[i + 3].uv[0] ||
                walls[i].uv[1] == walls[i + 3].uv[1] || walls[i].position.y > walls[i + 3].position.y)
                continue;
            shops[walls[i].layer * 16 + row * 4 + column].push_back(walls[i].position);
        }
    }
    EXPECT_EQ(shops.size(), 32u);
    for (const auto& [picture, places] : shops)
        for (std::size_t a = 0; a < places.size(); ++a)
            for (std::size_t b = a + 1; b < places.size(); ++b)
                EXPECT_GT(glm::distance(places[a], places[b]), 30) << picture;
}

TEST(ShopPlans, NeedAKnownTrade) {
    const auto problemOf = [](const std::string& trade) -> std::string {
        ShopPlan shop;
        try {
            ContentInput().Read(shop, ParseJson(R"({ "Name": "WINES")" + trade + " }"));
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(problemOf(R"(, "Trade": "Wine")"), "");
    EXPECT_THAT(problemOf(R"(, "Trade": "Wien")"), testing::HasSubstr("WINES needs a trade, and \"Wien\" is none"));
    EXPECT_THAT(problemOf(""), testing::HasSubstr("WINES needs a trade"));
}

TEST(Courses, AreAsLongAsPlanned) {
    const std::map<std::string, float> lengths = {
        {"race_tidewall_dash", 1280.f}, {"race_market_run", 1430.f},       {"race_bollard_box", 1100.f},
        {"race_coopers_loop", 2250.f},  {"race_smokehouse_slide", 1340.f}, {"race_ropewalk_drift", 1080.f},
        {"race_parade_mile", 1180.f},   {"race_summit_fall", 1430.f},      {"race_river_ring", 1820.f},
        {"race_crank_climb", 1090.f},   {"race_crown_drift", 1740.f}};
    std::size_t seen = 0;
    for (const std::string name : {"brinehook", "vesperfell"}) {
        for (const auto& race : MakeCourses(LoadDistrictPlan("content/world/" + name + ".district.json")).Races)
            if (const auto planned = lengths.find(race.Id); planned != lengths.end()) {
                EXPECT_NEAR(race.Length, planned->second, 6) << race.Id;
                EXPECT_EQ(race.Checkpoints.size(), std::size_t(race.Length / 75) + 1) << race.Id;
                ++seen;
            }
    }
    EXPECT_EQ(seen, lengths.size());
}

}  // namespace
