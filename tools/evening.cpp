// An evening with the game, played by nobody: tools/evening runs it.
//
//   evening FOLDER CHAPTER [film | rich | ADDRESS]     FOLDER keeps the player's files and gets the pictures, a film's
//                                                      with one of each second; rich players have cars, and those with
//                                                      an address play on that server
//
// SIZE=1080x1080 in the environment gives the window another shape.
//
// Each chapter begins where the one before ended. What does not come ends the evening, with a picture of the last
// frame.
#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "SetUp.h"
#include "engine/frame/App.h"
#include "engine/render/RenderPipeline.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/Scopes.h"
#include "gamedata/packs/ContentVariables.h"
#include "start/Game.h"
#include "tools/chapters/Chapter.h"
#include "tools/chapters/KeyPlayer.h"

namespace {

int Run(const std::string& folder, const std::string& chapter, const std::string& with) {
    Folders::Set(folder + "/data", folder + "/cache", Folders::Shipped());
    App::Start(&SetUpGame);
    const bool isRich = with == "rich", isFilmed = with == "film";
    IVec2 size = isFilmed ? IVec2{640, 360} : IVec2{1280, 720};
    if (const char* wanted = std::getenv("SIZE")) std::sscanf(wanted, "%dx%d", &size.x, &size.y);
    Window window("Evening", size, true);
    RenderPipeline::SetResting(true);
    TestPlayer player(window);
    KeyPlayer::WatchScreens(player);
    if (isFilmed) {
        const std::string film = folder + "/" + chapter;
        std::filesystem::create_directories(film);
        player.Film(film);
    }
    // By how much the frames of earlier chapters were ahead of the device: the server's clock never goes back.
    const std::string lead = folder + "/lead";
    const TimeSpan earlier(std::filesystem::exists(lead) ? std::stoll(Files::Read(lead)) : 0);
    const Scope keepsLead(
        [&] { Files::Save(lead, std::to_string((player.UtcNow() - DeviceUtcNow() + earlier).count())); });
    const Game game({.server = isRich || isFilmed ? "" : with,
                     .isForDevelopers = true,
                     .seedsAccounts = isRich,
                     .clock = [&player, earlier] { return player.UtcNow() + earlier; }});
    try {
        Chapter::All().at(chapter)(player, folder);
        fmt::print("{}: {}\n", chapter, WhoDrivesWhat());
        return 0;
    } catch (const TestPlayer::GaveUp& reason) {
        fmt::print(stderr, "The evening ended early. {}: see {}\n", reason.what(),
                   player.TakePicture(folder + "/last.png"));
        return 1;
    }
}

}  // namespace

int main(int count, char** words) {
    if (count < 4) return 2;
    ContentVariables::BundledPackFiles = words[1];
    try {
        return Run(words[2], words[3], count > 4 ? words[4] : "");
    } catch (const std::exception& error) {
        fmt::print(stderr, "There is no evening. {}\n", error.what());
        return 1;
    }
}
