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
    void Begin() {
        Photograph("portal");
        _player.Tap("PLAY");
        // The first attempt of its kind begins with help.
        const auto hasHelp = [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; };
        _player.Live(420);
        if (hasHelp()) _player.PressKey(SDL_SCANCODE_ESCAPE);
    }
    // The project's own driver, on the course of the challenge.
    template<class Driver>
    void DriveUntilCompleted() {
        const HeldAsset<CourseBook> book("world/brinehook/courses");
        const Spline way = book->Find(_challenge->ChallengeDefinition->GetId())->ToSpline();
        auto& car = *CarManager::All().front();
        Driver driver(car, way);
        const auto& simulator = *car.Owner().GetInChildren<CarSimulator>();
        int frames = 0;
        _player.WaitFor("end of the drive", [&] {
            _player.Steer(driver.GenerateFrameInput(simulator, {}));
            if (++frames == 900) _player.TakePicture(_folder + "/" + _challenge->ChallengeDefinition->GetId() + ".png");
            return _challenge->Completed();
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
    driver.Begin();
    driver.DriveUntilCompleted<RacingDriver>();
    expectCompleted();

    driver.TravelTo("chal_fish_trial");
    driver.Begin();
    driver.DriveIntoWall();
    driver.Photograph("lost");
});
