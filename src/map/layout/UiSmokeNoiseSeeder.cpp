/*
 * Picks one random number below 1000 at the first mesh build and writes it into every vertex, so
 * later builds repeat it.
 */
#include "map/layout/UiSmokeNoiseSeeder.h"

#include "engine/math/Random.h"

REGISTER_TYPE(UiSmokeNoiseSeeder);

void UiSmokeNoiseSeeder::ModifyMesh(UiMesh& mesh) {
    if (!_seed) _seed = Random::Below(1000);
    for (auto& vertex : mesh.vertices) vertex.uv1 = {float(*_seed), vertex.uv1.y, 0, 0};
}

Material* UiSmokeNoiseSeeder::ModifiedMaterial(Material* base) { return DrawWith(_shader, base, "Smoke"); }
