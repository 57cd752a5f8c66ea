// Photos on the street: the car stands still where it is, and the photo camera takes over until the player goes back.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "cameras/PhotoModeCameraSystem.h"
#include "foundation/DestroyOnDispose.h"

class CruisePhotoModeProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    // Ends with a cruise in the same district, or with what called the player away.
    static Task<QvrNavigationRequestRef> Run(Ref<CarManager> carManager, Ref<GameServerClient> gameServerClient,
                                             CancelToken ct);
    FIELDS(CruisePhotoModeProcess, _photoModeCameraController)

private:
    Task<QvrNavigationRequestRef> DoRun(CancelToken ct);

    Ref<PhotoModeCameraSystem> _photoModeCameraController;
    Ref<GameServerClient> _gameServerClient;
};
