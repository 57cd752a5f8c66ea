/*
 * Fills in the battery and the date and time that lie over the picture. The battery is asked when
 * its indicator is enabled, and again each frame as long as the last refresh was quick; the clock
 * is written anew each frame.
 */
#include "cameras/photo/CamcorderDisplay.h"

#include <fmt/format.h>

#include <chrono>
#include <ctime>

#include "engine/core/Time.h"
#include "engine/services/Device.h"

REGISTER_TYPE(BatteryIndicator);
REGISTER_TYPE(VhsDateIndicator);

static void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (const auto& object : objects) object->SetActive(isActive);
}

void BatteryIndicator::RefreshUi() {
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    const auto charge = Device::BatteryCharge();
    // Without a known charge the whole indicator goes, not just its number.
    if (!charge) return Owner().SetActive(false);

    const float used = 1 - std::clamp(*charge, 0.0f, 1.0f);
    // With five levels and a charge of 0.3, used is 0.7, and 0.7 * 4 = 2.8 rounds to index 3, the
    // last but one.
    const auto shown = std::size_t(std::nearbyint(used * float(_batteryLevels.size() - 1)));  // halves to even
    for (const auto& level : _batteryLevels) SetActive(level.Elements, false);
    if (!_batteryLevels.empty()) SetActive(_batteryLevels[shown].Elements, true);
    if (_chargingIndicator) _chargingIndicator->SetActive(Device::IsCharging());
    if (_chargePercentage) _chargePercentage->SetText(fmt::format("{:.0f}%", *charge * 100));
    _fastBatteryChecks = Clock::now() - start < std::chrono::microseconds(100);
}

void VhsDateIndicator::Update() {
    static constexpr const char* MonthStrings[]{"JAN", "FEB", "MAR", "APR", "MAY", "JUN",
                                                "JUL", "AUG", "SEP", "OCT", "NOV", "DEC"};
    // Almost invisible, but it keeps its width, so the digits do not jump as the colon blinks.
    static constexpr const char* ZeroOpacityColon = "<alpha=#03>:<alpha=#FF>";
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    _dateText->SetText(fmt::format("{}. {:02} {:04}", MonthStrings[std::clamp(local.tm_mon, 0, 11)], local.tm_mday,
                                   _overrideYear ? _year : local.tm_year + 1900));
    // Doubled time changes its whole number every half second: faint from 0 to 0.5, seen from 0.5
    // to 1.
    const bool isColonSeen = std::int64_t(Time::Now() * 2) % 2 == 1;
    _timeText->SetText(fmt::format("{:02}{}{:02}", local.tm_hour, isColonSeen ? ":" : ZeroOpacityColon, local.tm_min));
}
