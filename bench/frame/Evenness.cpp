/*
 * Runs the bench program again as child processes that share one temporary folder, and judges how
 * even their frames are. Measure starts each child through the shell with a label and that folder;
 * main passes both to Play, which sets up the game there and either buys a car or plays from the
 * garage through a race. The purchase has to come first, as the later starts go on with its
 * player. A child reports back through its exit code alone, where 0 means even.
 */
#include "bench/frame/Evenness.h"

#include <epoxy/gl.h>

#include <filesystem>

#include "SetUp.h"
#include "app/GameplaySettings.h"
#include "bench/Measure.h"
#include "bench/WorkClock.h"
#include "engine/frame/App.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Folders.h"
#include "gamedata/packs/ContentVariables.h"
#include "garage/home/GarageHomeScreen.h"
#include "hud/RaceScreens.h"
#include "start/Game.h"
#include "tools/chapters/ActivityPlayer.h"
#include "ui/BlackoutScreen.h"

namespace {

// Measure sends this word on the command line and Play compares it as text; any other label means
// a player who comes back.
constexpr const char* Purchase = "purchase";

// Nobody sees how the player got a car.
void BuyCar(TestPlayer& player) {
    RenderPipeline::SetResting(true);
    player.SignInAsGuest("Mio_7");
    SkipLessons(player);
    player.BuyFirstCar();
    WaitForStreet(player);
    GameplaySettings::SetLowQuality(true);
}

class Frames {
public:
    // The hook holds the addresses of this object and the window, so both must stay in place while
    // the player runs frames.
    Frames(TestPlayer& player, Window& window, std::string when) : _when(std::move(when)) {
        player.AfterFrame = [this, &window] {
            window.Present();
            // Without this the lap would end while the graphics driver still draws the frame.
            glFinish();
            const double time = _clock.Lap();
            if (_clock.IsSure() && !BlackoutScreen::IsCovering()) _times.push_back(time);
        };
    }
    // Since the last report, of those that somebody sees: below the black cover frames may take long.
    void Report(Measures& measures, const std::string& name) {
        // Emptying the list here makes each report cover its own stage only.
        auto times = std::exchange(_times, {});
        // Longest first: the print below reads the three worst from the front and so needs at
        // least three frames.
        std::ranges::sort(times, std::greater());
        const double middle = times[times.size() / 2];
        fmt::print(
            "{} frames, the middle one {:.1f} ms, the worst {:.0f}, {:.0f} and {:.0f} ms, {} over four middle ones\n",
            times.size(), middle * 1000, times[0] * 1000, times[1] * 1000, times[2] * 1000,
            std::ranges::count_if(times, [&](double time) { return time > 4 * middle; }));
        // A worst frame of 40 ms beside a middle one of 8 ms gives 5, over the limit of 4.
        measures.Report((_when + ": " + name).c_str(), 4, times[0] / middle);
        // Output that goes to a file or pipe is buffered; this shows a finished stage even if a
        // later one breaks off.
        std::fflush(stdout);
    }

private:
    std::string _when;
    WorkClock _clock;
    std::vector<double> _times;
};

template<class T>
bool IsThere() {
    return Scenes::FindFirst<T>() != nullptr;
}

// The frames of each Live(120) still count towards the stage that has just ended, because the
// report comes after them.
void ComeBack(TestPlayer& player, Window& window, const std::string& when, Measures& measures) {
    Frames frames(player, window, when);
    player.WaitFor("garage", IsThere<GarageHomeScreen>);
    player.Live(120);
    frames.Report(measures, "from the first picture to the garage");
    WaitForStreet(player);
    player.Live(120);
    frames.Report(measures, "from the garage to the street");
    constexpr const char* race = "race_tidewall_dash";
    ActivityPlayer driver(player, "");
    driver.TravelTo(race);
    player.Tap("PLAY");
    driver.StandAtStart();
    driver.Drive<RacingDriver>("finish", IsThere<RaceFinishedScreen>);
    player.Live(120);
    frames.Report(measures, "to a race and through it");
}

}  // namespace

int Evenness::Play(const std::string& when, const std::string& folder) {
    ContentVariables::BundledPackFiles = "build/packs";
    Folders::Set(folder + "/data", folder + "/cache", Folders::Shipped());
    App::Start(&SetUpGame);
    Window window("Evenness", {1280, 720}, true);
    TestPlayer player(window);
    player.Patience = 600;  // on a busy machine a start takes longer than any player would wait
    const Game game({.isForDevelopers = true});
    Measures measures;
    try {
        when == Purchase ? BuyCar(player) : ComeBack(player, window, when, measures);
        return measures.Result();
    } catch (const TestPlayer::GaveUp& reason) {
        fmt::print("The player gave up. {}\n", reason.what());
        return 1;
    }
}

bool Evenness::Measure(const std::string& program) {
    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("evenness-{}", getpid());
    // The driver keeps there what it has compiled.
    const std::string shaders = folder + "/shaders";
    std::filesystem::create_directories(shaders);
    const auto start = [&](const std::string& when) {
        const auto command =
            fmt::format("MESA_SHADER_CACHE_DIR='{}' '{}' '{}' '{}' 2>/dev/null", shaders, program, when, folder);
        return std::system(command.c_str()) == 0;
    };
    bool isEven = start(Purchase);
    // Drops only the shaders that the purchase left. The player's data stays, and the last start
    // finds what the one before it compiled.
    std::filesystem::remove_all(shaders + "/mesa_shader_cache");
    // The call stands left of the &&, so the second start runs even when an earlier one was
    // uneven.
    for (const char* when : {"No shader compiled yet", "All of them known"}) isEven = start(when) && isEven;
    std::filesystem::remove_all(folder);
    return isEven;
}
