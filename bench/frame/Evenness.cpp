#include "bench/frame/Evenness.h"

#include <SDL2/SDL_scancode.h>
#include <epoxy/gl.h>

#include <ctime>
#include <filesystem>

#include "SetUp.h"
#include "app/GameplaySettings.h"
#include "bench/Measure.h"
#include "engine/assets/HeldAsset.h"
#include "engine/frame/App.h"
#include "engine/render/RenderPipeline.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "gamedata/packs/ContentVariables.h"
#include "garage/home/GarageHomeScreen.h"
#include "hud/RaceHudScreen.h"
#include "hud/RaceScreens.h"
#include "races/RaceWay.h"
#include "start/Game.h"
#include "tools/chapters/ActivityPlayer.h"
#include "ui/BlackoutScreen.h"
#include "world/CourseBook.h"

namespace {

// Nobody sees how the player got a car.
void BuyCar(TestPlayer& player) {
    RenderPipeline::SetResting(true);
    player.SignInAsGuest("Mio_7");
    SkipLessons(player);
    player.BuyFirstCar();
    WaitForStreet(player);
    GameplaySettings::SetLowQuality(true);
}

// How long the game has worked: its own thread and, where there is no graphics card, the threads that draw side by
// side. So frames last as on a machine that does nothing else.
double Worked() {
    static const auto drawing = [] {
        std::vector<std::string> threads;
        for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
            if (Files::Read((thread.path() / "comm").string()).starts_with("llvmpipe"))
                threads.push_back(thread.path() / "schedstat");
        return threads;
    }();
    timespec own{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &own);
    double others = 0;
    for (const auto& thread : drawing) others += std::stod(Files::Read(thread)) * 1e-9;
    return double(own.tv_sec) + double(own.tv_nsec) * 1e-9 + others / double(std::max<std::size_t>(drawing.size(), 1));
}

class Frames {
public:
    Frames(TestPlayer& player, Window& window) {
        player.AfterFrame = [this, &window] {
            window.Present();
            glFinish();
            const double now = Worked();
            if (_last > 0 && !BlackoutScreen::IsCovering()) _times.push_back(now - _last);
            _last = now;
        };
    }
    // Since the last report, of those that somebody sees: below the black cover frames may take long.
    void Report(Measures& measures, const std::string& name) {
        auto times = std::exchange(_times, {});
        std::ranges::sort(times, std::greater());
        const double middle = times[times.size() / 2];
        fmt::print(
            "{} frames, the middle one {:.1f} ms, the worst {:.0f}, {:.0f} and {:.0f} ms, {} over four middle ones\n",
            times.size(), middle * 1000, times[0] * 1000, times[1] * 1000, times[2] * 1000,
            std::ranges::count_if(times, [&](double time) { return time > 4 * middle; }));
        measures.Report(name.c_str(), 4, times[0] / middle);
        std::fflush(stdout);
    }

private:
    double _last = 0;
    std::vector<double> _times;
};

template<class T>
bool IsThere() {
    return Scenes::FindFirst<T>() != nullptr;
}

// On a busy machine a start takes longer than any player would wait.
void WaitLong(TestPlayer& player, const std::string& what, const std::function<bool()>& isThere) {
    for (int tries = 0; tries < 5; ++tries) try {
            return player.WaitFor(what, isThere);
        } catch (const TestPlayer::GaveUp&) {
            if (tries == 4) throw;
        }
}

void Race(const ActivityPlayer& driver, const char* id) {
    auto& player = driver.Player();
    player.Tap("PLAY");
    WaitLong(player, "introduction", IsThere<RaceIntroScreen>);
    WaitLong(player, "face-off", [] { return !IsThere<RaceIntroScreen>(); });
    player.Live(120);
    driver.CloseHelp();
    player.Read("START");
    player.Live(60);
    player.Tap("START");
    WaitLong(player, "race", IsThere<RaceHudScreen>);
    const HeldAsset<CourseBook> book("world/brinehook/courses");
    RacingDriver hands(*CarManager::All().front(), WayOf(*book->Find(id), book->Courses.Roads));
    const auto& simulator = *CarManager::All().front()->Owner().GetInChildren<CarSimulator>();
    WaitLong(player, "finish", [&] {
        player.Steer(hands.GenerateFrameInput(simulator, {}));
        return IsThere<RaceFinishedScreen>();
    });
    player.Steer({});
    player.Live(120);
}

void ComeBack(TestPlayer& player, Window& window, Measures& measures) {
    Frames frames(player, window);
    WaitLong(player, "garage", IsThere<GarageHomeScreen>);
    player.Live(120);
    frames.Report(measures, "From the first picture to the garage");
    WaitForStreet(player);
    player.Live(120);
    frames.Report(measures, "From the garage to the street");
    constexpr const char* race = "race_tidewall_dash";
    ActivityPlayer driver(player, "");
    driver.TravelTo(race);
    Race(driver, race);
    frames.Report(measures, "To a race and through it");
}

}  // namespace

int Evenness::Play(const std::string& day, const std::string& folder) {
    ContentVariables::BundledPackFiles = "build/packs";
    Folders::Set(folder + "/data", folder + "/cache", Folders::Shipped());
    App::Start(&SetUpGame);
    Window window("Evenness", {1280, 720}, true);
    TestPlayer player(window);
    const Game game({.isForDevelopers = true});
    Measures measures;
    try {
        day == "first" ? BuyCar(player) : ComeBack(player, window, measures);
        return measures.Result();
    } catch (const TestPlayer::GaveUp& reason) {
        fmt::print("The player gave up. {}\n", reason.what());
        return 1;
    }
}

bool Evenness::Measure(const std::string& program) {
    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("evenness-{}", getpid());
    const auto start = [&](const char* day) {
        return std::system(fmt::format("'{}' {} '{}' 2>/dev/null", program, day, folder).c_str()) == 0;
    };
    const bool isEven = start("first") && start("next");
    std::filesystem::remove_all(folder);
    return isEven;
}
