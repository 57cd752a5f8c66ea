// writing: a window with a field; prints the first line that is sent.
#include <fmt/format.h>

#include <chrono>
#include <thread>

#include "engine/controls/InputField.h"
#include "engine/frame/App.h"
#include "engine/window/Window.h"

int main() {
    App::Start([] {});
    Window window("writing", {640, 480});
    auto& field = SceneObject::Create("field").AddComponent<InputField>();
    bool isSent = false;
    field.OnSubmitted.Add([&](const std::string& text) { fmt::print("{}\n", text), isSent = true; });
    App::Pump();
    field.Activate();
    while (!isSent && !App::IsQuitting())
        window.TakeEvents(), App::Pump(), std::this_thread::sleep_for(std::chrono::milliseconds(16));
}
