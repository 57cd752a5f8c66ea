// The cameras in the player's hands.
#include <SDL2/SDL.h>
#include <fmt/format.h>

#include "app/GameplaySettings.h"
#include "cameras/PhotoModeCameraSystem.h"
#include "engine/input/Devices.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "garage/home/GarageHomeScreen.h"
#include "hud/GameplayHudScreen.h"
#include "map/Minimap.h"
#include "start/loop/DistrictIntro.h"
#include "tools/chapters/Chapter.h"

namespace {

// Only the place of the main camera counts here. A camera that turns on the spot gives the same
// value before and after.
Vec3 Eye() { return Camera::Main()->Owner().Position(); }

// Less than 0.3 between the two places counts as standing still, so a slight sway of 0.1 does not
// pass for an answer to the player's hand.
void ExpectMove(Vec3 before, const char* by) {
    if (glm::distance(before, Eye()) < 0.3f) throw TestPlayer::GaveUp(std::string("The camera does not follow ") + by);
}

// Around the car in the garage, then on the street.
const Chapter Orbit("orbit", [](TestPlayer& player, const std::string& folder) {
    player.WaitFor("garage", [] { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; });
    player.Read("PLAY");
    player.Live(120);
    player.TakePicture(folder + "/orbit.png");
    const Vec2 screen = Devices::ScreenSize();
    Vec3 before = Eye();
    // Given in shares of the screen, to suit every size. On 1920 by 1080 the drag runs from (768,
    // 540) to (1248, 594), so mostly sideways.
    player.Drag(screen * Vec2(0.4f, 0.5f), screen * Vec2(0.65f, 0.55f));
    player.Live(60);
    ExpectMove(before, "the mouse");
    player.TakePicture(folder + "/orbit_turned.png");
    // Measured anew from the turned view; with the old value the drag alone would satisfy the
    // check for the fingers.
    before = Eye();
    player.SpreadFingers();
    player.Live(60);
    ExpectMove(before, "two fingers");
    player.TakePicture(folder + "/orbit_near.png");
    player.LeaveGarage();
    player.WaitFor("first look at the district", [] { return Scenes::FindFirst<LocationIntroScreen>() != nullptr; });
    // The pictures are taken 70, 140 and 210 frames after the intro screen has appeared.
    for (const char* moment : {"begins", "goes_on", "ends"}) {
        player.Live(70);
        player.TakePicture(folder + "/intro_" + moment + ".png");
    }
});

// Two places and the flight between them.
void FilmWithPhotoCamera(TestPlayer& player, const std::string& folder) {
    const Vec3 start = Eye();
    player.TapButton("Director");
    player.TapButton("AddPlace");
    player.Steer({.Left = SmoothInput::FromBool(true)});
    player.Live(60);
    // Letting go and waiting another 60 frames brings the camera to rest, so that the end noted
    // next is where the second place is added.
    player.Steer({});
    player.Live(60);
    const Vec3 end = Eye();
    ExpectMove(start, "the keys");
    player.TapButton("AddPlace");
    player.Live(30);
    player.TakePicture(folder + "/director.png");
    player.TapButton("Play");
    // The camera still stands at the end when Play is tapped. Waiting for the start first proves
    // that it has flown back; a wait for the end alone would be over at once.
    player.WaitFor("flight", [&] { return glm::distance(Eye(), start) < 0.5f; });
    player.WaitFor("its other end", [&] { return glm::distance(Eye(), end) < 0.5f; });
    player.TakePicture(folder + "/playback.png");
    // Each Escape goes back by one view, so the one pressed later in the Photos chapter is the
    // third, and it brings up the question that "Leave" answers.
    for (const char* way : {"to_editing", "to_photos"}) {
        player.PressKey(SDL_SCANCODE_ESCAPE);
        player.Live(40);
        player.TakePicture(fmt::format("{}/back_{}.png", folder, way));
    }
}

const Chapter Photos("photos", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    GameplaySettings::SetLowQuality(false);
    Drive(player, 60);
    const auto isOpen = [] { return Scenes::FindFirst<PhotoModeCameraSystem>() != nullptr; };
    // The first call returns the minimap's click handler and the second runs it, so no tap on the
    // small button is needed.
    Scenes::FindFirst<GameplayHudScreen>()->Minimap().OnPhotoModeClick()();
    player.WaitFor("photo mode", isOpen);
    player.Live(90);
    player.TakePicture(folder + "/photomode.png");
    FilmWithPhotoCamera(player, folder);
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Live(40);
    player.TakePicture(folder + "/film_question.png");
    player.Tap("Leave");
    player.WaitFor("end of photo mode", [&] { return !isOpen(); });
    Drive(player, 60);
    player.TakePicture(folder + "/after_photomode.png");
});

}  // namespace
