// Behind the sign-in: the game's opening pictures. Who plays on a server for tests reads which one it is.
#pragma once
#include "backend/wire/ServerState.h"
#include "engine/ui/Label.h"
#include "foundation/DestroyOnDispose.h"
#include "ui/VideoPlayer.h"

class VideoScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    // Ends when the first picture shows. Where none comes, the template's own stays.
    static Task<Ref<VideoScreen>> Instantiate(GameServerDetails gameServerDetails, CancelToken ct);
    FIELDS(VideoScreen, _videoPlayer, _gameServerDetailsText)

private:
    Task<> Prepare(GameServerDetails gameServerDetails, CancelToken ct);
    Task<bool> TryPlayVideo(CancelToken ct);

    Ref<VideoPlayer> _videoPlayer;
    Ref<Label> _gameServerDetailsText;
};
