// The sample player, signed in, with the header bar: for pictures of screens.
#pragma once
#include "backend/GameServerClient.h"

Ref<GameServerClient> SampleClient();  // the same each time; the game database must be loaded
