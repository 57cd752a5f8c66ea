/*
 * Works out where the program's files live and hands the folders out by reference. The places are
 * computed once, on first use, from the environment and the name of the running executable.
 * Persistent, TemporaryCache and Settings create their folder on the way out; Shipped and
 * ProgramName only answer. Set overwrites the stored strings, so references handed out earlier
 * then show the new places.
 */
#include "engine/services/Folders.h"

#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

struct Places {
    std::string persistent, temporaryCache, shipped, settings, programName;
};

std::string UserFolder(const char* variable, const char* inHome, const std::string& program) {
    const char* set = std::getenv(variable);
    const char* home = std::getenv("HOME");
    // Only an absolute path in the variable counts; unset, empty or relative falls back to the
    // home folder. With HOME=/home/u and no XDG_CACHE_HOME, a program "game" gets
    // /home/u/.cache/game.
    const fs::path base = set && *set == '/' ? fs::path(set) : fs::path(home ? home : "/tmp") / inHome;
    return base / program;
}

Places& ThePlaces() {
    static auto& places = [] -> Places& {
        const auto program = fs::read_symlink("/proc/self/exe");
        const auto name = program.filename().string();
        return *new Places{UserFolder("XDG_DATA_HOME", ".local/share", name),
                           UserFolder("XDG_CACHE_HOME", ".cache", name), program.parent_path(),
                           UserFolder("XDG_CONFIG_HOME", ".config", name), name};
    }();
    return places;
}

}  // namespace

// They appear when they are first asked for.
static const std::string& Made(const std::string& folder) {
    std::error_code ignored;  // whoever writes there will say what is wrong
    fs::create_directories(folder, ignored);
    return folder;
}

const std::string& Folders::Persistent() { return Made(ThePlaces().persistent); }
const std::string& Folders::TemporaryCache() { return Made(ThePlaces().temporaryCache); }
const std::string& Folders::Shipped() { return ThePlaces().shipped; }
const std::string& Folders::Settings() { return Made(ThePlaces().settings); }
const std::string& Folders::ProgramName() { return ThePlaces().programName; }

void Folders::Set(std::string persistent, std::string temporaryCache, std::string shipped) {
    auto& places = ThePlaces();
    // This must come before the next line, which moves persistent away.
    places.settings = persistent + "/settings";
    places.persistent = std::move(persistent);
    places.temporaryCache = std::move(temporaryCache);
    places.shipped = std::move(shipped);
}
