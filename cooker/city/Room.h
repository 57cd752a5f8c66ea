// The rooms where cars are kept and sold. Each has a look of its own, light baked into it, and a view.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

enum class RoomLook { BoatShed, Slipway, Stables, Undertow };
ENUM_NAMES(RoomLook, BoatShed, Slipway, Stables, Undertow)

struct RoomSpot {
    Vec2 Place{0};
    float Heading = 30;
    FIELDS(RoomSpot, Place, Heading)
};

struct RoomPlan {
    std::string Name;
    RoomLook Look = RoomLook::BoatShed;
    Vec3 Size{18, 6, 14};         // across, up, deep; the view lies ahead
    std::vector<RoomSpot> Spots;  // for cars, the main one first
    LightPlan Light;              // of the dusk outside
    FIELDS(RoomPlan, Name, Look, Size, Spots, Light)
};

// Of the array for rooms, 1024 x 1024 each.
enum class RoomLayer : std::int8_t { Plain, Shine, Timber, Tiles, Marble, Brick, View, Harbour, Signs, Details, Count };
// Of the array for their floors, 512 x 128 each.
enum class FloorLayer : std::int8_t { Planks, Tiles, Marble, Water, Count };

class Room {
public:
    explicit Room(const RoomPlan& plan);
    const CityModel& Model() const { return _model; }
    // The light on the floor, 64 x 64 over 32 m about the middle; the first row in the south.
    static constexpr int LightMapSize = 64;
    static constexpr float LightMapMetres = 32;
    const std::vector<Vec3>& LightMap() const { return _lightMap; }
    Vec3 LightAt(Vec2 place) const;
    // The room with soft boxes, as photographers put them up: cars live from long, quiet highlights.
    CityModel SeenByCars() const;

private:
    struct Lamp {
        Vec3 place, light;
    };
    void Bake();

    RoomPlan _plan;
    CityModel _model;
    std::vector<Lamp> _lamps;
    std::vector<Vec3> _lightMap;
    friend class RoomBuilder;
};

std::vector<Canvas> PaintRoomLayers(const LightPlan& dusk);
std::vector<Canvas> PaintFloorLayers();

}  // namespace cook
