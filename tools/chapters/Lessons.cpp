#include <SDL2/SDL_scancode.h>

#include "app/links/InboundLinkManager.h"
#include "cars/drivers/WayDrivers.h"
#include "engine/assets/Assets.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "model/TutorialUtilities.h"
#include "races/RaceWay.h"
#include "shell/InstructionalPanelsScreen.h"
#include "start/loop/GameplayLoopProcess.h"
#include "tools/chapters/Chapter.h"
#include "tools/chapters/KeyPlayer.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"
#include "world/cameras/DrivingCamera.h"

static void ListenTo(TestPlayer& player, std::initializer_list<const char*> lines) {
    for (const char* line : lines) {
        player.Read(line);
        player.TapToContinue();
    }
}

static void ReadHelp(TestPlayer& player) {
    player.WaitFor("help", [] { return Scenes::FindFirst<InstructionalPanelsScreen>() != nullptr; });
    player.CloseHelp();
}

// Until the lesson says how it went.
template<class Driver>
static void DriveAlong(TestPlayer& player, const Spline& way, const std::function<bool()>& isOver) {
    player.WaitFor("lesson",
                   [] { return Scenes::FindFirst<GameplayCamera>() && !BlackoutScreen::Instance()->Showing(); });
    const auto& car = *CarManager::All().front();
    const auto& simulator = *car.Owner().GetInChildren<CarSimulator>();
    Driver driver(car, way);
    player.WaitFor("end of the lesson", [&] {
        player.Steer(driver.GenerateFrameInput(simulator, {}));
        return isOver();
    });
    player.Steer({});
}

static void FollowRoute(TestPlayer& player, const CourseBook& book, const char* lesson, const std::string& picture) {
    const Spline way = book.Find(lesson)->ToSpline();
    int frames = 0;
    DriveAlong<RacingDriver>(player, way, [&] {
        if (++frames == 500) player.TakePicture(picture);
        return player.Find("Nice work!") != nullptr;
    });
    player.WaitFor("end of the praise", [&] { return !player.Find("Nice work!"); });
}

static void DriveThroughZones(TestPlayer& player, const CourseBook& book, const std::function<bool()>& isOver) {
    Course zones{.Start = book.Find("lesson_drifting")->Start};
    for (const char* zone : {"lesson_drifting_easy", "lesson_drifting_hard"}) {
        const auto way = book.Find(zone)->ToSpline();
        for (const float t : {0.0f, 1.0f}) zones.Markers.push_back({way.Evaluate(t).position, 0});
    }
    DriveAlong<SlidingDriver>(player, WayOf(zones, book.Courses.Roads), isOver);
}

static GameData& Books() { return Scenes::FindFirst<GameplayLoopProcess>()->GameServerClient().GameData(); }

static void DriveFirstRace(TestPlayer& player, const CourseBook& book) {
    player.WaitFor("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });
    const auto race = TutorialUtilities::SelectRaceForTutorial(*Books().ActiveCar());
    DriveAlong<RacingDriver>(player, book.Find(race->RaceDefinition->GetId())->ToSpline(),
                             [] { return Scenes::FindFirst<RaceResultsScreen>() != nullptr; });
    player.Read("YOU WON");
}

// The first contract of the list, and what it asks for.
static void Sign(TestPlayer& player, const char* hint) {
    player.Read(hint);
    player.TapWhereTold();
    if (player.Find("Take any. There is no wrong one.")) player.TapToContinue();
    player.Live(90);
    if (player.Find("Take any. There is no wrong one.")) player.TapToContinue();
    player.Tap("START");
    for (const char* shown : {"the contract", "where it leads"}) {
        player.TapToContinue();
        player.WaitFor(shown, [&] { return !player.IsAskedToGoOn(); });
        player.Live(120);
    }
}

// Nobody teaches who knows how to drive.
void SkipLessons(TestPlayer& player) {
    ListenTo(player, {"You found us. I'm Teska.", "This town sleeps at ten. We don't."});
    player.Tap("I know how to drive");
    player.Read("Skip every lesson? Help stays one tap away.");
    player.Tap("I know how to drive");
}

// Straight to the wheel, and how long that takes.
static void BeginLessons(TestPlayer& player) {
    const double begun = Time::UnscaledNow();
    ListenTo(player, {"You found us. I'm Teska.", "This town sleeps at ten. We don't."});
    player.Tap("LET'S GO");
    ReadHelp(player);
    const HeldAsset<CourseBook> book("world/brinehook/courses");
    const auto& way = *book->Find("lesson_driving");
    DriveAlong<RacingDriver>(player, way.ToSpline(), [&] {
        return glm::distance(CarManager::All().front()->Rigidbody().Position(), way.Start.Position) > 50;
    });
    fmt::print("50 m after {:.1f} s\n", Time::UnscaledNow() - begun);
}

static const Chapter Lessons("lessons", [](TestPlayer& player, const std::string& folder) {
    const auto photograph = [&](const char* what) { return player.TakePicture(folder + "/lesson_" + what + ".png"); };
    player.SignInAsGuest("Juno_4");
    player.WaitFor("opening", [] { return !BlackoutScreen::Instance()->Showing() && !CarManager::All().empty(); });
    player.Live(120);
    photograph("opening");
    player.Read("You found us. I'm Teska.");
    player.Live(60);
    photograph("welcome");
    ListenTo(player, {"You found us. I'm Teska.", "This town sleeps at ten. We don't."});
    player.Tap("LET'S GO");

    const HeldAsset<CourseBook> book("world/brinehook/courses");
    ReadHelp(player);
    FollowRoute(player, *book.Get(), "lesson_driving", folder + "/lesson_driving.png");
    ReadHelp(player);
    FollowRoute(player, *book.Get(), "lesson_nitro", folder + "/lesson_nitro.png");
    FollowRoute(player, *book.Get(), "lesson_sprint", folder + "/lesson_sprint.png");
    ReadHelp(player);
    int frames = 0;
    DriveThroughZones(player, *book.Get(), [&] {
        if (++frames == 900) photograph("drifting");
        return player.Find("Not bad.") != nullptr;
    });

    ListenTo(player, {"Not bad."});
    player.Tap("THANKS");
    player.Live(90);
    photograph("money");
    player.TapToContinue();
    ListenTo(player, {"Brindle has cars. You have cash."});
    photograph("farewell");
    player.Tap("ON MY WAY");
    player.BuyFirstCar();

    // A friend invites them in the middle of it.
    player.Read("So this is yours. Smells of varnish.");
    InboundLinkManager::TryHandleInboundLink("play-qvr://duskline/lobby-code/GULL-42");
    ListenTo(player,
             {"So this is yours. Smells of varnish.", "We race on contracts. You sign, you drive, you get paid."});
    ReadHelp(player);
    player.Read("Everything starts on the map.");
    player.Live(60);
    photograph("map_button");
    player.TapWhereTold();
    player.Read("Sign one that pays in parts.");
    player.Live(60);
    photograph("first_contract");
    player.TapWhereTold();
    Sign(player, "Parts first.");
    player.Read("One more. This one pays the bills.");
    player.TapWhereTold();
    Sign(player, "Now money.");

    player.Read("There. Your first race.");
    player.Live(60);
    photograph("race_icon");
    player.TapWhereTold();
    player.Read("Warm tyres? Press play.");
    player.Live(60);
    photograph("portal");
    player.TapWhereTold();
    ReadHelp(player);
    player.Read("START");
    player.Live(60);
    player.Tap("START");
    DriveFirstRace(player, *book.Get());
    player.Live(60);
    player.Tap("CONTINUE");
    player.Live(120);
    player.Tap("CONTINUE");

    ListenTo(player, {"That's the whole trick.", "Sign, drive, build, repeat."});
    player.Read("The city's yours. Mind the gulls.");
    player.Live(60);
    photograph("handover");
    player.Tap("SEE YOU OUT THERE");
    ReadHelp(player);
    player.Read("Join lobby GULL-42?");
    player.Tap("Cancel");
    player.Tap("DONE");
    Drive(player, 50);
});

// Who answers everything with Enter, at the wheel too, drives every lesson and gets to the first race. All that they
// have paid for by then is a car, the contracts that they were asked to sign, and the race.
static const Chapter EnterAlone("enteralone", [](TestPlayer& player, const std::string& folder) {
    int frames = 0;
    const auto whilePressing = [&](const std::function<bool()>& isThere) {
        return [&player, &frames, isThere] {
            constexpr int pause = 40, held = 5;
            const int frame = frames++ % pause;
            if (frame == 0 || frame == held) player.SetKey(SDL_SCANCODE_RETURN, frame == 0);
            if (player.Find("Skip every lesson? Help stays one tap away."))
                throw TestPlayer::GaveUp("Enter leads out of the lessons");
            return isThere();
        };
    };
    const auto press = [&](const char* until, const std::function<bool()>& isThere) {
        player.WaitFor(until, whilePressing(isThere));
    };
    press("name", [] { return Devices::WritingArea().has_value(); });
    KeyPlayer(player, false).Write("Ivo_5");

    const HeldAsset<CourseBook> book("world/brinehook/courses");
    const auto isAtWheel = [] {
        return Scenes::FindFirst<GameplayCamera>() && !BlackoutScreen::Instance()->Showing() &&
               !Scenes::FindFirst<InstructionalPanelsScreen>();
    };
    const auto isPraised = [&] { return player.Find("Nice work!") != nullptr; };
    for (const char* lesson : {"lesson_driving", "lesson_nitro", "lesson_sprint"}) {
        press(lesson, isAtWheel);
        DriveAlong<RacingDriver>(player, book->Find(lesson)->ToSpline(), whilePressing(isPraised));
        press("end of the praise", [&] { return !isPraised(); });
    }
    press("lesson_drifting", isAtWheel);
    DriveThroughZones(player, *book.Get(), whilePressing([&] { return player.Find("Not bad.") != nullptr; }));
    press("race", [] { return Scenes::FindFirst<RaceHudScreen>() != nullptr; });
    DriveFirstRace(player, *book.Get());
    player.TakePicture(folder + "/enteralone.png");

    const auto spent = GameDatabase::First<MetagameData>().StartingCurrency - Books().Wallet().CurrencyBundle();
    const auto& types = GameDatabase::First<CurrencyTypes>();
    const auto& price = Books().ActiveCar()->CarDefinition->Cost();
    fmt::print("Spent: {}\n", spent.ToString());
    for (const auto& currency : {types.Cash, types.Credits})
        if (spent.AmountOf(currency) != price.AmountOf(currency))
            throw TestPlayer::GaveUp("Enter has bought what nobody asked for");
});

// Who quits in the middle of a lesson begins them anew. Who has had enough by then goes on without.
static const Chapter Quitting("quitting", [](TestPlayer& player, const std::string&) {
    player.SignInAsGuest("Wren_2");
    BeginLessons(player);
});
static const Chapter HadEnough("hadenough", [](TestPlayer& player, const std::string& folder) {
    BeginLessons(player);
    for (const char* answer : {"Cancel", "Skip lessons"}) {
        player.Tap("Skip lessons");
        player.Read("Skip every lesson? Help stays one tap away.");
        player.Live(60);
        player.TakePicture(folder + "/skip.png");
        player.Tap(answer);
        player.Live(30);
    }
    player.BuyFirstCar();
    player.LeaveGarage();
    player.Read("Coloured gates belong to your contracts.");
    player.Live(60);
    player.TakePicture(folder + "/first_street.png");
    Drive(player, 50);
});
