// Where cars stand in a room: the player's, and those that a garage shows beside it, in their order.
#pragma once
#include "engine/scene/Component.h"
#include "foundation/PosAndRot.h"

class SpawnPoint final : public Component {
public:
    static PosAndRot GetDealerSpawnPoint();  // the player's; the origin in a room that has none
    FIELDS(SpawnPoint)
};

class GarageExtraSpawnPoint final : public Component {
public:
    int SortingOrder = 0;
    FIELDS(GarageExtraSpawnPoint, SortingOrder)
};
