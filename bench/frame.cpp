// What a frame of the game costs: ten cars that drive through each district, in view of the last of them. And how even
// the frames are that somebody sees who comes back to the game, goes out into the street and drives a race.
#include "SetUp.h"
#include "app/QualityEffects.h"
#include "bench/Drive.h"
#include "bench/frame/Evenness.h"
#include "engine/assets/Pack.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/TemporaryTexture.h"
#include "engine/render/RenderPipeline.h"
#include "engine/render/Volume.h"
#include "engine/window/Window.h"

namespace {

constexpr IVec2 Screen{1280, 720};

// Work that no change to the game makes faster: the graphics driver alone does it.
void DrawFullScreens() {
    static auto& material = *Object::New<Material>("Copy");
    const RenderTextureShape shape{.width = Screen.x, .height = Screen.y};
    const TemporaryTexture a(shape), b(shape);
    for (int i = 0; i < 5; ++i)
        Graphics::Blit(a.Get(), b.Get(), &material), Graphics::Blit(b.Get(), a.Get(), &material);
}

struct Times {
    double frame = 0, fixed = 0;
};

Times MeasureDrive(const std::string& place, const std::string& course, int others) {
    const Drive drive(place, course, others);
    std::vector<double> frames, fixed;
    for (int i = 0; i < 120; ++i) {
        frames.push_back(Seconds([] { App::Pump(); }));
        if (i % 12 == 0) fixed.push_back(Seconds(DrawFullScreens));
    }
    return {Median(frames), Median(fixed)};
}

}  // namespace

int main(int count, char** words) {
    if (count > 2) return Evenness::Play(words[1], words[2]);
    App::Start(&SetUpGame);
    const Window window("Frame", Screen, true);
    Assets::AddSource(Pack::Open("build/packs"));
    Measures measures;
    const auto compare = [&](const std::string& name, double limit, const std::string& place, const std::string& course,
                             int others) {
        const Times times = MeasureDrive(place, course, others);
        fmt::print("{:.1f} ms a frame, {:.0f} a second; 10 full screens {:.1f} ms\n", times.frame * 1000,
                   1 / times.frame, times.fixed * 1000);
        measures.Report(name.c_str(), limit, times.frame / times.fixed);
    };
    {
        const QualityEffects low(true, false);
        compare("Brinehook with ten cars, low", 1.4, "brinehook", "race_tidewall_dash", 9);
        compare("Vesperfell with ten cars, low", 1.6, "vesperfell", "race_parade_mile", 9);
        compare("Brinehook with one car, low", 1.1, "brinehook", "race_tidewall_dash", 0);
        compare("Vesperfell with one car, low", 1.35, "vesperfell", "race_parade_mile", 0);
    }
    const QualityEffects high(false, false);
    compare("Brinehook with ten cars, high", 2.4, "brinehook", "race_tidewall_dash", 9);
    App::Stop();
    return Evenness::Measure(words[0]) ? measures.Result() : 1;
}
