// What sound costs: the device asks for it on a thread of its own, and clicks where it comes late.
#include "SetUp.h"
#include "bench/Drive.h"
#include "engine/assets/Pack.h"
#include "engine/audio/AudioOutput.h"
#include "engine/window/Window.h"

int main() {
    App::Start(&SetUpGame);
    const Window window("Sound", {640, 360}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    Measures measures;
    {
        const Drive drive("brinehook", "race_tidewall_dash", 9);
        std::vector<float> second(AudioOutput::Rate * 2);
        measures.Report("a second of ten cars in the city, against a second", 0.1,
                        Measures::BestTimeOf([&] { AudioOutput::Render(second.data(), AudioOutput::Rate); }));
    }
    return measures.Result();
}
