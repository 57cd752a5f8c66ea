/*
 * Looks at the database before the server opens it and, where it is not sound, moves it aside and
 * puts a copy in its place if one is sound. Each repair ends in a throw, so the next run starts
 * from the mended state.
 */
#include "start/HomeProgress.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <vector>

#include "backend/LoginToken.h"
#include "engine/services/Folders.h"
#include "localserver/storage/Schema.h"

namespace fs = std::filesystem;

std::string HomeProgress::Folder() { return Folders::Persistent() + "/HomeServer"; }

static fs::path NewestSoundCopy() {
    std::vector<fs::path> copies;
    const fs::path folder = HomeProgress::Folder() + "/copies";
    if (fs::exists(folder))
        for (const auto& file : fs::directory_iterator(folder))
            if (file.path().extension() == ".sqlite") copies.push_back(file);
    // One that is dated ahead was made while the clock was: it may be older than all others.
    const auto age = [now = fs::file_time_type::clock::now()](const fs::path& copy) {
        const auto date = fs::last_write_time(copy);
        // False sorts before true: copies of one and two hours ago come in that order, and one
        // dated tomorrow comes after both.
        return std::pair(date > now, now - date);
    };
    std::ranges::sort(copies, {}, age);
    // Sorted first, so that the databases are opened just until one is sound.
    const auto found = std::ranges::find_if(
        copies, [](const fs::path& copy) { return ServerDatabase::StateOf(copy) == DatabaseState::Sound; });
    return found == copies.end() ? fs::path() : *found;
}

static fs::path PlaceBeside() {
    for (int number = 1;; ++number)
        if (auto place = fmt::format("{}.damaged-{}", HomeProgress::Folder(), number); !fs::exists(place)) return place;
}

void HomeProgress::Check() {
    const fs::path folder = Folder();
    if (!fs::exists(folder)) return;
    const auto book = ServerDatabase::StateOf(folder / "server.sqlite");
    if (book == DatabaseState::Sound) return;
    const auto copy = NewestSoundCopy();
    if (book == DatabaseState::Empty && copy.empty() && !LoginToken::LiesBeside(folder)) return;  // a newcomer's
    const auto aside = PlaceBeside();
    // Without a sound copy the whole folder goes, unsound copies included, and the next run finds
    // none.
    if (copy.empty()) {
        fs::rename(folder, aside);
        fs::permissions(aside, fs::perms::owner_all);
        throw DamagedProgressError(false);
    }
    // The write-ahead log belongs to the old database and must not lie beside the restored one.
    for (const char* part : {"server.sqlite", "server.sqlite-wal"}) {
        if (!fs::exists(folder / part)) continue;
        fs::create_directory(aside);
        fs::permissions(aside, fs::perms::owner_all);
        fs::rename(folder / part, aside / part);
    }
    fs::rename(copy, folder / "server.sqlite");
    throw DamagedProgressError(true);
}
