/*
 * A new guest gets from the first screen to the end of a race by way of a gamepad that exists only
 * as written input. The helper press sends single buttons, and answer presses whatever the focus
 * has found by itself, so a focus that begins on the wrong control leads the chapter astray. On
 * the way the quick settings and the map are opened and closed again. An ActivityPlayer handles
 * the trip to the race and the driving.
 */
#include "app/navigation/IWorldMap.h"
#include "engine/controls/Focus.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "flows/QuickSettingsScreen.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "shell/InstructionalPanelsScreen.h"
#include "tools/chapters/ActivityPlayer.h"

// From the first screen to a won race, with nothing but a gamepad.
static const Chapter Gamepad("gamepad", [](TestPlayer& player, const std::string& folder) {
    Devices::SetPresent(DeviceKind::Gamepad, true, "Quayside Pad 2");
    const auto press = [&](std::initializer_list<const char*> buttons) {
        // Strings rather than plain pointers, so that the device's name can be put in front with a
        // plus.
        for (const std::string button : buttons) {
            // Three frames down and three up make separate presses, so the same button twice in a
            // row counts twice.
            Devices::Write("<Gamepad>/" + button, 1), player.Live(3);
            Devices::Write("<Gamepad>/" + button, 0), player.Live(3);
        }
    };
    const auto answer = [&](const char* text) {  // what the focus finds by itself
        player.Read(text);
        player.Live(60);
        if (!Focus::IsShown()) press({"buttonSouth"});  // which only shows where it is
        press({"buttonSouth"});
    };
    answer("PLAY AS GUEST");
    answer("OK");
    player.Read("Join in");
    player.Live(60);
    // A fixed path over the name screen, which depends on its layout. The text read below shows
    // that it led to a name that can be taken.
    press({"dpad/up", "dpad/right", "dpad/up", "dpad/right", "dpad/down", "dpad/right", "dpad/up", "dpad/up"});
    player.TakePicture(folder + "/gamepad_name.png");
    player.Read("That one is free");
    press({"buttonSouth"});
    answer("You found us. I'm Teska.");
    answer("This town sleeps at ten. We don't.");
    player.Read("I know how to drive");
    player.Live(60);
    // The wanted answer lies to the right of where the focus begins, here and in the question
    // after it, so answer would press the wrong one.
    press({"dpad/right", "buttonSouth"});
    player.Read("Skip every lesson? Help stays one tap away.");
    player.Live(60);
    player.TakePicture(folder + "/gamepad_answer.png");
    press({"dpad/right", "buttonSouth"});
    answer("SEE THE CARS");
    answer("BUY");
    answer("Tap to continue");

    const auto hasSettings = [] { return Scenes::FindFirst<QuickSettingsScreen>() != nullptr; };
    WaitForStreet(player);
    player.Live(60);
    // On the street this button is the handbrake, while on an open screen it goes back, as further
    // down. Here it must open nothing.
    press({"buttonEast"});
    player.Live(30);
    if (hasSettings()) throw TestPlayer::GaveUp("The handbrake opens the quick settings");
    press({"start"});
    player.WaitFor("quick settings", hasSettings);
    player.Live(60);
    press({"dpad/down"});
    if (!Focus::IsShown()) throw TestPlayer::GaveUp("No button leads into the quick settings");
    player.TakePicture(folder + "/gamepad_settings.png");
    press({"buttonEast"});
    player.WaitFor("end of the quick settings", [&] { return !hasSettings(); });
    press({"select"});
    player.WaitFor("map", [] { return IWorldMap::Instance->IsOpen(); });
    player.Live(60);
    press({"dpad/right", "dpad/right", "dpad/up"});
    player.TakePicture(folder + "/gamepad_map.png");
    press({"buttonEast"});
    player.WaitFor("end of the map", [] { return !IWorldMap::Instance->IsOpen(); });

    ActivityPlayer driver(player, folder);
    driver.TravelTo("race_tidewall_dash");
    answer("PLAY");
    player.WaitFor("help", [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; });
    player.Live(60);
    // Closes the help, which would otherwise keep START from getting the press.
    press({"buttonEast"});
    answer("START");
    player.WaitFor("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });
    driver.Drive<RacingDriver>("finish", [] { return Scenes::FindFirst<RaceFinishedScreen>() != nullptr; });
    answer("CONTINUE");
    // Two screens in a row end with the same text. The pause lets the first go, so that the second
    // is not mistaken for it.
    player.Live(60);
    answer("CONTINUE");
    WaitForStreet(player);
});
