/*
 * Writes a picture into a folder named after the program, inside the user's pictures folder, and
 * puts a link on the clipboard. SharePicture returns the path it wrote.
 */
#include "engine/services/ShareSheet.h"

#include <glib.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/services/Clipboard.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"

namespace fs = std::filesystem;

// As the desktop calls it, in its user's language.
static fs::path PicturesFolder() {
    if (const char* named = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES)) return named;
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : Folders::Persistent()) / "Pictures";
}

std::string ShareSheet::SharePicture(std::string_view png, std::string fileName) {
    // A slash would make folders of the name: "a/b.png" becomes "a_b.png". A picture of the same
    // name is replaced.
    std::ranges::replace(fileName, '/', '_');
    const auto folder = PicturesFolder() / Folders::ProgramName();
    fs::create_directories(folder);
    const auto file = folder / fileName;
    Files::Save(file, png);
    return file;
}

void ShareSheet::ShareLink(const std::string& url) { Clipboard::SetText(url); }
