#include <SDL2/SDL_scancode.h>

#include "app/GameplaySettings.h"
#include "app/navigation/IWorldMap.h"
#include "cameras/PhotoModeCameraSystem.h"
#include "engine/scene/Scene.h"
#include "gamedata/GameDatabase.h"
#include "hud/GameplayHudScreen.h"
#include "map/Minimap.h"
#include "tools/chapters/ActivityPlayer.h"

namespace {

void OpenMap(TestPlayer& player) {
    player.PressKey(SDL_SCANCODE_M);
    player.WaitFor("map", [] { return IWorldMap::Instance->IsOpen(); });
    player.Live(60);
}

const Chapter Photos("photos", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    GameplaySettings::SetLowQuality(false);
    Drive(player, 60);
    const auto isOpen = [] { return Scenes::FindFirst<PhotoModeCameraSystem>() != nullptr; };
    Scenes::FindFirst<GameplayHudScreen>()->Minimap().OnPhotoModeClick()();
    player.WaitFor("photo mode", isOpen);
    player.Live(90);
    player.TakePicture(folder + "/photomode.png");
    Scenes::FindFirst<PhotoModeCameraSystem>()->OnBackClick()();
    player.WaitFor("end of photo mode", [&] { return !isOpen(); });
    Drive(player, 60);
    player.TakePicture(folder + "/after_photomode.png");
});

// The keys to the other district, and the way there.
const Chapter Keys("keys", [](TestPlayer& player, const std::string& folder) {
    ActivityPlayer driver(player, folder);
    const Ref district = GameDatabase::Lookup<DistrictDefinition>("vesperfell");
    const Ref car = driver.Client().GameData().ActiveCar();
    driver.Await("levels", driver.Client().DebugAdd5Levels(car));
    for (const auto& key : district->KeyContracts) {
        const auto signing = driver.Client().StartDistrictKeyContract(car, district, key.KeyId);
        player.WaitFor("contract for a key", [&] { return signing.IsDone(); });
        driver.Await("end of the contract", driver.Client().DebugCompleteContract(signing.Result()));
    }
    OpenMap(player);
    player.TakePicture(folder + "/map.png");
    player.Tap("Ready to collect");
    player.Live(60);
    player.TakePicture(folder + "/contracts.png");
    for (const char* picture : {"first_key", "second_key"}) {
        player.Tap("COLLECT");
        player.Read("Tap to continue");
        player.Live(60);
        player.TakePicture(folder + "/" + picture + ".png");
        player.TapToContinue();
        player.Live(120);
    }
});

}  // namespace
