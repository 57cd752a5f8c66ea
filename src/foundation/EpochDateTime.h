// An authored date, held as seconds since 1970: enough until 2038. Content writes it as "2026-03-01T18:00Z".
#pragma once
#include "engine/data/Fields.h"
#include "foundation/Culture.h"
#include "foundation/ValueType.h"

// Whether a date was given is held apart from the seconds, as 0 is itself a valid time, the start
// of 1970. Comparisons look at the seconds alone, so an unset date equals that one.
class EpochDateTime {
public:
    constexpr EpochDateTime() = default;
    // Parts of a second are cut off. The time must fit 32 bits of seconds, which reach from 1901
    // to 2038.
    constexpr EpochDateTime(DateTime time)
        : _timestampInitialised(true),
          _timestamp(std::int32_t(std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count())) {}

    constexpr std::int32_t AsUnixTimestamp() const { return _timestamp; }
    constexpr DateTime AsNativeDateTime() const { return DateTime(std::chrono::seconds(_timestamp)); }
    constexpr operator DateTime() const { return AsNativeDateTime(); }
    constexpr bool IsSet() const { return _timestampInitialised; }

    friend constexpr auto operator<=>(EpochDateTime a, EpochDateTime b) { return a._timestamp <=> b._timestamp; }
    friend constexpr bool operator==(EpochDateTime a, EpochDateTime b) { return a._timestamp == b._timestamp; }
    // Compared in steps of 100 ns, so a date made from 12:00:00.5 comes before that time and does
    // not equal it.
    friend constexpr auto operator<=>(EpochDateTime a, DateTime b) { return a.AsNativeDateTime() <=> b; }
    friend constexpr bool operator==(EpochDateTime a, DateTime b) { return a.AsNativeDateTime() == b; }

    // The device's time in the current culture: short date, blank, short time.
    std::string Local() const {
        const auto& culture = Culture::Current();
        return culture.FormatLocal(*this, culture.ShortDatePattern()) + " " +
               culture.FormatLocal(*this, culture.ShortTimePattern());
    }

    // Goes through the constructor, so the date counts as set afterwards; the steps below leave
    // that flag as it is.
    void ResetToNow() { *this = DeviceUtcNow(); }
    constexpr void AddHour() { _timestamp += Hour; }
    constexpr void SubtractHour() { _timestamp -= Hour; }
    constexpr void AddDay() { _timestamp += Day; }
    constexpr void SubtractDay() { _timestamp -= Day; }
    // Back to the start of the hour or day in UTC, never forward.
    constexpr void RoundToNearestHour() { RoundDown(Hour); }
    constexpr void RoundToNearestDay() { RoundDown(Day); }

    FIELDS(EpochDateTime, _timestampInitialised, _timestamp)

private:
    static constexpr std::int32_t Hour = 3600, Day = 24 * Hour;
    // The remainder of a negative number is negative or 0, so step is added and the remainder
    // taken again. For -1 and an hour that is 3599, which leads down to -3600.
    constexpr void RoundDown(std::int32_t step) { _timestamp -= (_timestamp % step + step) % step; }

    bool _timestampInitialised = false;
    std::int32_t _timestamp = 0;
};
