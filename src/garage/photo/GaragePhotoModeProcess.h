// Turns the garage into a studio: the photo camera takes the place of the orbit until the player goes back.
#pragma once
#include "cameras/PhotoModeCameraSystem.h"
#include "foundation/DestroyOnDispose.h"
#include "garage/GarageState.h"

class GaragePhotoModeProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<> Run(Ref<GarageState> garageState, Ref<GameServerClient> gameServerClient, CancelToken ct);
    FIELDS(GaragePhotoModeProcess, _photoModeCameraController, _carMustBeInFrameError)

private:
    void Setup(const Ref<GarageState>& garageState, const Ref<GameServerClient>& gameServerClient);
    Task<> DoRun(CancelToken ct);
    Task<bool> IsCarInPicture(CancelToken ct) const;

    Ref<PhotoModeCameraSystem> _photoModeCameraController;
    Ref<LocalizedString> _carMustBeInFrameError;
    Ref<GarageState> _garageState;
    Ref<GameServerClient> _gameServerClient;
};
