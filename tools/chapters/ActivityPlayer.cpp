/*
 * Takes a test player through an activity: it travels there, waits for the screens in their order,
 * steers with a given driver and takes pictures on the way. Everything waits by letting the player
 * run the game until a condition holds, so no call here returns before the game has got that far.
 * The constructor must finish first, as it finds the client and starts the contract that the rest
 * relies on. TravelTo sets the activity that names the pictures and selects the course.
 */
#include "tools/chapters/ActivityPlayer.h"

#include <fmt/format.h>

#include <ctime>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "races/RaceWay.h"
#include "start/loop/CruiseProcess.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"

ActivityPlayer::ActivityPlayer(TestPlayer& player, std::string folder, std::string district)
    : _player(player), _folder(std::move(folder)), _district(std::move(district)) {
    WaitForStreet(player);
    _client = &Scenes::FindFirst<CruiseProcess>()->GameServerClient();
    Await("contract for everything",
          _client->DebugStartUberContract(GameDatabase::Lookup<DistrictDefinition>(_district)));
    // Taken only after the contract call is done.
    _contracts = &_client->GameData().ActiveCar()->ContractsInfo();
}

// The call can finish only while the game runs on, so it is polled between frames and its result
// read afterwards.
void ActivityPlayer::Await(const std::string& what, const Task<>& call) const {
    _player.WaitFor(what, [&] { return call.IsDone(); });
    call.Result();
}

void ActivityPlayer::TravelTo(const std::string& activity) {
    _activity = activity;
    IWorldMap::Instance->OnNavRequestGenerated(
        CruiseNavReq::FastTravelTo(GameDatabase::Lookup<ActivityDefinition>(activity)));
    // The old street may still be in view just after the request, and would satisfy the wait below
    // at once.
    _player.Live(30);
    WaitForStreet(_player);
    _player.Live(40);
}

void ActivityPlayer::Photograph(const std::string& what) const {
    if (!_folder.empty()) _player.TakePicture(_folder + "/" + _activity + "_" + what + ".png");
}

void ActivityPlayer::StandAtStart() const {
    const auto isIntroduced = [] { return Scenes::FindFirst<RaceIntroScreen>() != nullptr; };
    // The introduction has to be seen first. Otherwise the wait for its absence would be over
    // before it had appeared.
    _player.WaitFor("introduction", isIntroduced);
    _player.Live(90);
    Photograph("intro");
    _player.WaitFor("face-off", [&] { return !isIntroduced(); });
    _player.Live(120);
    _player.CloseHelp();
    _player.Read("START");
    _player.Live(90);
    Photograph("faceoff");
    _player.Tap("START");
    _player.WaitFor("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });
}

void ActivityPlayer::WaitForView(const std::string& view, const std::function<bool()>& isThere) const {
    // What the game's own thread works: other programs on the machine don't count.
    const auto worked = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    constexpr double frame = 1.0 / 60;
    double game = 0, added = 0, longest = 0, last = worked();
    _player.WaitFor(view, [&] {
        // The thread's time since the last poll. Only what exceeds a frame is added: 0.05 s of
        // work adds about 0.033 s.
        const double taken = worked() - std::exchange(last, worked());
        longest = std::max(longest, taken);
        game += frame, added += std::max(taken - frame, 0.0);
        // A view that is there but still behind the blackout doesn't count as seen.
        return isThere() && !BlackoutScreen::Instance()->Showing();
    });
    fmt::print("The {} comes after {:.1f} s, and {:.1f} s that frames took longer, {:.2f} s the longest\n", view, game,
               added, longest);
}

Spline ActivityPlayer::Way() const {
    const HeldAsset<CourseBook> book("world/" + _district + "/courses");
    return WayOf(*book->Find(_activity), book->Courses.Roads);
}

void ActivityPlayer::DriveWith(WayDriver& driver, const std::string& end, const std::function<bool()>& hasEnded) const {
    const auto& simulator = *CarManager::All().front()->Owner().GetInChildren<CarSimulator>();
    int frames = 0;
    _player.WaitFor(end, [&] {
        _player.Steer(driver.GenerateFrameInput(simulator, {}));
        // Equality, so that each picture is taken once, after 5 and 15 seconds at 60 frames a
        // second.
        if (++frames == 300) Photograph("start");
        if (frames == 900) Photograph("drive");
        return hasEnded();
    });
    // Lets go of the controls, which would otherwise keep the driver's last input.
    _player.Steer({});
}
