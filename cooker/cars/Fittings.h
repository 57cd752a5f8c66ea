// What is bolted to a car's panels.
#pragma once
#include "cooker/cars/Bodyshop.h"

namespace cook {

void AddFittings(const Bodyshop& shop, CarParts& parts);  // mirrors, exhausts, number plate
CarMesh BuildBadge(const std::string& shape);             // in the x-y plane, facing +z, 0.09 wide
// The middle of an exhaust's open end, on the right.
Vec3 PipeEnd(const Skin& skin, const CarDocument& car, const ExhaustDocument& exhaust);

// A profile (outwards, up) drawn along a path round the car, which gets so much smaller towards its flat ends.
void Sweep(CarMesh& mesh, const Path& path, const std::vector<Vec2>& profile, const Finish& finish, float ends = 1);

}  // namespace cook
