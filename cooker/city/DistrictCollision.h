// What cars touch in a district, as plain triangles: ready for collision meshes, without any pack.
//
//     const auto collision =
//     cook::MakeDistrictCollision(cook::LoadDistrictPlan("content/world/brinehook.district.json")); auto* ground =
//     Object::New<CollisionMesh>(collision.drivable.vertices, collision.drivable.indices);
#pragma once
#include <cstdint>
#include <vector>

#include "cooker/city/GroundPlan.h"

namespace cook {

struct CollisionPart {
    std::vector<Vec3> vertices;
    std::vector<std::uint32_t> indices;  // clockwise seen from the front
};

struct DistrictCollision {
    CollisionPart drivable;  // layer Drivable: tarmac, pavements, ramps and the land behind
    CollisionPart
        wall;  // layer Wall: house fronts, rails, rocks, sea walls; higher than they look. Lamps, trees, parked cars
};

DistrictCollision MakeDistrictCollision(const GroundShape& shape, const GroundPlan& ground);
DistrictCollision MakeDistrictCollision(const DistrictPlan& plan);

}  // namespace cook
