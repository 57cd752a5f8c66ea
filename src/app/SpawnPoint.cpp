/*
 * Registers both kinds of spawn point and finds the player's, with a default place where the scene
 * has none.
 */
#include "app/SpawnPoint.h"

#include "engine/scene/Scenes.h"

REGISTER_TYPE(SpawnPoint);
REGISTER_TYPE(GarageExtraSpawnPoint);

PosAndRot SpawnPoint::GetDealerSpawnPoint() {
    const auto* point = Scenes::FindFirst<SpawnPoint>();
    return point ? PosAndRot(point->Owner()) : PosAndRot();
}
