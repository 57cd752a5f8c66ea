/*
 * Two chapters share one piece of work across two starts of the game. The first fits a bonnet,
 * paint, wheels and a livery and stops with a bumper chosen but not installed. The second finds
 * the unfinished work, pays for it and compares the car on the street with what was chosen. WorkOn
 * puts a build into one line of text, so that a single comparison covers all four and a failure
 * can show both sides.
 */
#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include "cars/CarManager.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"
#include "tools/chapters/Chapter.h"

namespace {

void GoBack(TestPlayer& player) {
    player.Live(60);
    player.PressKey(SDL_SCANCODE_ESCAPE);
}

// Once the screen before has gone.
void Choose(TestPlayer& player, const std::string& text) {
    player.Live(60);
    player.Tap(text);
}

void LookAt(TestPlayer& player, const std::string& picture) {
    player.Live(90);
    player.TakePicture(picture + ".png");
}

// For a car with the id "x" this gives a line like "x_hood_vent, paint_metallic, wheel_dish, 3
// decals". Of the wheels, only the front rims are named.
std::string WorkOn(const CarBuild& build) {
    const auto isBonnet = [](const auto& mod) { return mod->GetId().contains("_hood_"); };
    const auto bonnet = std::ranges::find_if(build.InstalledModDefinitions, isBonnet);
    // A build without a bonnet still gets a text, since the end of the list must not be
    // dereferenced.
    return fmt::format("{}, {}, {}, {} decals",
                       bonnet == build.InstalledModDefinitions.end() ? "no bonnet" : (*bonnet)->GetId(),
                       build.BasePaint.PaintFinishDefinition->GetId(),
                       build.Wheels.FrontRims().WheelDefinition->GetId(), build.DecalLayers.size());
}

// A part, a paint, wheels and a livery; then the game ends in the middle of an edit.
const Chapter Customise("customise", [](TestPlayer& player, const std::string& folder) {
    player.SignInAsGuest("Saffi_9");
    Choose(player, "Customise");
    LookAt(player, folder + "/customise");
    Choose(player, "Unlock all items");
    Choose(player, "BUY");
    Choose(player, "CONTINUE");

    Choose(player, "Mods");
    LookAt(player, folder + "/labels");
    Choose(player, "Bonnet");
    Choose(player, "Vented Bonnet");
    LookAt(player, folder + "/part");
    Choose(player, "INSTALL");
    player.Read("Front bumper");
    GoBack(player);

    Choose(player, "Paint");
    Choose(player, "Body paint");
    Choose(player, "Metallic");
    LookAt(player, folder + "/paint");
    Choose(player, "APPLY");

    Choose(player, "Wheels");
    LookAt(player, folder + "/wheels");
    Choose(player, "Front and rear");
    Choose(player, "Deep Dish");
    LookAt(player, folder + "/rims");
    Choose(player, "APPLY");
    player.Read("Front and rear");
    GoBack(player);

    Choose(player, "Paint");
    Choose(player, "Livery");
    player.Read("NEW DECALS");
    // The livery opens with the new decals in front; going back from them leads to the layers.
    GoBack(player);
    Choose(player, "Add layer");
    LookAt(player, folder + "/decal");
    Choose(player, "UPDATE LIVERY");
    LookAt(player, folder + "/livery");
    GoBack(player);

    Choose(player, "Mods");
    Choose(player, "Front bumper");
    Choose(player, "Lip Front");
    // No INSTALL follows, so this edit is still open when the chapter ends.
    player.Live(30);
});

// On the next day it goes on, and is paid for. The city sees the same car.
const Chapter Checkout("checkout", [](TestPlayer& player, const std::string& folder) {
    player.Read("Unfinished work");
    Choose(player, "Carry on");
    player.Read("CUSTOMISE");
    LookAt(player, folder + "/unfinished");
    // Four finished edits make up this number: bonnet, paint, rims and livery. The bumper that was
    // only looked at is not among them.
    Choose(player, "4 changes");
    LookAt(player, folder + "/bill");
    Choose(player, "CHECK OUT");
    player.Read("Change car");
    WaitForStreet(player);
    LookAt(player, folder + "/street");
    const auto& build = *CarManager::All().front()->CarBuild();
    // The bonnet's id starts with the car's own id, the other two do not. The text must match
    // WorkOn to the last comma.
    const auto wanted = build.CarDefinition->GetId() + "_hood_vent, paint_metallic, wheel_dish, 3 decals";
    if (WorkOn(build) != wanted) throw TestPlayer::GaveUp("The street has " + WorkOn(build) + ", not " + wanted);
});

}  // namespace
