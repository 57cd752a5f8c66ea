// What cars touch in a district, as plain triangles: ready for collision meshes, without any pack.
//
//   const auto plan = LoadDistrictPlan("content/world/brinehook.district.json");
//   const auto drivable = MakeDistrictCollision(plan).drivable;
//   auto* ground = Object::New<CollisionMesh>(drivable.vertices, drivable.indices);
#pragma once
#include <cstdint>
#include <vector>

#include "cooker/city/GroundPlan.h"
#include "engine/physics/CollisionMesh.h"

namespace cook {

struct CollisionPart {
    std::vector<Vec3> vertices;
    std::vector<std::uint32_t> indices;  // clockwise seen from the front
};

struct DistrictCollision {
    CollisionPart drivable;  // layer Drivable: tarmac, pavements, ramps and the land behind
    CollisionPart wall;      // layer Wall: house fronts, rails, rocks and sea walls, higher than they look
    // Layer Wall, too: lamps, trees, parked cars, the sides of ramps. A mesh of its own, because each keeps but one
    // touch at a corner of a car: between a lamp and a house one of them would let it through.
    CollisionPart things;
};

DistrictCollision MakeDistrictCollision(const GroundShape& shape, const GroundPlan& ground);
DistrictCollision MakeDistrictCollision(const DistrictPlan& plan);

// Puts it into the physics world. It needs the meshes there.
std::vector<Owned<CollisionMesh>> PlaceForDriving(const DistrictCollision& collision);

}  // namespace cook
