// How long nobody drives, on each way to the wheel: for somebody who presses at once whatever leads on. Counted is the
// game's own time, frame by frame, whatever else the machine does: see TestPlayer::CountOnlyFrames. What the processor
// works meanwhile is printed, and decides nothing.
#include <SDL2/SDL_scancode.h>

#include <ctime>

#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "cars/CarManager.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "gamedata/GameDatabase.h"
#include "garage/home/GarageHomeScreen.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "shell/InstructionalPanelsScreen.h"
#include "start/loop/DistrictIntro.h"
#include "tools/chapters/ActivityPlayer.h"
#include "ui/BlackoutScreen.h"
#include "world/cameras/DrivingCamera.h"

namespace {

// Takes no arguments and asks the scenes anew at each call, so it can be handed to WaitFor as it
// stands.
template<class T>
bool IsThere() {
    return Scenes::FindFirst<T>() != nullptr;
}

// A stopwatch for one way to the wheel. It starts with construction, so whatever prepares the way
// has to be over before one is made. MoveOff stops it: there the figures are printed and the limit
// is held against them.
class Way {
public:
    // Both clocks are read here, the game's for the limit and the processor's for the print, so
    // that End can take differences. The name is kept as a pointer and has to outlive the object;
    // string literals do.
    Way(TestPlayer& player, const char* name, double limit)
        : _player(player), _name(name), _limit(limit), _begun(Time::UnscaledNow()), _worked(Worked()) {
        player.CountOnlyFrames();
    }

    // An intermediate time, counted like the final one from _begun, so pauses that LeaveOut has
    // taken out are missing here too.
    void Tell(const char* step) const { fmt::print("    {:.1f} s {}\n", Time::UnscaledNow() - _begun, step); }
    // What the player does at his own pace.
    void LeaveOut(const std::function<void()>& act) {
        // The start is moved forward by as long as the act took. Begun at 10 s, with an act from
        // 12 to 15 s, the way counts from 13 s on, and at 20 s it has taken 7 s, not 10.
        const double begun = Time::UnscaledNow();
        act();
        _begun += Time::UnscaledNow() - begun;
    }
    // With the foot down, until the car moves.
    void MoveOff() const {
        // The camera alone is not enough: it may already be there behind the blackout, when the
        // player sees nothing to drive by.
        _player.WaitFor("wheel", [] { return IsThere<GameplayCamera>() && !BlackoutScreen::Instance()->Showing(); });
        Tell("wheel");
        _player.SetKey(SDL_SCANCODE_W, true);
        // The length of the velocity is compared, so it counts in whatever direction the car
        // rolls; more than 1 rules out the trembling of a standing car.
        _player.WaitFor("moving car",
                        [] { return glm::length(CarManager::All().front()->Rigidbody().Velocity()) > 1; });
        // Released before End, which throws when the way took too long and would otherwise leave
        // the key down.
        _player.SetKey(SDL_SCANCODE_W, false);
        End();
    }

private:
    // Processor time of the calling thread alone: sleeping and the work of other threads are not
    // in it. Whole seconds and nanoseconds are joined, so 2 s and 500,000,000 ns give 2.5.
    static double Worked() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    }
    // Prints before it judges, so the figures of a way that is too slow can be read as well. A
    // time exactly at the limit still passes.
    void End() const {
        const double taken = Time::UnscaledNow() - _begun;
        fmt::print("{}: {:.1f} s of at most {:.1f}, and {:.1f} s of work\n", _name, taken, _limit, Worked() - _worked);
        if (taken > _limit) throw TestPlayer::GaveUp(fmt::format("It takes too long: {}", _name));
    }

    TestPlayer& _player;
    const char* _name;
    const double _limit;
    // Not const like its neighbours, because LeaveOut moves it.
    double _begun;
    const double _worked;
};

// Presses until it works: some buttons take no press in their first moment.
void Insist(TestPlayer& player, const char* button) {
    // The button must have been seen once: its absence is the sign of success below, and one that
    // has not appeared yet would pass for one that has answered.
    player.Read(button);
    player.WaitFor("answer to a press", [&] {
        const auto* label = player.Find(button);
        // Looks first and presses after, so a press that works is noticed at the next call, when
        // the label is no longer found.
        if (label) player.Touch(TestPlayer::MiddleOf(label->Owner()));
        return !label;
    });
}

// Past whatever Teska says.
void Nod(TestPlayer& player, const char* line) {
    player.Read(line);
    // Touches the middle of the screen until the line is gone. Unlike Insist it looks again after
    // the touch, within the same call.
    player.WaitFor("next line", [&] {
        player.Touch(Devices::ScreenSize() / 2.0f);
        return !player.Find(line);
    });
}

// The sign-in is left out of the count, as typing a name goes at the player's own pace. Everything
// else, the two lines of talk and the help included, has to fit into the 15 s.
const Chapter FirstStart("firststart", [](TestPlayer& player, const std::string&) {
    Way way(player, "First start to own hands on the wheel", 15);
    player.Read("PLAY AS GUEST");
    way.Tell("welcome");
    way.LeaveOut([&] { player.SignInAsGuest("Mio_7"); });
    for (const char* line : {"You found us. I'm Teska.", "This town sleeps at ten. We don't."}) {
        player.Read(line);
        way.Tell(line);
        Nod(player, line);
    }
    player.Tap("LET'S GO");
    way.Tell("let's go");
    // Waits for the help to come before waiting for it to go; otherwise the second wait could end
    // before the help had opened.
    player.WaitFor("help", IsThere<InstructionalPanelsScreen>);
    player.WaitFor("end of the help", [&] {
        player.PressKey(SDL_SCANCODE_ESCAPE);
        return !IsThere<InstructionalPanelsScreen>();
    });
    way.MoveOff();
});

// Each way twice, the second time without its introductions.
class Ways {
public:
    Ways(TestPlayer& player, const std::string& folder) : _player(player), _folder(folder) {}

    // Has no GoHome, unlike the ways from the garage: it starts where the game itself has led, so
    // it has to run before any other way.
    void FromStart() const {
        const Way way(_player, "Later start to a moving car", 9);
        LeaveGarage(way, false);
        way.MoveOff();
    }
    void FromGarage(bool skips) const {
        // The journey home comes before the stopwatch is made, so it is not counted.
        GoHome();
        const Way way(_player, skips ? "Garage to street, skipping" : "Garage to street", skips ? 3.2 : 6.4);
        LeaveGarage(way, skips);
        way.MoveOff();
    }
    void FromGarageToRace(bool skips) const {
        GoHome();
        const Way way(_player, skips ? "Garage to a race, skipping" : "Garage to a race", skips ? 15 : 23);
        _player.Tap("PLAY");
        _player.WaitFor("map", [] { return IWorldMap::Instance->IsOpen(); });
        // The request goes straight to the open map instead of through a touch on it, so the time
        // does not hang on finding the race there. The map has to be open by then, hence the wait
        // above.
        IWorldMap::Instance->OnNavRequestGenerated(
            CruiseNavReq::FastTravelTo(GameDatabase::Lookup<ActivityDefinition>("race_tidewall_dash")));
        See<LocationIntroScreen>(way, skips);
        _player.Tap("PLAY");
        Race(way, skips);
    }
    void FromLostRace(bool skips) const {
        // Expects a race under way, as FromGarageToRace leaves it and as this way leaves it again
        // through Race. That is why it can be run twice in a row.
        _player.WaitFor("race", IsThere<RaceHudScreen>);
        _player.Live(120);
        const Way way(_player, skips ? "Lost race to the next start, skipping" : "Lost race to the next start",
                      skips ? 10 : 14.6);
        // Giving up stands for losing. The stopwatch already runs, so the road from there to RETRY
        // counts.
        Scenes::FindFirst<RaceHudScreen>()->OnForfeit();
        Insist(_player, "RETRY");
        Race(way, skips);
    }

private:
    void GoHome() const {
        Travel(_player, nullptr, std::make_shared<GarageNavReq>());
        _player.WaitFor("garage", IsThere<GarageHomeScreen>);
        // Lets the garage settle for 120 frames before a stopwatch is started.
        _player.Live(120);
    }
    void LeaveGarage(const Way& way, bool skips) const {
        _player.LeaveGarage();
        See<LocationIntroScreen>(way, skips);
    }
    template<class Introduction>
    void See(const Way& way, bool skips) const {
        // The introduction must have been seen before its end is awaited, or the second wait would
        // be over at once.
        _player.WaitFor("introduction", IsThere<Introduction>);
        way.Tell("introduction");
        // Escape is held down for the whole introduction when skipping. Without skipping both
        // calls say "not pressed", so the key stays up throughout.
        _player.SetKey(SDL_SCANCODE_ESCAPE, skips);
        _player.WaitFor("end of the introduction", [] { return !IsThere<Introduction>(); });
        _player.SetKey(SDL_SCANCODE_ESCAPE, false);
    }
    void Race(const Way& way, bool skips) const {
        See<RaceIntroScreen>(way, skips);
        // The help may open over the face-off or stay away, so it is dealt with inside the wait:
        // Escape is pressed in those frames in which it is there, and START ends the wait either
        // way.
        _player.WaitFor("face-off", [&] {
            if (IsThere<InstructionalPanelsScreen>()) _player.PressKey(SDL_SCANCODE_ESCAPE);
            return _player.Find("START") != nullptr;
        });
        _player.Tap("START");
        way.Tell("face-off");
        way.MoveOff();
    }

    TestPlayer& _player;
    const std::string _folder;
};

const Chapter Seconds("seconds", [](TestPlayer& player, const std::string& folder) {
    const Ways ways(player, folder);
    // The order matters. The start of the game can be measured just once, before anything else has
    // moved the player, and the lost races need the race that FromGarageToRace has begun.
    ways.FromStart();
    const ActivityPlayer contract(player, folder);
    for (const bool skips : {false, true}) ways.FromGarage(skips);
    ways.FromGarageToRace(false);
    for (const bool skips : {false, true}) ways.FromLostRace(skips);
});

}  // namespace
