// What every photo mode does between its camera's buttons: take pictures, let the player keep and share them.
#pragma once
#include "cameras/PhotoModeCameraSystem.h"
#include "garage/PhotoShareScreenBuilder.h"

struct PhotoShoot {
    Ref<PhotoModeCameraSystem> Camera;
    Ref<::GameServerClient> GameServerClient;
    std::function<std::optional<::CarBuild>()> SharedBuild;  // goes with the picture, where there is one
    // None: any picture may be taken. Who refuses one tells the player why.
    std::function<Task<bool>(CancelToken ct)> MayTake;

    Task<> Run(CancelToken ct) const;  // until the player leaves

private:
    Task<bool> CapturePhoto(CancelToken ct) const;  // false: back was pressed
    Task<> TakeAndShow(CancelToken ct) const;
};
