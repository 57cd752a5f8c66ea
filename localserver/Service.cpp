#include "localserver/Service.h"

#include <filesystem>

#include "engine/services/Build.h"
#include "localserver/storage/Schema.h"

static std::string DatabaseIn(const std::string& folder) {
    std::filesystem::create_directories(folder);
    return folder + "/server.sqlite";
}

static std::string NameOf(Sqlite& database) {
    BringUpToDate(database);
    database.Run("INSERT OR IGNORE INTO settings (name, value) VALUES ('server_name', ?)",
                 "local-" + Accounts::Secret().substr(0, 12));
    auto rows = database.Query("SELECT value FROM settings WHERE name = 'server_name'");
    rows.Next();
    return rows.Text(0);
}

Service::Service(const LocalServer::Options& options)
    : options(options), packs(options.packFolder), database(DatabaseIn(options.dataFolder)), name(NameOf(database)) {}

GameServerDetails Service::Details() const {
    return {name, EnvironmentType::Development, SemVer(Build::Version()), packs.Version()};
}
