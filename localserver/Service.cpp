#include "localserver/Service.h"

#include <filesystem>

#include "engine/services/Build.h"
#include "localserver/storage/Schema.h"

static std::string DatabaseIn(const std::string& folder) {
    std::filesystem::create_directories(folder);
    return folder + "/server.sqlite";
}

static std::string NameOf(Settings& settings) {
    return settings.GetOrSet("server_name", "local-" + Accounts::Secret().substr(0, 12));
}

static std::set<std::string> NeededFiles(Sqlite& database) {
    std::set<std::string> files;
    for (auto rows = database.Query("SELECT id FROM ghosts UNION SELECT id FROM shares"); rows.Next();)
        files.insert(rows.Text(0));
    return files;
}

Service::Service(const LocalServer::Options& options)
    : options(options),
      packs(options.packFolder),
      database(DatabaseIn(options.dataFolder)),
      name((BringUpToDate(database), NameOf(settings))),
      files(options.dataFolder, settings.GetOrSet("file_secret", Accounts::Secret()), NeededFiles(database)) {}

std::string Service::InOneLine(std::string text) {
    std::ranges::replace_if(text, [](unsigned char character) { return character < ' ' || character == 127; }, ' ');
    return text;
}

GameServerDetails Service::Details() const {
    return {name, EnvironmentType::Development, SemVer(Build::Version()), packs.Version()};
}
