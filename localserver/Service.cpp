#include "localserver/Service.h"

#include "engine/services/Build.h"

static std::set<std::string> NeededFiles(Sqlite& database) {
    std::set<std::string> files;
    for (auto rows = database.Query("SELECT id FROM ghosts UNION SELECT id FROM shares"); rows.Next();)
        files.insert(rows.Text(0));
    return files;
}

// A copy of the database that was put back knows files that have gone since. Those of the house come from the pack.
static void ForgetLostFiles(Sqlite& database, const FileStore& files) {
    std::vector<std::string> lost;
    for (auto rows = database.Query("SELECT id FROM ghosts WHERE account IS NOT NULL UNION SELECT id FROM shares");
         rows.Next();)
        if (!files.HasKept(rows.Text(0))) lost.push_back(rows.Text(0));
    if (lost.empty()) return;
    Sqlite::Transaction transaction(database);
    for (const auto& id : lost) {
        database.Run("DELETE FROM ghosts WHERE id = ?", id);
        database.Run("DELETE FROM shares WHERE id = ?", id);
    }
    transaction.Commit();
}

Service::Service(const ServerOptions& options)
    : options(options),
      packs(options.packFolder),
      database(options.dataFolder),
      name(settings.GetOrSet("server_name", "local-" + Accounts::Secret().substr(0, 12))),
      files(options.dataFolder, settings.GetOrSet("file_secret", Accounts::Secret()), NeededFiles(database)) {
    ForgetLostFiles(database, files);
}

std::string Service::InOneLine(std::string text) {
    constexpr std::size_t longest = 500;
    if (text.size() > longest) text.resize(longest);
    std::ranges::replace_if(text, [](unsigned char character) { return character < ' ' || character == 127; }, ' ');
    for (std::size_t i = 0; i + 1 < text.size(); ++i)  // U+0080 to U+009F
        if (text[i] == '\xC2' && std::uint8_t(text[i + 1]) < 0xA0) text[i] = text[i + 1] = ' ';
    return text;
}

MaintenanceState Service::Maintenance() const {
    constexpr std::chrono::minutes toFinish{5};
    auto state = announced;
    state.Allowed = announced.Allowed && announced.StartDate - Now() <= toFinish;
    return state;
}

GameServerDetails Service::Details() const {
    const auto kind = options.allowsDeveloperCalls ? EnvironmentType::Development : EnvironmentType::Production;
    return {name, kind, SemVer(Build::Version()), packs.Version()};
}
