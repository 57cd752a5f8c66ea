// The settings, opened from the garage, until the player leaves them.
#pragma once
#include "backend/GameServerClient.h"
#include "foundation/DestroyOnDispose.h"

class GarageState;

class SettingsProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    enum class Result {
        None,
        RestartGame  // for what was changed: end the game's loop with a restart
    };
    static Task<Result> Run(Ref<GameServerClient> gameServerClient, Ref<GarageState> garageState, CancelToken ct = {});
    FIELDS(SettingsProcess)
};
