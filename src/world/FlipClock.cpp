#include "world/FlipClock.h"

#include <ctime>

#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "foundation/QvrTime.h"

REGISTER_TYPE(FlipClockNumber);
REGISTER_TYPE(FlipClock);

static void SetMaterial(Renderer& renderer, std::size_t slot, const Ref<Material>& material) {
    if (slot < renderer.Materials.size()) renderer.Materials[slot] = material;
}

void FlipClockNumber::ShowOnStill(int first, int second) {
    SetMaterial(*Still, 0, Numbers[std::size_t(first)]);
    SetMaterial(*Still, 1, Numbers[std::size_t(second)]);
}

void FlipClockNumber::ShowNumber(int number, bool instant) {
    if (!Rotator || !Still || !FlipAnimation || number == _currentNumber) return;
    if (number < 0 || number > 9) {
        Log::Error("Number must be between 0 and 9", this);
        return;
    }
    const int before = std::exchange(_currentNumber, number);
    _appliedPostAnim = instant || before < 0;
    if (_appliedPostAnim) {
        ShowOnStill(number, number);
        return;
    }
    ShowOnStill(before, number);
    SetMaterial(*Rotator, 0, Numbers[std::size_t(before)]);
    SetMaterial(*Rotator, 1, Numbers[std::size_t(number)]);
    FlipAnimation->Play();
}

void FlipClockNumber::LateUpdate() {
    if (_appliedPostAnim || !Still || !FlipAnimation || FlipAnimation->IsPlaying()) return;
    ShowOnStill(_currentNumber, _currentNumber);
    _appliedPostAnim = true;
}

void FlipClock::Update() {
    const std::time_t now = std::chrono::system_clock::to_time_t(
        std::chrono::time_point_cast<std::chrono::system_clock::duration>(QvrTime::UtcNow()));
    std::tm local{};
    localtime_r(&now, &local);
    const auto show = [](const Ref<FlipClockNumber>& digit, int value) {
        if (digit) digit->ShowNumber(value % 10, !App::IsPlaying());
    };
    const auto showPair = [&](const Ref<FlipClockNumber>& tens, const Ref<FlipClockNumber>& ones, int value) {
        show(tens, value / 10), show(ones, value);
    };
    show(YearThousands, HardcodedYear / 1000), show(YearHundreds, HardcodedYear / 100);
    showPair(YearTens, YearOnes, HardcodedYear);
    showPair(MonthTens, MonthOnes, local.tm_mon + 1);
    showPair(DayTenths, DayOnes, local.tm_mday);
    showPair(HourTenths, HourOnes, local.tm_hour);
    showPair(MinuteTens, MinuteOnes, local.tm_min);
    showPair(SecondTenths, SecondOnes, local.tm_sec);
}
