/*
 * A tour of the garage that also measures it. It leafs through nine cars and gives up if the next
 * one usually takes too long to appear, then changes the car, signs a contract and visits the
 * level road. At last a link opened in the middle of a drive has to lead back to the garage with
 * the chosen car still there.
 */
#include <fmt/format.h>

#include "app/links/InboundLinkManager.h"
#include "cars/CarManager.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "garage/home/GarageHomeScreen.h"
#include "garage/home/LevelRoadScreen.h"
#include "shell/HeaderBar.h"
#include "tools/chapters/Chapter.h"

// Whoever leafs through their cars must not wait for them.
static constexpr int MostFramesToTheNextCar = 24;

// The one in the middle of the room.
static const CarManager* ShownCar() {
    // Height is multiplied away, so only the distance on the floor counts: a car at (0.3, 2, 0.4)
    // is 0.5 from the middle. Between two cars there may be none, and then the result is null.
    for (const auto* car : CarManager::All())
        if (glm::length(car->Rigidbody().Position() * Vec3{1, 0, 1}) < 1 &&
            !car->Owner().GetInChildren<Renderer>()->IsForcedOff())
            return car;
    return nullptr;
}

static int FramesToTheNextCar(TestPlayer& player) {
    // Needs a car on show already. The definition is what gets compared, so neighbouring cars must
    // be of different models for the change to be noticed.
    const Ref<CarDefinition> before = ShownCar()->CarBuild()->CarDefinition;
    ButtonNamed("Next").OnClick()();
    int frames = 0;
    player.WaitFor("next car", [&] {
        // Counts how often the wait looks; the pause after it is not part of the result.
        ++frames;
        const auto* shown = ShownCar();
        return shown && shown->CarBuild()->CarDefinition != before;
    });
    player.Live(60);
    return frames;
}

static void GoBack(TestPlayer& player) {
    player.Live(60);
    HeaderBar::Instance()->InvokeBack();
    player.Live(60);
}

static const Chapter Garage("garage", [](TestPlayer& player, const std::string& folder) {
    player.SignInAsGuest("Saffi_9");
    player.Read("PLAY");
    player.Live(120);
    player.TakePicture(folder + "/garage.png");

    std::vector<int> frames;
    // An odd number of presses has a true middle: sorted, the fifth of nine is frames[4]. Four
    // slow cars alone cannot fail the chapter.
    for (int press = 0; press < 9; ++press) frames.push_back(FramesToTheNextCar(player));
    std::ranges::sort(frames);
    fmt::print("The next car begins to appear after {} to {} frames, {} in the median\n", frames.front(), frames.back(),
               frames[4]);
    if (frames[4] > MostFramesToTheNextCar) throw TestPlayer::GaveUp("Cars take too long to appear");

    player.Tap("Change car");
    player.Tap("Rasuno");
    player.Live(90);
    player.TakePicture(folder + "/change_car.png");
    player.Tap("DRIVE");
    player.Read("RASUNO");

    SignPartsContract(player);

    player.Tap("Level road");
    player.WaitFor("level road", [] { return Scenes::FindFirst<LevelRoadEntry>() != nullptr; });
    player.Live(60);
    player.TakePicture(folder + "/level_road.png");
    GoBack(player);

    Drive(player, 50);
    // Opened while driving, so the game has to leave the street by itself.
    InboundLinkManager::TryHandleInboundLink("play-qvr://lobby-code/GULL-42");
    player.WaitFor("garage", [] { return Scenes::FindFirst<GarageHomeScreen>() != nullptr; });
    // The car chosen before the drive is still the one on show.
    player.Read("RASUNO");
});
