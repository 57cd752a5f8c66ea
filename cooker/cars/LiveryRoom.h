// Whether every panel of a part has a place of its own in the livery's texture. What shares one shows the same paint.
#pragma once
#include "cooker/cars/CarMesh.h"

namespace cook {

// The share of the texture that lies in two triangles at once.
float SharedLiveryRoom(const CarMesh& mesh, const Atlas& atlas);

// The folded edges of door gaps and flaps share places that nobody sees.
inline constexpr float MostSharedLiveryRoom = 0.002f;

}  // namespace cook
