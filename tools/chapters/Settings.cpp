/*
 * Measures how long the way to the garage takes, then walks through the settings, a guest's
 * account and links from outside. The last three start at PLAY in the garage and end when "Change
 * car" can be read, so they leave the player where they found him. Their steps follow one pattern:
 * read a text that proves the screen is there, tap on, let some frames pass, take a picture. Tap
 * goes by the text on show, which is why its words change with the language.
 */
#include <SDL2/SDL_scancode.h>

#include <chrono>

#include "app/EnvironmentSetupBackgroundScreen.h"
#include "app/links/InboundLinkManager.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "engine/scene/Scenes.h"
#include "tools/chapters/Chapter.h"

namespace {

// How long somebody waits who has played before, in real time and without a picture being drawn.
const Chapter Wait("wait", [](TestPlayer& player, const std::string&) {
    using Clock = std::chrono::steady_clock;
    // A steady clock runs on evenly even if somebody sets the system's time meanwhile.
    const auto secondsSince = [](Clock::time_point start) {
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    const auto start = Clock::now();
    // Starts out equal to the start, so both printed figures agree if no logo is ever seen.
    auto endOfLogos = start;
    player.WaitFor("garage", [&] {
        const auto* background = Scenes::FindFirst<EnvironmentSetupBackgroundScreen>();
        // Moved on at each look while a logo shows, so it stands at the last such moment. With
        // logos until 4 s and PLAY at 6.5 s, it prints 6.5 s and 2.5 s.
        if (background && background->IsLogosBeingShown()) endOfLogos = Clock::now();
        return player.Find("PLAY") != nullptr;
    });
    fmt::print("Ready after {:.1f} s, {:.1f} s after the last logo\n", secondsSince(start), secondsSince(endOfLogos));
});

const Chapter Settings("settings", [](TestPlayer& player, const std::string& folder) {
    const auto photograph = [&](const std::string& what) {
        // Sixty frames for the page to come to rest before the picture.
        player.Live(60);
        player.TakePicture(folder + "/settings_" + what + ".png");
    };
    player.Read("PLAY");
    player.TapButton("Settings");
    for (const char* page : {"Controls", "Gameplay", "Audio", "Account"}) {
        player.Tap(page);
        photograph(page);
    }
    player.Tap("OK");  // to what a guest risks
    player.Tap("Language");
    photograph("Language");
    player.Tap("Deutsch");
    photograph("question");
    player.Tap("OK");
    // The switch begins the game anew, so the German text has to be read before anything is
    // pressed; the old screen may still be there until then.
    player.Read("Auto wechseln");  // after a new beginning
    photograph("german");
    // The button is still found as "Settings" while the game speaks German, whereas the page below
    // it has to be tapped as "Sprache".
    player.TapButton("Settings");
    player.Tap("Sprache");
    // Back to English, so that the language does not stay changed for whatever is played next.
    player.Tap("English");
    player.Tap("OK");
    player.Read("Change car");
});

// A guest adds an address, logs out, and comes back by it. Codes arrive by themselves.
const Chapter Account("account", [](TestPlayer& player, const std::string& folder) {
    const std::string address = "mio@harbour.example";
    const auto photograph = [&](const char* what) {
        player.Live(60);
        player.TakePicture(fmt::format("{}/account_{}.png", folder, what));
    };
    // Types no code itself: it waits for the question, takes the picture and confirms. Used for
    // adding the address and again for coming back by it.
    const auto confirm = [&](const char* what) {
        player.Read("Type the code");
        photograph(what);
        player.Tap("Confirm");
    };
    player.Read("PLAY");
    player.TapButton("Settings");
    player.Tap("Account");
    player.Tap("OK");  // to what a guest risks
    player.Tap("Add e-mail");
    player.Type(address);
    player.Tap("Send code");
    confirm("added");
    player.Tap("Log out");
    player.Tap("Log in with e-mail");
    // The same address as was added above; with another one the way back would not lead to this
    // guest's account.
    player.Type(address);
    photograph("login");
    player.Tap("Log in");
    confirm("back");
    player.Read("Change car");
});

// What friends and news send players to.
const Chapter Links("links", [](TestPlayer& player, const std::string& folder) {
    // Hands the link over directly, then waits for a text of the place it leads to. Each place has
    // to be left again before the next link, which the lines between the calls do.
    const auto follow = [&](const char* link, const char* seen) {
        InboundLinkManager::TryHandleInboundLink(std::string("play-qvr://duskline/") + link);
        player.Read(seen);
        player.Live(120);
        player.TakePicture(fmt::format("{}/link_{}.png", folder, std::string_view(link).substr(0, 4)));
    };
    player.Read("PLAY");
    player.Live(60);
    follow("mailbox", "MAIL");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Live(60);
    follow("news-feed/0", "NEWS");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Live(60);
    follow("district/vesperfell", "Vesperfell");
    // The link to a district opens the map, which is closed here by a call, where the other places
    // are left with Escape.
    IWorldMap::Instance->Close(true);
    player.Live(60);
    follow("car/obelant", "OBELANT");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    Travel(player, "Leave", std::make_shared<GarageNavReq>());
    player.Read("Change car");
});

}  // namespace
