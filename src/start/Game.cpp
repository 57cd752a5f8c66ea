#include "start/Game.h"

#include "backend/remote/RemoteTransportFactories.h"
#include "engine/assets/Pack.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "foundation/D.h"
#include "gamedata/packs/CacheCatalogAndHash.h"
#include "gamedata/packs/ContentVariables.h"
#include "start/QvrBootstrapperProcess.h"
#include "start/setup/LiveEnvironmentSetupProcess.h"

Game::Game(std::string server)
    : _server(std::move(server)), _shippedContent(Pack::Open(ContentVariables::BundledPackFilesDirectory())) {
    Assets::AddSource(_shippedContent);
    ContentWebRequestOverride::Init();
    auto& process = SceneObject::Create("Game").AddComponent<QvrBootstrapperProcess>();
    process.RegularConfig = [this] {
        const auto& uri = ServerUri();
        return QvrRuntimeConfig{std::make_shared<RemoteGameServerTransportFactory>(uri),
                                std::make_shared<LiveEnvironmentSetupProcessFactory>(
                                    std::make_shared<RemoteGameServerDetailsTransportFactory>(uri))};
    };
}

Game::~Game() {
    App::Quit();
    App::Reset();
    Assets::RemoveSource(_shippedContent.get());
}

// The server starts when the first run asks for it: what keeps it from that, the player reads like any other failure.
const std::string& Game::ServerUri() {
    if (!_server.empty()) return _server;
    if (!_homeServer) StartHomeServer();
    return _homeServer->Uri();
}

void Game::StartHomeServer() {
    // Its address is another one each time, so no catalog that was kept is ever asked for again.
    CacheCatalogAndHash::ClearCache();
    _homeServer = std::make_unique<LocalServer>(LocalServer::Options{
        .dataFolder = Folders::Persistent() + "/HomeServer",
        .packFolder = ContentVariables::BundledPackFilesDirectory(),
        .say = [](const std::string& line) { PostToMain([line] { D::Log("Home server: " + line); }); }});
}
