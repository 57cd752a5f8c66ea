#include <SDL2/SDL_scancode.h>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "cars/drivers/WayDrivers.h"
#include "engine/assets/HeldAsset.h"
#include "engine/scene/Scene.h"
#include "gamedata/GameDatabase.h"
#include "start/loop/CruiseProcess.h"
#include "tools/chapters/Chapter.h"
#include "tutorial/InstructionalPanelsScreen.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"

namespace {

class ChallengePlayer {
public:
    ChallengePlayer(TestPlayer& player, const std::string& folder) : _player(player), _folder(folder) {
        WaitForStreet(player);
        auto& client = Scenes::FindFirst<CruiseProcess>()->GameServerClient();
        const auto signing = client.DebugStartUberContract(GameDatabase::Lookup<DistrictDefinition>("brinehook"));
        player.WaitFor("contract for everything", [&] { return signing.IsDone(); });
        signing.Result();
        _contracts = &client.GameData().ActiveCar()->ContractsInfo();
    }

    void TravelTo(const std::string& challenge) {
        _challenge = _contracts->GetContractChallenge(GameDatabase::Lookup<ChallengeDefinition>(challenge));
        IWorldMap::Instance->OnNavRequestGenerated(CruiseNavReq::FastTravelTo(_challenge->ChallengeDefinition));
        _player.Live(30);
        WaitForStreet(_player);
    }
    void Begin(bool readsHelp) {
        Photograph("portal");
        _player.Tap("PLAY");
        if (!readsHelp) return;
        _player.WaitFor("help", [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; });
        _player.Live(60);
        _player.PressKey(SDL_SCANCODE_ESCAPE);
    }
    // The project's own driver, on the course of the challenge.
    template<class Driver>
    void DriveUntil(const std::string& text) {
        const HeldAsset<CourseBook> book("world/brinehook/courses");
        const Spline way = book->Find(_challenge->ChallengeDefinition->GetId())->ToSpline();
        auto& car = *CarManager::All().front();
        Driver driver(car, way);
        const auto& simulator = *car.Owner().GetInChildren<CarSimulator>();
        _player.WaitFor("\"" + text + "\"", [&] {
            _player.Steer(driver.GenerateFrameInput(simulator, {}));
            return _player.Find(text) != nullptr;
        });
        _player.Steer({});
    }
    void DriveIntoWall() {
        CarInput straightOn;
        straightOn.Acceleration = SmoothInput::FromBool(true);
        _player.Steer(straightOn);
        _player.Read("You hit a wall");
        _player.Steer({});
    }
    // With the result on the screen.
    void Photograph(const std::string& what) {
        _player.Live(40);
        _player.TakePicture(_folder + "/" + _challenge->ChallengeDefinition->GetId() + "_" + what + ".png");
    }
    bool IsCompleted() const { return _challenge->Completed(); }
    int Attempts() const { return _challenge->Attempts(); }

private:
    TestPlayer& _player;
    const std::string _folder;
    Ref<ContractsInfo> _contracts;
    Ref<ContractChallenge> _challenge;
};

}  // namespace

static const Chapter Challenges("challenges", [](TestPlayer& player, const std::string& folder) {
    ChallengePlayer driver(player, folder);
    const auto expectCompleted = [&] {
        player.WaitFor("completed challenge", [&] { return driver.IsCompleted(); });
        WaitForStreet(player);
    };

    driver.TravelTo("chal_quay_sprint");
    driver.Begin(true);
    driver.DriveUntil<RacingDriver>("PASSED");
    driver.Photograph("passed");
    expectCompleted();

    driver.TravelTo("chal_cannery_zone");
    driver.Photograph("gate");
    driver.DriveUntil<SlidingDriver>("PASSED");
    expectCompleted();

    // Often enough lost, it may be paid for.
    driver.TravelTo("chal_fish_trial");
    for (int attempt = 0; attempt < 4; ++attempt) {
        driver.Begin(attempt == 0);
        driver.DriveIntoWall();
        driver.Photograph("lost" + std::to_string(attempt));
        if (attempt < 3) player.Tap("Retry");
    }
    player.Tap("Skip");
    expectCompleted();
});
