#include "start/HomeProgress.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <vector>

#include "engine/services/Folders.h"
#include "localserver/storage/Sqlite.h"

namespace fs = std::filesystem;

std::string HomeProgress::Folder() { return Folders::Persistent() + "/HomeServer"; }

static bool IsSound(const fs::path& database) {
    try {
        Sqlite opened(database);
        auto faults = opened.Query("PRAGMA quick_check(1)");
        return faults.Next() && faults.Text(0) == "ok";
    } catch (const SqliteError& error) {
        if (!error.IsDamaged()) throw;
        return false;
    }
}

static fs::path NewestSoundCopy() {
    std::vector<fs::path> copies;
    const fs::path folder = HomeProgress::Folder() + "/copies";
    if (fs::exists(folder))
        for (const auto& file : fs::directory_iterator(folder))
            if (file.path().extension() == ".sqlite") copies.push_back(file);
    std::ranges::sort(copies, std::greater(), [](const fs::path& copy) { return fs::last_write_time(copy); });
    const auto found = std::ranges::find_if(copies, &IsSound);
    return found == copies.end() ? fs::path() : *found;
}

static fs::path PlaceBeside() {
    for (int number = 1;; ++number)
        if (auto place = fmt::format("{}.damaged-{}", HomeProgress::Folder(), number); !fs::exists(place)) return place;
}

void HomeProgress::Check() {
    const fs::path folder = Folder();
    if (!fs::exists(folder / "server.sqlite") || IsSound(folder / "server.sqlite")) return;
    const auto copy = NewestSoundCopy(), aside = PlaceBeside();
    if (copy.empty()) {
        fs::rename(folder, aside);
        throw DamagedProgressError(false);
    }
    fs::create_directory(aside);
    for (const char* part : {"server.sqlite", "server.sqlite-wal"})
        if (fs::exists(folder / part)) fs::rename(folder / part, aside / part);
    fs::rename(copy, folder / "server.sqlite");
    throw DamagedProgressError(true);
}
