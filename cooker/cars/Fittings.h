// What is bolted to a car's panels or lies behind them.
#pragma once
#include "cooker/cars/Bodyshop.h"

namespace cook {

void AddFittings(const Bodyshop& shop, CarParts& parts);  // mirrors, exhausts, number plate
void AddInterior(const Bodyshop& shop, CarParts& parts);  // seats, dashboard, wheel wells, floor
CarMesh BuildRollCage(const Bodyshop& shop);
CarMesh BuildBadge(const std::string& shape);  // in the x-y plane, facing +z, 0.09 wide

// Letters are strokes: from the origin on, to the right and up.
struct Stroke {
    Vec2 from, to;
};
std::vector<Stroke> StrokesOf(const std::string& text, float height);
// Letters of thin strips from the pose's origin on, as read by who looks along its z.
void AddLettering(CarMesh& mesh, const std::string& text, const Pose& pose, float height, const Finish& finish);

// A profile (outwards, up) drawn along a path round the car, which gets so much smaller towards its flat ends.
void Sweep(CarMesh& mesh, const Path& path, const std::vector<Vec2>& profile, const Finish& finish, float ends = 1);

}  // namespace cook
