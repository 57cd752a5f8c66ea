// Behind the sign-in: the game's opening pictures. Who plays on a server for tests reads which one it is.
#pragma once
#include "backend/wire/ServerState.h"
#include "engine/ui/Label.h"
#include "foundation/DestroyOnDispose.h"

class VideoScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static VideoScreen& Instantiate(const GameServerDetails& gameServerDetails);
    FIELDS(VideoScreen, _gameServerDetailsText)

private:
    Ref<Label> _gameServerDetailsText;
};
