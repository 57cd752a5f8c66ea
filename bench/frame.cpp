// What a frame of the game costs, with a car in the city.
#include <epoxy/gl.h>

#include "SetUp.h"
#include "app/Beginning.h"
#include "bench/Measure.h"
#include "engine/assets/Pack.h"
#include "engine/frame/App.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderQuality.h"
#include "engine/render/Volume.h"
#include "engine/window/Window.h"

int main() {
    App::Start(&SetUpGame);
    const Window window("Frame", {1280, 720}, true);
    Assets::AddSource(Pack::Open("build/packs"));
    BeginGame({}).Forget();
    while (!Camera::Main()) App::Pump();
    App::Pump(5);

    const auto frame = [](QualityLevel level) {
        return [level] {
            RenderQuality::SetLevel(level);
            App::Pump();
            glFinish();
        };
    };
    Measures measures;
    measures.Compare("a low frame against a high one", 0.6, frame(QualityLevel::Low), frame(QualityLevel::High));
    auto& focus = SceneObject::Create("Focus").AddComponent<Volume>();
    focus.GetOrAdd<DepthOfFieldOverride>().End.Set(30);
    measures.Compare(
        "a frame with depth of field against one without", 1.5,
        [&] { focus.SetEnabled(true), frame(QualityLevel::High)(); },
        [&] { focus.SetEnabled(false), frame(QualityLevel::High)(); });
    App::Stop();
    return measures.Result();
}
