// How smoothly the world map opens over a drive: no frame may take more than twice the middle one.
#include <epoxy/gl.h>

#include "SetUp.h"
#include "app/Beginning.h"
#include "bench/Measure.h"
#include "cars/CarManager.h"
#include "engine/assets/Pack.h"
#include "engine/frame/App.h"
#include "engine/render/Camera.h"
#include "engine/window/Window.h"
#include "gamedata/GameDatabase.h"
#include "map/WorldMapScreen.h"
#include "shell/exhibits/SampleClient.h"

int main() {
    App::Start(&SetUpGame);
    const Window window("Map", {1280, 720}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    // Nobody awaits the beginning; it goes on while the loop below pumps frames, until there are a
    // car and a camera.
    BeginGame({}).Forget();
    while (CarManager::All().empty() || !Camera::Main()) App::Pump();
    auto& map = WorldMapScreen::Instantiate(SampleClient());
    map.EnteredDistrict(*GameDatabase::Lookup<DistrictDefinition>("brinehook"));
    // Not awaited either: the 120 frames are the time it gets before the first opening is
    // measured.
    map.Prepare({}).Forget();
    App::Pump(120);

    Measures measures;
    for (const char* which : {"The first time that the map opens", "The next time"}) {
        map.Open();
        std::vector<double> frames;
        for (int i = 0; i < 60; ++i) frames.push_back(Measures::BestTimeOf([] { App::Pump(), glFinish(); }, 1));
        const double longest = std::ranges::max(frames);
        // Puts only the frame at index 30 in its sorted place, which is all that the middle one
        // needs.
        std::ranges::nth_element(frames, frames.begin() + 30);
        fmt::print("{:.1f} ms a frame, the longest {:.1f} ms\n", frames[30] * 1000, longest * 1000);
        measures.Report(which, 2, longest / frames[30]);
        // Closing gets 60 frames outside the measurement, so that it does not weigh on the next
        // opening.
        map.Close(true);
        App::Pump(60);
    }
    App::Stop();
    return measures.Result();
}
