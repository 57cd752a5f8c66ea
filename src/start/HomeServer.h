// The game server within the game, for who plays alone. It keeps the player's progress on this machine.
#pragma once
#include "localserver/LocalServer.h"

class HomeServer {
public:
    explicit HomeServer(std::string packFolder) : _packFolder(std::move(packFolder)) {}
    // Starts it where it does not run yet. Throws where it cannot run.
    const std::string& Uri();

private:
    std::string _packFolder;
    std::unique_ptr<LocalServer> _server;
};
