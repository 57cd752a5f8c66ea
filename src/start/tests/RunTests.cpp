#include <SDL2/SDL_scancode.h>

#include "app/GameplaySettings.h"
#include "app/links/InboundLinkManager.h"
#include "cameras/Cutscenes.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Graphics.h"
#include "engine/net/PinnedKeys.h"
#include "engine/scene/Scenes.h"
#include "engine/services/ProtectedStorage.h"
#include "localserver/storage/Sqlite.h"
#include "start/HomeLogin.h"
#include "start/HomeProgress.h"
#include "start/tests/GameFixture.h"

namespace {

class Runs : public GameFixture {
protected:
    struct Things {
        std::size_t objects, assets, waits;
        int textures;
    };
    static Things All() {
        const auto objects = Scenes::FindAll<Component>(true).size();
        return {objects, Assets::HeldKeys().size(), FramePoint::Update.WaitCount(), Graphics::InUse().textures};
    }
};
TEST_F(Runs, ANewOneLeavesNothingOfTheLastOne) {
    PlayToStreet();
    EXPECT_THAT(log.lines, testing::Contains("SocketIoRealtimeGameServerTransport: connected"));
    const auto settled = [&] {
        GoToStreet();
        player.Live(300);
        return All();
    };
    settled();
    StayAwayForLong();
    const auto first = settled();
    constexpr int Runs = 20;
    // Pictures, songs and offers change from run to run. What one leaves behind is there in all that follow.
    auto last = first;
    for (int run = 0; run < Runs; ++run) {
        StayAwayForLong();
        const auto all = settled();
        if (run < Runs / 2) continue;
        if (run == Runs / 2) last = all;
        last.objects = std::min(last.objects, all.objects);
        last.assets = std::min(last.assets, all.assets);
        last.waits = std::min(last.waits, all.waits);
        last.textures = std::min(last.textures, all.textures);
    }
    EXPECT_LT(last.objects, first.objects + Runs / 2);
    EXPECT_LT(last.assets, first.assets + Runs / 2);
    EXPECT_LT(last.waits, first.waits + Runs / 2);
    EXPECT_LT(last.textures, first.textures + Runs / 2);
}

// The sentence leads on: behind it the game goes on where it was.
TEST_F(Runs, LosingTheServerAtAnyStepOfTheStartIsTold) {
    PlayToStreet();
    std::string last;
    const int sink = Log::AddSink([&](const LogEntry& entry) {
        if (!last.empty() && entry.message.starts_with(last)) last.clear(), server.reset();
    });
    for (const char* step :
         {"Executing QvrBootstrapperProcess", "Connecting to game server", "Loaded SaveData", "Build version validated",
          "Getting the download details", "Game database loaded", "Environment setup process complete"}) {
        SCOPED_TRACE(step);
        last = step;
        StayAwayForLong();
        player.Read("The game cannot reach its server. Check your connection and try again.");
        Start();
        player.Tap("OK");
        GoToStreet();
        EXPECT_EQ(CarManager::All().front()->CarDriver()->Username, "Mio_7");
    }
    Log::RemoveSink(sink);
}

TEST_F(Runs, WhatKeepsARunFromBeginningIsTold) {
    const auto noAccess = "The game may not write to its folder, " + Folders::Persistent() +
                          ". Allow it to, then carry on. Nothing of yours is lost.";
    const std::pair<std::exception_ptr, std::string> cases[] = {
        {std::make_exception_ptr(std::system_error(std::make_error_code(std::errc::no_space_on_device))),
         "This device has no room left. Make some, then carry on. Nothing of yours is lost."},
        {std::make_exception_ptr(SqliteError(13, "full")),
         "This device has no room left. Make some, then carry on. Nothing of yours is lost."},
        {std::make_exception_ptr(std::system_error(std::make_error_code(std::errc::permission_denied))), noAccess},
        {std::make_exception_ptr(SqliteError(8, "read only")), noAccess},
        {std::make_exception_ptr(SqliteError(5, "locked")),
         "The game is open in another window. Close that one to play here."},
        {std::make_exception_ptr(DamagedProgressError(true)),
         "The book with your progress on this device is damaged. You carry on from its latest copy. At most a day is "
         "missing."},
        {std::make_exception_ptr(DamagedProgressError(false)),
         "The book with your progress on this device is damaged. It has been put aside, and a new one begins."},
        {std::make_exception_ptr(LostLoginError({{"m1", "Mio"}})),
         "Your login on this device was damaged. All your progress is there, and you have a new login."},
        {std::make_exception_ptr(DamagedAssetError("world/brinehook", "its bytes are damaged")),
         "Some of the city arrived damaged. It is being fetched again."},
        {std::make_exception_ptr(HttpError(HttpError::Kind::TimedOut, "?")),
         "No game server answers at quay:7700. Is it running, and is the address right?"},
        {std::make_exception_ptr(ForeignKeyError("?")),
         "The server at quay:7700 has another key than the address you were given. Ask for the address anew and copy "
         "all of it."},
        {std::make_exception_ptr(KeyringError("locked", true)),
         "This device's keyring holds your login and does not answer. Unlock it, then try again."},
        {std::make_exception_ptr(std::runtime_error("?")), "That did not work. Try again in a moment."}};
    std::size_t next = 0;
    Play([&] {
        if (next < std::size(cases)) std::rethrow_exception(cases[next++].first);
    });
    Scenes::FindFirst<QvrBootstrapperProcess>()->ServerName = "quay:7700";
    for (const auto& [failure, sentence] : cases) {
        player.Read(sentence);
        player.Tap("OK");
        player.WaitFor("end of the dialog", [&] { return !player.Find(sentence); });
    }
    player.Read("PLAY AS GUEST");
}

TEST_F(Runs, WhoeverFindsNoServerMayLeave) {
    Play([] { throw HttpError(HttpError::Kind::TimedOut, "?"); });
    Scenes::FindFirst<QvrBootstrapperProcess>()->ServerName = "quay:7700";
    player.Tap("Quit");
    player.WaitFor("end", &App::IsQuitting);
}

// The car stops, the player reads why, and the next run waits at the closed door.
TEST_F(Runs, MaintenanceEndsACruise) {
    PlayToStreet();
    options.port = std::stoi(uri.substr(uri.rfind(':') + 1));
    options.maintenance.Allowed = true;
    Start();
    player.Read("Repairs are about to begin. The game starts again and tells you when you can go on.");
    player.Tap("OK");
    player.Read("We are repairing things. Everything of yours is safe. Look in again in a while.");
    options.maintenance.Allowed = false;
    Start();
    player.Tap("Try again");
    GoToStreet();
}

// Whoever drove on would win for nothing.
TEST_F(Runs, WhatIsDoneWithTheLoginElsewhereEndsACruise) {
    PlayToStreet();
    const auto access = Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient().GetRealtimeAccess();
    player.WaitFor("login", [&] { return access.IsDone(); });
    ServerGame rival(uri);
    rival.transport->SetPlayerAuthorization(access.Result().AuthToken);
    rival.Ask(Operations::StartNewSession());
    player.Read("You signed in somewhere else.");
    player.Tap("OK");
    GoToStreet();

    rival.Ask(Operations::LogoutAll());
    player.Read("This server does not know your login any more.");
    player.Tap("OK");
    player.Read("PLAY AS GUEST");  // it is told once
}

// The screen shows the player's progress, and fades while that goes.
TEST_F(Runs, OneEndsUnderAnyScreen) {
    Play();
    player.SignInAsGuest("Mio_7");
    player.BuyFirstCar();
    player.Tap("PLAY");
    player.Read("CRUISE");
    player.TapButton("MissionsButton");
    player.Read("Today");
    StayAwayForLong();
    GoToStreet();
}

TEST_F(Runs, SlowDevicesGetLowQualityOnce) {
    player.FrameSeconds = 1.0 / 19;
    PlayToStreet();
    EXPECT_TRUE(GameplaySettings::LowQuality());
    player.FrameSeconds = 1.0 / 60;
    StayAwayForLong();
    GoToStreet();
    EXPECT_TRUE(GameplaySettings::LowQuality());
    EXPECT_EQ(std::ranges::count(log.lines, "Performing benchmark"), 1);
}

TEST_F(Runs, DistrictsGreetPlayersOnceTheyArrive) {
    auto& greeting = InstantiateAsset<DistrictIntroCutscene>("cameras/DistrictIntroCutscene");
    greeting.Owner().KeepAcrossScenes();
    greeting.Owner().SetPosition({40, 0, 70});
    const auto* eye = greeting.Owner().FindChild("Eye");
    Play();
    player.SignInAsGuest("Mio_7");
    player.BuyFirstCar();
    player.LeaveGarage();
    player.Read("BRINEHOOK");
    player.WaitFor("greeting", [&] { return eye->ActiveInHierarchy(); });
    player.PressKey(SDL_SCANCODE_ESCAPE);  // or all of it would pass
    player.WaitFor("end of the greeting", [&] { return !eye->ActiveInHierarchy(); });
    player.WaitFor("street", [&] { return IsOnStreet() && !player.Find("BRINEHOOK"); });
    const Vec3 away = CarManager::All().front()->Rigidbody().Position() - greeting.DriveTargetPosition()->Position();
    EXPECT_LT(glm::length(away * Vec3{1, 0, 1}), 1);
}

// From the first screen on, half of the time.
TEST_F(Runs, NobodyHasToWatch) {
    player.AfterFrame = [this, frame = 0]() mutable {
        if (++frame % 30 == 0) player.SetMinimised(frame % 60 == 0);
        std::this_thread::sleep_for(std::chrono::microseconds(200));  // the server keeps real time
    };
    PlayToStreet();
    player.AfterFrame = nullptr;
    player.SetMinimised(false);
    player.Steer({.Acceleration = SmoothInput::FromBool(true)});
    player.Live(120);
    const auto& car = CarManager::All().front()->Rigidbody();
    const float speed = glm::length(car.Velocity());
    const Vec3 place = car.Position();
    player.SetMinimised(true);
    player.Live(600);
    EXPECT_EQ(car.Position(), place);
    player.SetMinimised(false);
    player.Live(1);
    EXPECT_GT(speed, 1);
    EXPECT_NEAR(glm::distance(car.Position(), place), speed / 60, speed / 600);
}

// Frames go on until everything has unwound, and what is left of the cruise lives in them.
TEST_F(Runs, TheGameCanBeQuitOnTheStreet) {
    PlayToStreet();
    App::Quit();
    EXPECT_NO_FATAL_FAILURE(player.Live(60));
}

// Somebody who closes the window has done something a moment ago.
TEST_F(Runs, WhatWasDoneLastReachesTheServer) {
    PlayToStreet();
    auto& client = Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient();
    const auto access = ServerGame::Wait(client.GetRealtimeAccess());
    const auto jump = Find<TrackableDefinition>("trk_jump_performed");
    const auto quits = App::OnQuit.Subscribe([&] { client.ReportTrackablesProgress(jump, 3).Forget(); });
    const Ref process = Scenes::FindFirst<QvrBootstrapperProcess>();
    App::Quit();
    EXPECT_TRUE(process->AnyRequestsInFlight());
    for (int frame = 0; process->AnyRequestsInFlight() && frame < 1000; ++frame) {
        App::Pump();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ServerGame later(uri);
    later.transport->SetPlayerAuthorization(access.AuthToken);
    const auto milestones = later.Ask(Operations::GetGameData()).GameData.Milestones;
    const auto jumps = Find<MilestoneDefinition>("ms_jumps");
    EXPECT_EQ(std::ranges::find(milestones, jumps, &MilestoneDto::MilestoneDefinition)->CumulativeProgress, 3);
}

// Somewhere else, and back on the street.
TEST_F(Runs, LinksEndACruise) {
    PlayToStreet();
    const Ref car = CarManager::All().front();
    EXPECT_TRUE(InboundLinkManager::TryHandleInboundLink("play-qvr://car/rasumo"));
    player.WaitFor("journey", [&] { return !car; });
    player.Read("RASUNO");
}

}  // namespace
