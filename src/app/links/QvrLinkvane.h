// The one road to pages outside the game. Their addresses come from news, chat and other players: only web pages open.
#pragma once
#include "engine/core/Task.h"

class QvrLinkvane {
public:
    static Task<> Open(std::string urlToLaunch);
};
