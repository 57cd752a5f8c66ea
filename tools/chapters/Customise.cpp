#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include "cars/CarManager.h"
#include "gamedata/carbuild/CarBuild.h"
#include "tools/chapters/Chapter.h"

namespace {

void GoBack(TestPlayer& player) {
    player.Live(60);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Live(60);
}

void LookAt(TestPlayer& player, const std::string& picture) {
    player.Live(90);
    player.TakePicture(picture + ".png");
}

std::string WorkOn(const CarBuild& build) {
    const auto isBonnet = [](const auto& mod) { return mod->GetId().contains("_hood_"); };
    const auto bonnet = std::ranges::find_if(build.InstalledModDefinitions, isBonnet);
    return fmt::format("{}, {}, {}, {} decals",
                       bonnet == build.InstalledModDefinitions.end() ? "no bonnet" : (*bonnet)->GetId(),
                       build.BasePaint.PaintFinishDefinition->GetId(),
                       build.Wheels.FrontRims().WheelDefinition->GetId(), build.DecalLayers.size());
}

// A part, a paint, wheels and a livery; then the game ends in the middle of an edit.
const Chapter Customise("customise", [](TestPlayer& player, const std::string& folder) {
    player.SignInAsGuest("Saffi_9");
    player.Tap("Customise");
    LookAt(player, folder + "/customise");
    player.Tap("Unlock all items");
    player.Tap("BUY");
    player.Tap("CONTINUE");

    player.Tap("Mods");
    LookAt(player, folder + "/labels");
    player.Tap("Bonnet");
    player.Tap("Vented Bonnet");
    LookAt(player, folder + "/part");
    player.Tap("INSTALL");
    player.Read("Front bumper");
    GoBack(player);

    player.Tap("Paint");
    player.Tap("Body paint");
    player.Tap("Metallic");
    LookAt(player, folder + "/paint");
    player.Tap("APPLY");

    player.Tap("Wheels");
    LookAt(player, folder + "/wheels");
    player.Tap("Front and rear");
    player.Tap("Deep Dish");
    LookAt(player, folder + "/rims");
    player.Tap("APPLY");
    player.Read("Front and rear");
    GoBack(player);

    player.Tap("Paint");
    player.Tap("Livery");
    player.Tap("CLOSE");
    player.Tap("Add layer");
    LookAt(player, folder + "/decal");
    player.Tap("UPDATE LIVERY");
    LookAt(player, folder + "/livery");
    GoBack(player);

    player.Tap("Mods");
    player.Tap("Front bumper");
    player.Tap("Lip Front");
    player.Live(30);
});

// On the next day it goes on, and is paid for. The city sees the same car.
const Chapter Checkout("checkout", [](TestPlayer& player, const std::string& folder) {
    player.Read("Unfinished work");
    player.Tap("OK");
    player.Tap("4 changes");
    LookAt(player, folder + "/bill");
    player.Tap("CHECK OUT");
    player.Read("Change car");
    WaitForStreet(player);
    LookAt(player, folder + "/street");
    const auto& build = *CarManager::All().front()->CarBuild();
    const auto wanted = build.CarDefinition->GetId() + "_hood_vent, paint_metallic, wheel_dish, 1 decals";
    if (WorkOn(build) != wanted) throw TestPlayer::GaveUp("The street has " + WorkOn(build) + ", not " + wanted);
});

}  // namespace
