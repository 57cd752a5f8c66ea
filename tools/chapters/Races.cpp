#include <SDL2/SDL_scancode.h>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "cars/drivers/WayDrivers.h"
#include "engine/assets/HeldAsset.h"
#include "engine/scene/Scene.h"
#include "gamedata/GameDatabase.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "start/loop/CruiseProcess.h"
#include "tools/chapters/Chapter.h"
#include "tutorial/InstructionalPanelsScreen.h"
#include "world/CourseBook.h"

// From the choice of a race to what comes of it, with the project's own driver at the wheel.
static void DriveRace(TestPlayer& player, const std::string& folder, const Ref<ContractRace>& race) {
    const auto id = race->RaceDefinition->GetId();
    const auto photograph = [&](const char* what) { player.TakePicture(folder + "/" + id + "_" + what + ".png"); };
    IWorldMap::Instance->OnNavRequestGenerated(RaceNavReq::ForContractRace(race));
    const auto hasHelp = [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; };
    player.WaitFor("face-off", [&] { return hasHelp() || player.Find("START"); });
    player.Live(60);
    if (hasHelp()) player.PressKey(SDL_SCANCODE_ESCAPE);
    player.Read("START");
    player.Live(120);
    photograph("faceoff");
    player.Tap("START");
    player.WaitFor("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });

    const HeldAsset<CourseBook> book("world/brinehook/courses");
    const Spline way = book->Find(id)->ToSpline();
    auto& car = *CarManager::All().front();
    RacingDriver driver(car, way);
    const auto& simulator = *car.Owner().GetInChildren<CarSimulator>();
    int frames = 0;
    player.WaitFor("finish", [&] {
        player.Steer(driver.GenerateFrameInput(simulator, {}));
        if (++frames == 900) photograph("drive");
        return Scenes::FindFirst<RaceResultsScreen>() != nullptr;
    });
    player.Steer({});
    player.Live(240);
    photograph("result");
}

static const Chapter Races("races", [](TestPlayer& player, const std::string& folder) {
    WaitForStreet(player);
    auto& client = Scenes::FindFirst<CruiseProcess>()->GameServerClient();
    const auto signing = client.DebugStartUberContract(GameDatabase::Lookup<DistrictDefinition>("brinehook"));
    player.WaitFor("contract for everything", [&] { return signing.IsDone(); });
    signing.Result();
    auto& contracts = client.GameData().ActiveCar()->ContractsInfo();
    const Ref race = contracts.GetContractRace(GameDatabase::Lookup<RaceDefinition>("race_tidewall_dash"));
    DriveRace(player, folder, race);
    player.Tap("CONTINUE");
    player.Read("Parts contract");  // what it brought
    player.Tap("CONTINUE");
    player.WaitFor("won race", [&] { return race->Completed(); });
    WaitForStreet(player);
});
