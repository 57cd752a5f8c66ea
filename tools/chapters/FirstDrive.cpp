/*
 * Two chapters for two starts of the program, joined by the file "remembered" in their common
 * folder. The first signs in a guest, buys a car, drives and saves the line of WhoDrivesWhat. The
 * second opens and closes the quick settings, drives again and expects the same line, so it needs
 * the folder and the saved game of the first.
 */
#include <SDL2/SDL_scancode.h>

#include "engine/scene/Scenes.h"
#include "engine/services/Files.h"
#include "flows/QuickSettingsScreen.h"
#include "tools/chapters/Chapter.h"

static const Chapter First("first", [](TestPlayer& player, const std::string& folder) {
    player.Live(30);
    player.TakePicture(folder + "/start.png");
    player.SignInAsGuest("Mio_7");
    SkipLessons(player);
    player.Read("SEE THE CARS");
    player.Live(120);
    player.TakePicture(folder + "/dealer.png");
    player.BuyFirstCar();
    Drive(player, 200);
    player.TakePicture(folder + "/drive.png");
    // Saved after the drive, when a car is sure to be there; without one the line would be "nobody
    // drives".
    Files::Save(folder + "/remembered", WhoDrivesWhat());
});

// Another day, another start of the program: everything is as the player left it.
static const Chapter Again("again", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    player.Live(60);
    const auto hasSettings = [] { return Scenes::FindFirst<QuickSettingsScreen>() != nullptr; };
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.WaitFor("quick settings", hasSettings);
    player.Live(60);
    player.TakePicture(folder + "/settings.png");
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.WaitFor("end of the quick settings", [&] { return !hasSettings(); });
    Drive(player, 50);
    const auto remembered = Files::Read(folder + "/remembered");
    if (WhoDrivesWhat() != remembered)
        throw TestPlayer::GaveUp("Yesterday " + remembered + ", today " + WhoDrivesWhat());
});
