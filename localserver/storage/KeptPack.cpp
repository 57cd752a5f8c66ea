#include "localserver/storage/KeptPack.h"

#include <filesystem>

#include "engine/assets/Pack.h"
#include "engine/data/Hash.h"

namespace fs = std::filesystem;

// Bundles never change under their names, so another name for each is enough.
static void Take(const fs::path& file, const fs::path& kept) {
    std::error_code otherDisk;
    fs::create_hard_link(file, kept, otherDisk);
    if (otherDisk) fs::copy_file(file, kept);
}

KeptPack::KeptPack(const std::string& packFolder, const std::string& dataFolder) {
    const auto catalog = Pack::Open(packFolder)->Catalog();
    _folder = dataFolder + "/packs/" + HashOf(catalog.Write()).substr(0, 16);
    if (fs::exists(_folder)) return;
    const auto unfinished = _folder + ".new";
    fs::remove_all(unfinished);
    fs::create_directories(unfinished);
    try {
        for (const auto file : {PackCatalog::FileName, PackCatalog::HashFileName})
            fs::copy_file(fs::path(packFolder) / file, fs::path(unfinished) / file);
        for (const auto& bundle : catalog.Bundles)
            Take(fs::path(packFolder) / bundle.File, fs::path(unfinished) / bundle.File);
    } catch (const fs::filesystem_error&) {
        const bool isFull = fs::space(unfinished).available < (1 << 20);  // a copy then fails with "Input/output error"
        fs::remove_all(unfinished);
        if (isFull) throw std::system_error(std::make_error_code(std::errc::no_space_on_device), dataFolder);
        throw;
    }
    fs::rename(unfinished, _folder);
}

void KeptPack::ForgetOthers() const {
    for (const auto& entry : fs::directory_iterator(fs::path(_folder).parent_path()))
        if (entry.path() != _folder) fs::remove_all(entry);
}
