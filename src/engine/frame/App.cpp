#include "engine/frame/App.h"

#include <malloc.h>

#include "engine/assets/BackgroundLoading.h"
#include "engine/audio/AudioOutput.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/PerRun.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/FrameLoop.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderFeature.h"
#include "engine/scene/ComponentLists.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Tween.h"

Event<bool> App::OnPause;
Event<bool> App::OnFocus;
Event<> App::OnQuit;

namespace {

// By itself the system's allocator gives each thread a heap of its own, and once a large block was freed it takes later
// ones of that size from there as well: what loading leaves between them never goes back. Set before there are threads.
// What a frame takes and gives back stays, or the system would clear it anew in each of them.
const bool KeepsLittleFreeMemory =
    mallopt(M_ARENA_MAX, 2) && mallopt(M_MMAP_THRESHOLD, 512 << 10) && mallopt(M_TRIM_THRESHOLD, 16 << 20);

bool isPlaying = true;
bool isQuitting = false;
bool isPaused = false;
}  // namespace

bool App::IsPlaying() { return isPlaying; }
void App::SetPlaying(bool playing) { isPlaying = playing; }

void App::RunFrame(double seconds) {
    if (isPaused && !isQuitting) return RunPostedActions();
    Time::BeginFrame(seconds);
    for (const auto& phase : FrameLoop::Phases()) {
        if (phase.name != "FixedUpdate") {
            phase.Run();
            continue;
        }
        while (Time::BeginFixedStep()) phase.Run();
        Time::EndFixedSteps();
    }
}

void App::Pump(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) RunFrame(seconds);
}

void App::SetPaused(bool paused) {
    if (std::exchange(isPaused, paused) == paused) return;  // phones tell it twice
    AudioOutput::SetResting(paused);
    for (auto* component : Scenes::FindAll<Component>()) component->OnApplicationPause(paused);
    OnPause.Raise(paused);
}
bool App::IsPaused() { return isPaused; }

void App::SetFocused(bool hasFocus) {
    for (auto* component : Scenes::FindAll<Component>()) component->OnApplicationFocus(hasFocus);
    OnFocus.Raise(hasFocus);
}

void App::Quit() {
    if (std::exchange(isQuitting, true)) return;
    OnQuit.Raise();
    isPlaying = false;
}
bool App::IsQuitting() { return isQuitting; }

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
    RenderFeature::All().clear();
    RunValue::RenewAll();
    FrameLoop::Reset();
    isPlaying = true;
    isQuitting = false;
    isPaused = false;
    if (SetUp) SetUp();
}
