// The game's program: a window, the real clock and the frame.
//   --packs FOLDER     where the cooked content lies
//   --place NAME       a district or a room: brinehook, vesperfell, rooms/garage_boatshed ...
//   --course ID        begins at the start of that race or challenge
//   --car NAME         nibbet, rasuno, drovarr, skerrel, yorune, obelant
//   --view KEY         shows that template instead, e.g. ui/demo/UiTester
//   --low, --high       how much is drawn
//   --size WIDTHxHEIGHT
//   --frames N         ends so many frames after the first view that takes input, with an error if anything went wrong
//   --picture FILE     saves the last frame as a PNG
#include <fmt/format.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <optional>

#include "SetUp.h"
#include "app/Beginning.h"
#include "engine/assets/Pack.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/render/Graphics.h"
#include "engine/render/RenderQuality.h"
#include "engine/window/Window.h"

namespace {

struct Options {
    std::string packs, picture;
    std::optional<int> frames;
    std::optional<QualityLevel> quality;
    IVec2 size{1280, 720};
    BeginningOptions beginning;
};

Options ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        const auto value = [&] {
            if (++i >= count) throw std::runtime_error(name + " needs a value");
            return std::string(words[i]);
        };
        if (name == "--packs")
            options.packs = value();
        else if (name == "--place")
            options.beginning.place = value();
        else if (name == "--course")
            options.beginning.course = value();
        else if (name == "--car")
            options.beginning.car = value();
        else if (name == "--view")
            options.beginning.view = value();
        else if (name == "--picture")
            options.picture = value();
        else if (name == "--frames")
            options.frames = std::stoi(value());
        else if (name == "--low")
            options.quality = QualityLevel::Low;
        else if (name == "--high")
            options.quality = QualityLevel::High;
        else if (name == "--size") {
            const auto text = value();
            if (std::sscanf(text.c_str(), "%dx%d", &options.size.x, &options.size.y) != 2 || options.size.x < 1 ||
                options.size.y < 1)
                throw std::runtime_error("--size is written 1280x720, not " + text);
        } else
            throw std::runtime_error("There is no option " + name);
    }
    return options;
}

void SavePicture(const std::string& file) {
    const Vec2 size = Graphics::ScreenSize();
    const auto picture =
        MakeOwned<Texture>(TextureShape{.width = int(size.x), .height = int(size.y), .format = TextureFormat::Rgb8});
    Graphics::SetActiveTarget(nullptr);
    Graphics::ReadPixels({0, 0}, {int(size.x), int(size.y)}, *picture);
    std::ofstream out(file, std::ios::binary);
    out << picture->ToPng();
    if (!out.flush()) throw std::runtime_error("The picture cannot be written to " + file);
}

int Run(const Options& options) {
    std::atomic<int> errors = 0;
    Log::AddSink([&](const LogEntry& entry) { errors += entry.level >= LogLevel::Error; });

    App::Start(&SetUpGame);
    Window window("Duskline", options.size);
    RenderQuality::SetLevel(options.quality.value_or(Graphics::IsSoftware() ? QualityLevel::Low : QualityLevel::High));
    AudioOutput::OpenDevice();
    if (!options.packs.empty()) Assets::AddSource(Pack::Open(options.packs));
    const struct End {
        ~End() { App::Quit(), AudioOutput::CloseDevice(), App::Stop(); }
    } end;
    const auto beginning = BeginGame(options.beginning);

    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    auto last = start;
    int frame = 0;
    while (!App::IsQuitting() && frame != options.frames) {
        window.TakeEvents();
        const auto now = Clock::now();
        App::RunFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
        if (beginning.IsDone()) {
            beginning.Result();
            if (++frame == options.frames && !options.picture.empty()) SavePicture(options.picture);
        } else if (options.frames && now - start > std::chrono::minutes(2)) {
            throw std::runtime_error("After two minutes there is no view that takes input");
        }
        window.Present();
    }
    return options.frames && errors > 0 ? 1 : 0;
}

}  // namespace

int main(int count, char** words) {
    try {
        return Run(ReadOptions(count, words));
    } catch (const std::exception& error) {
        fmt::print(stderr, "Duskline cannot run. {}\n", error.what());
        return 1;
    }
}
