#include "model/wire/GameDataDto.h"

DESCRIBE(GameDataDto);
DESCRIBE(GameDataUpdate);
