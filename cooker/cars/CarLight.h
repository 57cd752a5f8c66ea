// What lies on the road around a car and takes its shadow, neons and headlights, and the glare of its lamps.
#pragma once
#include <span>

#include "cooker/cars/CarMesh.h"
#include "engine/graphics/MeshData.h"

struct CarSize;

namespace cook {

// Four pieces share the road around the car; each ends on the diagonals.
enum class RoadPiece { Front, Rear, Left, Right };
MeshData MakeRoadPiece(const CarSize& car, RoadPiece piece);
// The road beyond, from the nose as far as headlights reach, and as far as taillights do.
MeshData MakeBeams(const CarSize& car);
// On each side where most of the glass of these parts is.
MeshData MakeGlare(std::span<const CarMesh* const> parts);

}  // namespace cook
