// What it costs to drag a decal over a car with a full livery, which is painted anew in each frame.
#include "SetUp.h"
#include "bench/Measure.h"
#include "customisation/livery/DecalLayerEditScreen.h"
#include "engine/assets/Pack.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scenes.h"
#include "engine/showcase/Showcase.h"
#include "engine/window/Window.h"

int main() {
    App::Start(&SetUpGame);
    const Window window("Customisation", {1280, 720}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    const auto editor = Showcase::Show("livery/decal/full", {});
    while (!editor.IsDone()) App::Pump();
    editor.Result();
    App::Pump(120);  // the camera has come to rest

    // A finger on the middle of the frame.
    auto& screen = Scenes::FindFirst<DecalLayerEditScreen>()->Owner();
    const Vec2 middle = screen.FindChild("Shade/Frame")->Position();
    const auto rest = [] { App::Pump(8); };
    const auto drag = [&] {
        Devices::WriteTouch(0, TouchPhase::Began, middle);
        for (int step = 1; step <= 8; ++step) {
            Devices::WriteTouch(0, TouchPhase::Moved, middle + Vec2(step <= 4 ? step * 8 : 64 - step * 8, 0));
            App::Pump();
        }
        Devices::WriteTouch(0, TouchPhase::Ended, middle);
    };
    Measures measures;
    measures.Compare("a frame in which one of 30 layers is dragged against one at rest", 1.5, drag, rest);
    App::Stop();
    return measures.Result();
}
