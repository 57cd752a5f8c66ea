/*
 * Turns held input into a progress from 0 to 1 and raises OnSkip when it gets to 1. The pointer
 * handlers only keep a list of pointers; Update reads it together with the devices, swaps the
 * animations when the held state flips, and moves the progress bar. After the trigger Update
 * returns at once, so the skip is raised a single time.
 */
#include "ui/QvrHoldToSkipButton.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "foundation/PlatformUtility.h"

REGISTER_TYPE(QvrHoldToSkipButton);

void QvrHoldToSkipButton::OnPointerUp(PointerEvent& pointer) { std::erase(_activePointers, &pointer); }
void QvrHoldToSkipButton::OnPointerDown(PointerEvent& pointer) { _activePointers.push_back(&pointer); }

void QvrHoldToSkipButton::Awake() {
    _disengagedAnim->Play();
    _disengagedAnim->Complete();
}

bool QvrHoldToSkipButton::IsHeld() const {
    Platform platform{};
    const bool isAndroid = PlatformUtility::TryGetBuildPlatform(platform) && platform == Platform::Android;
    const bool hasEscape = !isAndroid && Devices::IsPresent(DeviceKind::Keyboard);
    return !_activePointers.empty() ||
           (Devices::IsPresent(DeviceKind::Gamepad) && Devices::IsPressed("<Gamepad>/buttonSouth")) ||
           (hasEscape && Devices::IsPressed("<Keyboard>/escape"));
}

void QvrHoldToSkipButton::Update() {
    if (_triggered) return;
    // A pointer event that is gone reads as null here; left in the list, it would keep the button
    // held.
    std::erase_if(_activePointers, [](const auto& pointer) { return !pointer; });
    const bool isHeld = IsHeld();
    if (isHeld != std::exchange(_wasEngaged, isHeld)) {
        (isHeld ? _disengagedAnim : _engagedAnim)->Kill();
        (isHeld ? _engagedAnim : _disengagedAnim)->Play();
    }
    // With a hold time of 2 seconds, a frame of 0.1 seconds moves the progress by 0.05.
    const float step = Time::UnscaledDeltaTime() / _holdToSkipTime;
    _progress = std::clamp(_progress + (isHeld ? step : -step), 0.0f, 1.0f);
    if (isHeld && _progress >= 1) {
        _triggered = true;
        _disengagedAnim->Kill();
        _engagedAnim->Kill();
        _triggeredAnim->Play();
        OnSkip.Raise();
    }
    _skipProgressBar->SetValue(_progress);
}
