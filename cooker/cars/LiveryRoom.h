// Whether every panel of a part has a place of its own in the livery's texture: what is painted on the roof must not
// show on a door.
#pragma once
#include "cooker/cars/MeshPacking.h"

namespace cook {

// The share of the texture that two triangles have in common although they lie apart on the car. The folded edges of
// gaps and flaps share places with the panel beside them, which nobody sees.
float SharedLiveryRoom(const CarMesh& mesh, const Atlas& atlas);

inline constexpr float MostSharedLiveryRoom = 0.003f;

}  // namespace cook
