#include <SDL2/SDL_scancode.h>

#include "tools/chapters/Chapter.h"

namespace {

void LookAt(TestPlayer& player, const std::string& picture) {
    player.Live(90);
    player.TakePicture(picture + ".png");
}

void GoBack(TestPlayer& player) {
    player.Live(60);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Live(60);
}

// Neons at the sides, a low car on leaning wheels, and those in a colour of their own, with white on their tyres.
const Chapter Looks("looks", [](TestPlayer& player, const std::string& folder) {
    player.SignInAsGuest("Saffi_9");
    player.Tap("Customise");
    player.Tap("Unlock all items");
    player.Tap("BUY");
    player.Tap("CONTINUE");
    player.Live(90);

    player.Tap("Neons");
    LookAt(player, folder + "/neons");
    player.Tap("Layout");
    player.Tap("Sides");
    player.Live(60);
    player.Drag({1050, 490}, {1180, 490});
    LookAt(player, folder + "/neon_layout");
    player.Tap("APPLY");
    player.Tap("Colours");
    player.Tap("Split");
    LookAt(player, folder + "/neon_colours");
    player.Tap("APPLY");
    GoBack(player);

    player.Tap("Tuning");
    player.Tap("Stance");
    player.Tap("Suspension");
    player.Tap("Slammed");
    player.Tap("INSTALL");
    player.Tap("Camber");
    player.Tap("Full In");
    LookAt(player, folder + "/camber");
    player.Tap("INSTALL");
    LookAt(player, folder + "/stance");
    GoBack(player);

    player.Tap("Wheels");
    player.Tap("Spokes and rim");
    LookAt(player, folder + "/wheel_paint");
    player.Tap("Spokes and rim");
    player.Tap("Matte");
    player.Drag({1050, 490}, {1120, 490});
    LookAt(player, folder + "/wheel_colour");
    player.Tap("APPLY");
    player.Read("Spokes and rim");
    GoBack(player);
    player.Tap("Kerbhugger");
    player.Tap("Dockside White");
    LookAt(player, folder + "/tyres");
    player.Tap("INSTALL");
    player.Read("Dockside White");
    GoBack(player);

    player.Tap("Paint");
    player.Tap("Badges");
    player.Live(60);
    const Vec2 front{1190, 580};
    player.Drag(front, front);
    LookAt(player, folder + "/no_badge");
    player.Drag(front, front);
    player.Live(4);
    player.TakePicture(folder + "/badge_flies.png");
    player.Tap("APPLY");
    player.Read("CUSTOMISE");
});

}  // namespace
