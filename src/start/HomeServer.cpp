#include "start/HomeServer.h"

#include "engine/core/Waits.h"
#include "engine/services/Folders.h"
#include "foundation/D.h"
#include "gamedata/packs/CacheCatalogAndHash.h"

const std::string& HomeServer::Uri() {
    if (!_server) {
        // Its address is another one each time, so no catalog that was kept is ever asked for again.
        CacheCatalogAndHash::ClearCache();
        _server = std::make_unique<LocalServer>(LocalServer::Options{
            .dataFolder = Folders::Persistent() + "/HomeServer",
            .packFolder = _packFolder,
            .say = [](const auto& line) { PostToMain([line] { D::Log("Home server: " + line); }); }});
    }
    return _server->Uri();
}
