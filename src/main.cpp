// The game's program: a window, the real clock and the frame. It plays the game; LINK opens a place in it, in the game
// that runs already if there is one.
#include <fmt/format.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <optional>
#include <thread>

#include "SetUp.h"
#include "app/Beginning.h"
#include "app/QualityEffects.h"
#include "backend/ServerAddress.h"
#include "engine/assets/Pack.h"
#include "engine/audio/AudioDevice.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/input/Devices.h"
#include "engine/services/AppLinks.h"
#include "engine/services/Files.h"
#include "engine/window/Window.h"
#include "foundation/CommandLine.h"
#include "gamedata/packs/ContentVariables.h"
#include "start/Game.h"

namespace {

// ./play --help prints it, too, before anything is built.
constexpr auto Help =
    R"help(./play [LINK] plays the game; a link opens a place in it, in the game that runs already if there is one.
  --server ADDRESS   plays on that game server, not on the one within the game
  --unaltered        with the content that came with the program, whatever the server has
  --packs FOLDER     where that content lies
  --size WIDTHxHEIGHT

These show a drive or a view of the content instead, for those who work on it:
  --place NAME       a district or a room: brinehook, vesperfell, rooms/garage_boatshed ...
  --course ID        begins at the start of that race or challenge
  --car NAME         one of content/cars: nibbet, yorune ...
  --view KEY         shows that template, e.g. ui/demo/UiTester
  --low, --high      how much is drawn
  --frames N         ends so many frames after the first view that takes input, with an error if anything went wrong
  --picture FILE     saves the last frame as a PNG
)help";

struct Options {
    Game::Options game;
    std::string link, picture;
    std::optional<int> frames;
    std::optional<QualityLevel> quality;
    IVec2 size{};
    bool isTest = false;  // a drive or a view in place of the game
    BeginningOptions beginning;
};

Options ReadOptions(int count, char** words) {
    Options options;
    for (CommandLine line(count, words); line.Next();) {
        const auto name = line.Name();
        const auto test = [&]() -> Options& {
            options.isTest = true;
            return options;
        };
        if (name == "--packs")
            ContentVariables::BundledPackFiles = line.Value();
        else if (name == "--server")
            options.game.server = ServerAddress(line.Value()).Uri();
        else if (name == "--unaltered")
            options.game.usesShippedContent = true;
        else if (name == "--place")
            test().beginning.place = line.Value();
        else if (name == "--course")
            test().beginning.course = line.Value();
        else if (name == "--car")
            test().beginning.car = line.Value();
        else if (name == "--view")
            test().beginning.view = line.Value();
        else if (name == "--picture")
            test().picture = line.Value();
        else if (name == "--frames")
            test().frames = line.Number(1, 1'000'000);
        else if (name == "--low")
            test().quality = QualityLevel::Low;
        else if (name == "--high")
            test().quality = QualityLevel::High;
        else if (name == "--size") {
            const auto text = line.Value();
            auto& size = options.size;
            if (std::sscanf(text.c_str(), "%dx%d", &size.x, &size.y) != 2 || size.x < 1 || size.y < 1)
                throw std::runtime_error("--size is written 1280x720, not " + text);
        } else if (name == "--") {  // then a link from anywhere, whatever it says
            if (line.Next()) options.link = line.Name();
        } else if (name.starts_with("--"))
            line.Refuse();
        else
            options.link = name;
    }
    return options;
}

void SavePicture(const std::string& file) {
    const Vec2 size = Devices::ScreenSize();
    const auto picture =
        MakeOwned<Texture>(TextureShape{.width = int(size.x), .height = int(size.y), .format = TextureFormat::Rgb8});
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, {int(size.x), int(size.y)}, *picture);
    std::ofstream out(file, std::ios::binary);
    out << picture->ToPng();
    if (!out.flush()) throw std::runtime_error("The picture cannot be written to " + file);
}

using Clock = std::chrono::steady_clock;

// Players get one frame a second more than their screen shows, so that none is missed.
std::chrono::nanoseconds ShortestFrame(const Window& window) {
    return std::chrono::nanoseconds(1'000'000'000 / (window.RefreshRate() + 1));
}
// Links still arrive while nobody sees the game.
constexpr std::chrono::milliseconds UnseenFrame(50);

// Runs one frame after the other until the program ends or the function says so.
void RunFrames(Window& window, const std::function<bool()>& isOver) {
    auto last = Clock::now(), due = last;
    while (!App::IsQuitting()) {
        window.TakeEvents();
        const auto now = Clock::now();
        App::RunFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        if (App::IsPaused()) {
            std::this_thread::sleep_for(UnseenFrame);
            continue;
        }
        if (isOver && isOver()) return;
        window.Present();
        if (isOver) continue;
        // Each sleep lasts a little too long, for which the next one makes up.
        const auto shortest = ShortestFrame(window);
        due = std::max(due, now - shortest / 10) + shortest;
        std::this_thread::sleep_until(due);
    }
}

void Test(const Options& options, Window& window) {
    Assets::AddSource(Pack::Open(ContentVariables::BundledPackFilesDirectory()));
    const auto level = options.quality.value_or(Graphics::IsSoftware() ? QualityLevel::Low : QualityLevel::High);
    const QualityEffects quality(level == QualityLevel::Low, false);
    const auto beginning = BeginGame(options.beginning);
    const auto start = Clock::now();
    int frame = 0;
    RunFrames(window, [&] {
        if (beginning.IsDone()) {
            beginning.Result();
            if (++frame == options.frames && !options.picture.empty()) SavePicture(options.picture);
        } else if (options.frames && Clock::now() - start > std::chrono::minutes(2)) {
            throw std::runtime_error("After two minutes there is no view that takes input");
        }
        return frame == options.frames;
    });
}

int Run(const Options& options) {
    if (!options.isTest && !AppLinks::Begin(options.link)) return 0;
    std::atomic<int> errors = 0;
    const int sink = Log::AddSink([&](const LogEntry& entry) { errors += entry.level >= LogLevel::Error; });

    App::Start(&SetUpGame);
    Window window("Duskline", options.size);
    AudioDevice::Open();
    const struct End {
        int sink;
        ~End() { App::Quit(), AudioDevice::Close(), App::Stop(), AppLinks::End(), Log::RemoveSink(sink); }
    } end{sink};
    if (options.isTest) {
        Test(options, window);
    } else {
        const auto links = AppLinks::OnLink.Subscribe([&](const std::string&) { window.Raise(); });
        const Game game(options.game);
        RunFrames(window, {});
    }
    return options.frames && errors > 0 ? 1 : 0;
}

}  // namespace

int main(int count, char** words) {
    std::signal(SIGPIPE, SIG_IGN);  // whoever reads what it prints may go
    Files::OutliveFullDisk();
    try {
        auto* const link = std::find(words, words + count, std::string_view("--"));
        if (std::find(words, link, std::string_view("--help")) != link) return fmt::print("{}", Help), 0;
        return Run(ReadOptions(count, words));
    } catch (const std::exception& error) {
        fmt::print(stderr, "Duskline cannot run. {}\n", error.what());
        return 1;
    }
}
