// The rooms where cars are kept and sold, with light baked into them.
#pragma once
#include "cooker/rooms/RoomPlan.h"

namespace cook {

class Room {
public:
    // Adds the signs that it has to those of all rooms.
    Room(const RoomPlan& plan, std::vector<SignPicture>& signs);
    const CityModel& Model() const { return _model; }
    // The light on the floor, 64 x 64 over 32 m about the middle; the first row in the south.
    static constexpr int LightMapSize = 64;
    static constexpr float LightMapMetres = 32;
    const std::vector<Vec3>& LightMap() const { return _lightMap; }
    // What cars mirror, as a cube's sides: the room with soft boxes in it, for they live from long, quiet highlights.
    std::vector<Canvas> SeenByCars(const std::vector<Canvas>& walls, const std::vector<Canvas>& floors) const;

private:
    void AddShell();
    void AddWall(Vec3 corner, Vec3 across, Vec3 up, const Covering& surface);
    void AddFloor();
    void AddView();
    void Add(const Thing& thing, std::vector<SignPicture>& signs);
    void Bake();
    Vec3 LightAt(Vec2 place) const;
    CityModel WithSoftBoxes() const;

    const RoomPlan& _plan;
    const Vec3 _half;  // as far as it goes from the middle of its floor
    CityModel _model;
    std::vector<Vec3> _lightMap;
};

std::vector<Canvas> PaintRoomLayers(const LightPlan& dusk, const std::vector<TownPlan>& towns,
                                    const std::vector<SignPicture>& signs);
std::vector<Canvas> PaintFloorLayers();  // 512 x 128 each

}  // namespace cook
