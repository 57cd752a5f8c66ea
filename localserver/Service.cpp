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
    constexpr std::size_t longest = 500;
    if (text.size() > longest) text.resize(longest);
    std::ranges::replace_if(text, [](unsigned char character) { return character < ' ' || character == 127; }, ' ');
    for (std::size_t i = 0; i + 1 < text.size(); ++i)  // U+0080 to U+009F
        if (text[i] == '\xC2' && std::uint8_t(text[i + 1]) < 0xA0) text[i] = text[i + 1] = ' ';
    return text;
}

GameServerDetails Service::Details() const {
    const auto kind = options.allowsDeveloperCalls ? EnvironmentType::Development : EnvironmentType::Production;
    return {name, kind, SemVer(Build::Version()), packs.Version()};
}
