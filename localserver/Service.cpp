#include "localserver/Service.h"

#include "engine/services/Build.h"

static std::set<std::string> NeededFiles(Sqlite& database) {
    std::set<std::string> files;
    for (auto rows = database.Query("SELECT id FROM ghosts UNION SELECT id FROM shares"); rows.Next();)
        files.insert(rows.Text(0));
    return files;
}

Service::Service(const ServerOptions& options)
    : options(options),
      packs(options.packFolder),
      database(options.dataFolder),
      name(settings.GetOrSet("server_name", "local-" + Accounts::Secret().substr(0, 12))),
      files(options.dataFolder, settings.GetOrSet("file_secret", Accounts::Secret()), NeededFiles(database)) {}

std::string Service::InOneLine(std::string text) {
    std::ranges::replace_if(text, [](unsigned char character) { return character < ' ' || character == 127; }, ' ');
    return text;
}

GameServerDetails Service::Details() const {
    const auto kind = options.allowsDeveloperCalls ? EnvironmentType::Development : EnvironmentType::Production;
    return {name, kind, SemVer(Build::Version()), packs.Version()};
}
