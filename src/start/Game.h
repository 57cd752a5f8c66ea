// The whole game, for a program that has a window and runs frames: it plays from the next frame on, until the app
// quits.
#pragma once
#include "engine/assets/Assets.h"
#include "localserver/LocalServer.h"

class QvrBootstrapperProcess;

class Game {
public:
    struct Options {
        std::string server;                 // or else one of its own, within this program, which keeps progress here
        bool usesShippedContent = false;    // whatever content the server has
        bool isForDevelopers = false;       // its own server gives them contracts, cars and money
        bool seedsAccounts = false;         // its own server gives new players cars and money
        std::function<DateTime()> clock{};  // of its own server; the device's where there is none
    };
    explicit Game(Options options);
    ~Game();  // whatever it does at that time

private:
    const std::string& ServerUri();
    void StartHomeServer();

    Options _options;
    Ref<QvrBootstrapperProcess> _process;
    std::shared_ptr<AssetSource> _shippedContent;
    std::unique_ptr<LocalServer> _homeServer;
};
