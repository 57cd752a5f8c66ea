#include "engine/services/ShareSheet.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/services/Clipboard.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"

namespace fs = std::filesystem;

std::string ShareSheet::SharePicture(std::string_view png, std::string fileName) {
    std::ranges::replace(fileName, '/', '_');
    const char* home = std::getenv("HOME");
    const auto pictures = fs::path(home ? home : "") / "Pictures";
    const auto folder =
        fs::is_directory(pictures) ? pictures / Folders::ProgramName() : fs::path(Folders::Persistent()) / "Pictures";
    fs::create_directories(folder);
    const auto file = folder / fileName;
    Files::Save(file, png);
    return file;
}

void ShareSheet::ShareLink(const std::string& url) { Clipboard::SetText(url); }
