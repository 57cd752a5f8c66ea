// Turns the plans in content/world into what the game loads: "world/brinehook" is the whole district.
#include "cooker/city/Courses.h"
#include "cooker/city/District.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/PlaceWriter.h"
#include "cooker/city/Room.h"
#include "engine/physics/CollisionMesh.h"
#include "world/CourseBook.h"

namespace cook {
namespace {

void AddCollider(PlaceWriter& writer, Job& job, const std::string& name, const CollisionPart& part) {
    job.Add(writer.KeyOf(name), "collision", CollisionMesh::Write(part.vertices, part.indices));
    auto& object = writer.AddObject(name, {{{"type", "MeshCollider"}, {"Mesh", writer.KeyOf(name)}}});
    object["layer"] = name;  // both are called alike
}

void CookDistrict(Job& job) {
    const auto plan = job.Document<DistrictPlan>();
    const District district(plan);
    PlaceWriter writer(job);
    writer.AddSky(plan.Light);
    writer.AddArray("fronts", PaintCityLayers(plan.Walls));
    writer.AddArray("roads", PaintRoadLayers(plan.Walls));
    writer.AddLightMap(district.LightMap(), District::LightMapSize);
    writer.AddModel(district.Model());
    const auto collision = MakeDistrictCollision(district.Shape(), MakeGroundPlan(district.Shape(), {}));
    AddCollider(writer, job, "Drivable", collision.drivable);
    AddCollider(writer, job, "Wall", collision.wall);
    job.Add(writer.KeyOf("courses"), "courses", CourseBook::Write(MakeCourses(district.Shape())));
    writer.Finish(plan.Light, 2048, 1);
}

// All rooms share their pictures.
void CookRooms(Job& job) {
    const auto plans = job.Document<std::map<std::string, RoomPlan>>();
    PlaceWriter shared(job);
    shared.AddArray("fronts", PaintRoomLayers(plans.begin()->second.Light));
    shared.AddArray("roads", PaintFloorLayers());
    for (const auto& [name, plan] : plans) {
        const Room room(plan);
        PlaceWriter writer(job, shared.KeyOf(name));
        writer.AddLightMap(room.LightMap(), Room::LightMapSize);
        writer.AddModel(room.Model(), job.Key());
        for (std::size_t i = 0; i < plan.Spots.size(); ++i) {
            auto& spot = writer.AddObject("Spot" + std::to_string(i), {});
            spot["position"] = ToJsonList({plan.Spots[i].Place.x, 0, plan.Spots[i].Place.y});
            spot["rotation"] = ToJsonList({0, plan.Spots[i].Heading, 0});
        }
        writer.Finish(plan.Light, Room::LightMapMetres, 0.3f);
    }
}

const bool KnowsDistricts = AddGenerator({"districts", "world/*.district.json", 1, CookDistrict});
const bool KnowsRooms = AddGenerator({"rooms", "world/*.rooms.json", 1, CookRooms});

}  // namespace
}  // namespace cook
