#include "app/SpawnPoint.h"

REGISTER_TYPE(SpawnPoint);
REGISTER_TYPE(GarageExtraSpawnPoint);
