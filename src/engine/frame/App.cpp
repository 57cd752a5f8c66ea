#include "engine/frame/App.h"

#include "engine/assets/BackgroundLoading.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/FrameLoop.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentLists.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "engine/ui/EventSystem.h"

Event<bool> App::OnPause;
Event<bool> App::OnFocus;
Event<> App::OnQuit;

namespace {
bool isPlaying = true;
bool isQuitting = false;
struct Hook {
    App::StartPoint point;
    std::function<void()> setUp;
};
std::vector<Hook>& Hooks() {
    static auto& hooks = *new std::vector<Hook>;
    return hooks;
}
}  // namespace

bool App::IsPlaying() { return isPlaying; }
void App::SetPlaying(bool playing) { isPlaying = playing; }

void App::RunFrame(double seconds) {
    Time::BeginFrame(seconds);
    const auto loop = FrameLoop::Current();  // what a system installs holds from the next frame on
    for (const auto& phase : loop->children) {
        if (phase.name != FrameSystems::FixedUpdate) {
            FrameLoop::Run(phase);
            continue;
        }
        while (Time::BeginFixedStep()) FrameLoop::Run(phase);
        Time::EndFixedSteps();
    }
}

void App::Pump(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) RunFrame(seconds);
}

void App::SetPaused(bool isPaused) {
    for (auto* component : Scenes::FindAll<Component>()) component->OnApplicationPause(isPaused);
    OnPause.Raise(isPaused);
}

void App::SetFocused(bool hasFocus) {
    for (auto* component : Scenes::FindAll<Component>()) component->OnApplicationFocus(hasFocus);
    OnFocus.Raise(hasFocus);
}

void App::Quit() {
    if (std::exchange(isQuitting, true)) return;
    OnQuit.Raise();
}
bool App::IsQuitting() { return isQuitting; }

bool App::AtStart(StartPoint point, std::function<void()> setUp) {
    Hooks().push_back({point, std::move(setUp)});
    return true;
}

void App::RunStartHooks(StartPoint point) {
    for (const auto& hook : Hooks()) {
        if (hook.point != point) continue;
        try {
            hook.setUp();
        } catch (...) {
            Log::Exception(std::current_exception());
        }
    }
}

void App::Reset() {
    Scenes::Reset();
    Physics::Reset();
    FramePoint::CancelAll();
    BackgroundLoading::CancelAll();
    ComponentLists::FreeBuried();
    Tweens::Reset();
    EventSystem::Reset();
    Time::Reset();
    Devices::Reset();
    AudioOutput::Reset();
    FrameLoop::Reset();
    isPlaying = true;
    isQuitting = false;
}
