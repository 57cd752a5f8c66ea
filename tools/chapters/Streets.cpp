/*
 * Tries the map by hand, fetches the keys to a second district, and borrows a car and gives it
 * back. All three look at the state of the game as well as at pictures: where the map stands,
 * whether the server has answered, which car is driven. OpenMap is shared by the first two, and
 * ExpectCar serves the last. Contracts and levels are given by the server's debug calls, so nobody
 * has to drive for them.
 */
#include <SDL2/SDL_scancode.h>

#include "app/navigation/IWorldMap.h"
#include "challenges/kinds/AprilFoolsCarEnterZone.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "map/WorldMapScreen.h"
#include "map/layout/WorldMapTransform.h"
#include "tools/chapters/ActivityPlayer.h"

namespace {

// Returns when the map says it is open and has had 60 frames more, so that touches meet it at
// rest.
void OpenMap(TestPlayer& player) {
    player.PressKey(SDL_SCANCODE_M);
    player.WaitFor("map", [] { return IWorldMap::Instance->IsOpen(); });
    player.Live(60);
}

// By mouse, wheel and fingers.
const Chapter Map("map", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    OpenMap(player);
    // Looked up after the map has been opened, and used as a reference until it is closed at the
    // end.
    const auto& map = *WorldMapScreen::Instance()->Owner().GetInChildren<WorldMapTransform>();
    const auto expect = [](bool isSo, const char* what) {
        if (!isSo) throw TestPlayer::GaveUp(std::string("The map does not ") + what);
    };
    const Vec2 screen = Devices::ScreenSize();
    const float before = map.Focus().y;
    // Places are shares of the screen, so the drag fits any size. From 0.6 up to 0.3 of the
    // height, the focus has to end with a smaller y.
    player.Drag(screen * Vec2(0.7f, 0.6f), screen * Vec2(0.7f, 0.3f));
    player.Live(40);
    expect(map.Focus().y < before, "follow the mouse");
    const float far = map.Zoom();
    player.TurnWheel(3);
    player.Live(20);
    expect(map.Zoom() > far, "come nearer by the wheel");
    // Measured anew after the wheel, so the fingers have to bring something of their own and
    // cannot pass on what the wheel did.
    const float near = map.Zoom();
    player.SpreadFingers();
    player.Live(40);
    expect(map.Zoom() > near, "come nearer by two fingers");
    player.TakePicture(folder + "/map_near.png");
    // Ten times as many steps back as were made forward, so that the three places can be found on
    // the map again.
    player.TurnWheel(-30);
    player.Live(20);
    for (const char* place : {"Garage", "SlipwayIcon", "Blackmarket"}) {
        player.TapButton(place);
        player.Live(60);
        player.TakePicture(folder + "/map_" + place + ".png");
        // Hardly a movement at all: a hundredth of the height, about 7 pixels of 720.
        player.Drag(screen * Vec2(0.7f, 0.2f), screen * Vec2(0.7f, 0.21f));  // on the ground: nothing is chosen then
        player.Live(40);
    }
    player.PressKey(SDL_SCANCODE_ESCAPE);
    player.WaitFor("street", [] { return !IWorldMap::Instance->IsOpen(); });
});

// The keys to the other district, and the way there.
const Chapter Keys("keys", [](TestPlayer& player, const std::string& folder) {
    ActivityPlayer driver(player, folder);
    const Ref district = GameDatabase::Lookup<DistrictDefinition>("vesperfell");
    const Ref car = driver.Client().GameData().ActiveCar();
    driver.Await("levels", driver.Client().DebugAdd5Levels(car));
    // One contract after the other: each is signed, and its answer is needed to name the contract
    // that is then completed. The levels come before, as the car has to be far enough for them.
    for (const auto& key : district->KeyContracts) {
        const auto signing = driver.Client().StartDistrictKeyContract(car, district, key.KeyId);
        player.WaitFor("contract for a key", [&] { return signing.IsDone(); });
        driver.Await("end of the contract", driver.Client().DebugCompleteContract(signing.Result()));
    }
    OpenMap(player);
    player.TakePicture(folder + "/map.png");
    for (const char* picture : {"first_key", "second_key"}) {
        player.Tap("Ready to collect");
        player.Tap("COLLECT");
        player.TapToContinue();  // past what the contract brought
        // Two waits, because the same question comes twice. Without waiting for the first to go,
        // the second wait would take it for the next one, and the picture would show the rewards
        // instead of the key.
        player.WaitFor("end of the rewards", [&] { return !player.IsAskedToGoOn(); });
        player.WaitFor("question to go on", [&] { return player.IsAskedToGoOn(); });
        player.TakePicture(folder + "/" + picture + ".png");
        player.TapToContinue();
        player.Live(120);
    }
    // After the second key there is one more screen to go past, which the loop has left standing.
    player.TakePicture(folder + "/unlocked.png");
    player.TapToContinue();
    player.Live(120);
    player.TakePicture(folder + "/district.png");
    player.Tap("CRUISE");
    player.Live(120);
    WaitForStreet(player);
    player.Live(60);
    player.TakePicture(folder + "/vesperfell.png");
});

// Asks the car that stands first among all, the player's own, for the id of its definition.
void ExpectCar(const std::string& name) {
    const auto driven = CarManager::All().front()->CarBuild()->CarDefinition->GetId();
    if (driven != name) throw TestPlayer::GaveUp("The car is a " + driven + ", not a " + name);
}

// A car that the game lends, and back to one's own. Only in its season, or in a build for developers.
const Chapter LentCar("lentcar", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    player.WaitFor("zone", [] { return Scenes::FindFirst<AprilFoolsCarEnterZone>() != nullptr; });
    const auto& zone = Scenes::FindFirst<AprilFoolsCarEnterZone>()->Owner();
    // Puts the car into the zone instead of driving there; place and direction are the zone's own.
    CarManager::All().front()->ResetToLocation(zone.Position(), zone.Rotation());
    player.Read("BUILT UP");
    player.Live(60);
    player.TakePicture(folder + "/offer.png");
    player.Tap("BUILT UP");
    player.Live(120);
    WaitForStreet(player);
    player.Live(60);
    player.TakePicture(folder + "/lent.png");
    ExpectCar("obelant");
    // The key that opens the map elsewhere gives the lent car back here, and the check below holds
    // the game to it.
    player.PressKey(SDL_SCANCODE_M);
    player.Live(120);
    WaitForStreet(player);
    ExpectCar("nibbet");
});

}  // namespace
