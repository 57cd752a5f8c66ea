/*
 * Maps paths to files under one root folder and reads, writes and deletes them. Each path from a
 * caller goes through PathIn, which throws before the disk is touched. Load runs the caller's
 * reader only when the file exists, so the caller must be ready to go on without its result.
 */
#include "gamedata/storage/LocalJsonStorage.h"

#include <filesystem>

#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/D.h"
#include "gamedata/json/StringCompressionUtility.h"

namespace fs = std::filesystem;

// Below the storage's folder, whatever the path says.
static fs::path PathIn(const std::string& folder, std::string_view path) {
    const fs::path relative(path);
    // Whole parts are compared, so "a..b" passes while "a/../b" is refused although it would stay
    // inside. Backslashes separate folders on Windows but not on other systems, and are refused on
    // all alike.
    if (path.empty() || path.contains('\0') || path.contains('\\') || relative.is_absolute() ||
        std::ranges::find(relative, fs::path("..")) != relative.end())
        throw std::invalid_argument("\"" + std::string(path) + "\" is no path in a storage");
    return folder / relative;
}

LocalJsonStorage LocalJsonStorage::GetRootStorage() { return LocalJsonStorage(Folders::Persistent()); }
LocalJsonStorage LocalJsonStorage::GetRootCacheStorage() { return LocalJsonStorage(Folders::TemporaryCache()); }

LocalJsonStorage LocalJsonStorage::GetSubStorage(std::string_view path) const {
    const auto folder = PathIn(_storageRoot, path);
    fs::create_directories(folder);
    return LocalJsonStorage(folder);
}

std::string LocalJsonStorage::GetFullFilePath(std::string_view path) const {
    // Appended as text, since replace_extension would turn "v1.2" into "v1.json".
    return PathIn(_storageRoot, path).string() + ".json";
}

const std::string& LocalJsonStorage::CheckedName(const std::string& name) {
    if (name == "." || name.contains('/')) throw std::invalid_argument("\"" + name + "\" is no name for a folder");
    // Called only for its checks; the path it returns is dropped.
    PathIn("", name);
    return name;
}

void LocalJsonStorage::Load(std::string_view path, const std::function<void(std::string_view json)>& read) const {
    const auto file = GetFullFilePath(path);
    D::Log("Loading: {}", file);
    if (!fs::exists(file)) {
        D::Log("File does not exist, creating new instance of represented object");
        return;
    }
    D::Log("File exists, loading from disk");
    const auto content = Files::Read(file);
    const auto setAside = [&](const std::exception& error) {
        D::Error("{} cannot be read and is set aside: {}", file, error.what());
        // Replaces an older .corrupt file of the same name. Only the two JSON errors lead here: a
        // failure to read the disk passes on to the caller and leaves the file in place.
        fs::rename(file, file + ".corrupt");
    };
    try {
        read(StringCompressionUtility::Decode(content));
    } catch (const JsonSyntaxError& error) {
        setAside(error);
    } catch (const JsonShapeError& error) {
        setAside(error);
    }
}

void LocalJsonStorage::Write(std::string_view path, std::string_view json) const {
    const auto file = GetFullFilePath(path);
    D::Log("Saving: {}", file);
    Files::Save(file, json);
}

void LocalJsonStorage::Delete(std::string_view path) const {
    const auto file = GetFullFilePath(path);
    D::Log("Deleting: {}", file);
    fs::remove(file);
}

void LocalJsonStorage::DeleteAll() const {
    D::Log("Deleting all data stored at: {}", _storageRoot);
    fs::remove_all(_storageRoot);
    // Made again so that the root exists for later saves; folders of sub-storages below it are
    // gone.
    fs::create_directories(_storageRoot);
}
