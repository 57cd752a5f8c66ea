// Turns the plans in content/world/rooms into what the game loads: "world/rooms/garage_boatshed" is a whole room.
#include "cooker/city/PlaceWriter.h"
#include "cooker/rooms/Room.h"

namespace cook {
namespace {

// Cars stand on the floor of a room, and cameras stay between its walls and below its ceiling.
void AddColliders(PlaceWriter& writer, Vec3 size) {
    // The layer's name serves twice, as the object's name and as its "layer", which is set through
    // the object that AddObject hands back.
    const auto add = [&](const char* layer, Vec3 centre, Vec3 box) {
        writer.AddObject(
            layer, {{{"type", "BoxCollider"}, {"Centre", ToJsonList(centre)}, {"Size", ToJsonList(box)}}})["layer"] =
            layer;
    };
    // Each box is 1 m thick and lies wholly outside the room, so that its inner face is flush with
    // the floor, the ceiling or a wall: in a room 18 m wide the side walls are centred at 9.5 m
    // and begin at 9.
    add("Drivable", {0, -0.5f, 0}, {size.x, 1, size.z});
    add("Wall", {0, size.y + 0.5f, 0}, {size.x, 1, size.z});
    for (const float side : {-1.0f, 1.0f}) {
        add("Wall", {side * (size.x + 1) / 2, size.y / 2, 0}, {1, size.y, size.z});
        add("Wall", {0, size.y / 2, side * (size.z + 1) / 2}, {size.x, size.y, 1});
    }
}

void AddSpots(PlaceWriter& writer, const RoomPlan& plan) {
    // Runs on through all three kinds of spot, which keeps their names apart; the main car has
    // Spot0.
    int number = 0;
    const auto add = [&](const CarSpot& spot, boost::json::object mark) {
        auto& object = writer.AddObject("Spot" + std::to_string(number++), {std::move(mark)});
        object["position"] = ToJsonList({spot.Place.x, 0, spot.Place.y});
        object["rotation"] = ToJsonList({0, spot.Heading, 0});
    };
    add(*plan.Car, {{"type", "SpawnPoint"}});
    // The mark is built before add counts on, so it holds the same number as the name: the first
    // of these cars is Spot1 with SortingOrder 1.
    for (const auto& spot : plan.OwnCars) add(spot, {{"type", "GarageExtraSpawnPoint"}, {"SortingOrder", number}});
    for (const auto& spot : plan.OtherPlayers) add(spot, {{"type", "CarMeetSpawn"}});
}

// All rooms share their pictures, and what lies outside: the houses of all districts at dusk.
void CookRooms(Job& job) {
    const auto dusk = job.Document<LightPlan>();
    std::map<std::string, RoomPlan> plans;
    // The key is the path up to its first dot, so a further dot within a room's name would cut it
    // short.
    for (const auto& path : job.Files("world/rooms/*.room.json"))
        plans[path.substr(0, path.find('.'))] = job.Document<RoomPlan>(path);
    std::map<std::string, Room> rooms;
    std::vector<SignPicture> signs;
    // A Room keeps a reference to its plan, so plans has to outlive rooms. All rooms are built
    // before the walls are painted, since each may still add to signs.
    for (const auto& [key, plan] : plans) rooms.try_emplace(key, plan, signs);
    if (signs.size() > MostSigns) throw std::runtime_error("rooms have more than 8 different signs");
    std::vector<TownPlan> towns;
    for (const auto& path : job.Files("world/*.district.json")) towns.push_back(job.Document<DistrictPlan>(path).Town);
    const auto walls = PaintRoomLayers(dusk, towns, signs), floors = PaintFloorLayers();
    PlaceWriter shared(job);
    shared.AddArray("fronts", walls);
    shared.AddArray("roads", floors);
    for (const auto& [key, room] : rooms) {
        const auto& plan = plans.at(key);
        PlaceWriter writer(job, key);
        writer.AddLightMap(room.LightMap(), Room::LightMapSize);
        writer.AddModel(room.Model(), job.Key(), plan.Floor == FloorKind::Water ? 0.0f : 1.0f);
        writer.AddSurroundings(room.SeenByCars(walls, floors));
        AddColliders(writer, plan.Size);
        writer.AddEcho("Indoors", {0, plan.Size.y / 2, 0}, plan.Size);
        AddSpots(writer, plan);
        writer.Finish(dusk, Room::LightMapMetres, 0.3f);
    }
}

const bool KnowsRooms = AddGenerator({"rooms", "world/*.dusk.json", CookRooms, true});
const bool KnowsPlans =  // the dusk reads them
    AddGenerator({"room", "world/rooms/*.room.json", [](Job& job) { job.Document<RoomPlan>(); }});

}  // namespace
}  // namespace cook
