// What sound costs: the device asks for it on a thread of its own, and clicks where it comes late.
#include "SetUp.h"
#include "bench/Drive.h"
#include "engine/assets/Pack.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Scenes.h"
#include "engine/window/Window.h"

int main() {
    App::Start(&SetUpGame);
    const Window window("Sound", {640, 360}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    Measures measures;
    {
        const Drive drive("brinehook", "race_tidewall_dash", 9);
        std::vector<float> second(AudioOutput::Rate * 2);
        const auto timeOfASecond = [&] {
            return Measures::BestTimeOf([&] { AudioOutput::Render(second.data(), AudioOutput::Rate); });
        };
        const double all = timeOfASecond();
        measures.Report("a second of ten cars in the city, against a second", 0.1, all);
        const Vec3 ear = Camera::Main()->Owner().Position();
        for (auto* source : Scenes::FindAll<AudioSource>())
            if (glm::distance(source->Owner().Position(), ear) > source->MaxDistance) source->Stop();
        App::Pump();
        measures.Report("with what nobody hears, against without", 1.2, all / timeOfASecond());
    }
    return measures.Result();
}
