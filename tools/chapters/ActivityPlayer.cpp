#include "tools/chapters/ActivityPlayer.h"

#include <SDL2/SDL_scancode.h>
#include <fmt/format.h>

#include <chrono>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "engine/assets/HeldAsset.h"
#include "engine/scene/Scene.h"
#include "gamedata/GameDatabase.h"
#include "races/RaceWay.h"
#include "start/loop/CruiseProcess.h"
#include "tutorial/InstructionalPanelsScreen.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"

ActivityPlayer::ActivityPlayer(TestPlayer& player, std::string folder, std::string district)
    : _player(player), _folder(std::move(folder)), _district(std::move(district)) {
    WaitForStreet(player);
    _client = &Scenes::FindFirst<CruiseProcess>()->GameServerClient();
    _contracts = &_client->GameData().ActiveCar()->ContractsInfo();
}

void ActivityPlayer::Await(const std::string& what, const Task<>& call) const {
    _player.WaitFor(what, [&] { return call.IsDone(); });
    call.Result();
}

// Whether a contract of the car waits for it.
static bool IsWanted(const ContractsInfo& contracts, ActivityDefinition* activity) {
    const auto isOpen = [](const auto& found) { return found && !found->Completed(); };
    if (auto* race = dynamic_cast<RaceDefinition*>(activity)) return isOpen(contracts.GetContractRace(race));
    return isOpen(contracts.GetContractChallenge(dynamic_cast<ChallengeDefinition*>(activity)));
}

void ActivityPlayer::TravelTo(const std::string& activity) {
    _activity = activity;
    auto* definition = GameDatabase::Lookup<ActivityDefinition>(activity);
    if (!IsWanted(*_contracts, definition))
        Await("contract for everything",
              _client->DebugStartUberContract(GameDatabase::Lookup<DistrictDefinition>(_district)));
    IWorldMap::Instance->OnNavRequestGenerated(CruiseNavReq::FastTravelTo(definition));
    _player.Live(30);
    WaitForStreet(_player);
    _player.Live(40);
}

void ActivityPlayer::Photograph(const std::string& what) const {
    _player.TakePicture(_folder + "/" + _activity + "_" + what + ".png");
}

void ActivityPlayer::CloseHelp() const {
    if (!Scenes::FindFirst<InstructionalPanelsScreen>()) return;
    _player.Live(60);
    _player.PressKey(SDL_SCANCODE_ESCAPE);
}

void ActivityPlayer::WaitForView(const std::string& view, const std::function<bool()>& isThere) const {
    using Clock = std::chrono::steady_clock;
    constexpr double frame = 1.0 / 60;
    double game = 0, added = 0;
    auto last = Clock::now();
    _player.WaitFor(view, [&] {
        const double taken = std::chrono::duration<double>(Clock::now() - last).count();
        last = Clock::now();
        game += frame, added += std::max(taken - frame, 0.0);
        return isThere() && !BlackoutScreen::Instance()->Showing();
    });
    fmt::print("The {} comes after {:.1f} s, and {:.1f} s that the machine took longer\n", view, game, added);
}

Spline ActivityPlayer::Way() const {
    const HeldAsset<CourseBook> book("world/" + _district + "/courses");
    return WayOf(*book->Find(_activity), book->Courses.Roads);
}

void ActivityPlayer::DriveWith(WayDriver& driver, const std::string& end, const std::function<bool()>& hasEnded) const {
    constexpr int photographsEvery = 600;  // frames
    const auto& simulator = *CarManager::All().front()->Owner().GetInChildren<CarSimulator>();
    int frames = 0;
    _player.WaitFor(end, [&] {
        _player.Steer(driver.GenerateFrameInput(simulator, {}));
        if (++frames % photographsEvery == 300) Photograph(fmt::format("drive{}", frames / photographsEvery + 1));
        return hasEnded();
    });
    _player.Steer({});
}
