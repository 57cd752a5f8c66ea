// The whole game, for a program that has a window and runs frames: it plays from the next frame on, until the app
// quits.
#pragma once
#include "localserver/LocalServer.h"

class Game {
public:
    // On a game server, or else on one of its own, within this program, which keeps the player's progress here.
    explicit Game(std::string server = {});
    ~Game();  // whatever it does at that time

private:
    const std::string& ServerUri();
    void StartHomeServer();

    std::string _server;
    std::shared_ptr<AssetSource> _shippedContent;
    std::unique_ptr<LocalServer> _homeServer;
};
