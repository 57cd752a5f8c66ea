// Points in time and lists in the player's language. The phrases are authored; here stands which one is taken when.
#pragma once
#include "foundation/Culture.h"
#include "foundation/LocalizedString.h"

// "2 hours ago"
class TimeSinceLocalization {
public:
    std::string Localize(TimeSpan timeSince) const;
    FIELDS(TimeSinceLocalization, _justNow, _oneMinuteAgo, _minutesAgoFormatted, _oneHourAgo, _hoursAgoFormatted,
           _yesterday, _daysAgoFormatted, _lastWeek, _weeksAgoFormatted, _lastMonth, _monthsAgoFormatted)

private:
    Ref<LocalizedString> _justNow, _oneMinuteAgo, _minutesAgoFormatted, _oneHourAgo, _hoursAgoFormatted, _yesterday,
        _daysAgoFormatted, _lastWeek, _weeksAgoFormatted, _lastMonth, _monthsAgoFormatted;
};

// "in 2 hours"
class TimeTillLocalization {
public:
    std::string Localize(TimeSpan timeTill) const;
    FIELDS(TimeTillLocalization, _upcoming, _justNow, _oneMinute, _minutesFormatted, _oneHour, _hoursFormatted, _oneDay,
           _daysFormatted, _oneWeek, _weeksFormatted, _oneMonth, _monthsFormatted)

private:
    Ref<LocalizedString> _upcoming, _justNow, _oneMinute, _minutesFormatted, _oneHour, _hoursFormatted, _oneDay,
        _daysFormatted, _oneWeek, _weeksFormatted, _oneMonth, _monthsFormatted;
};

enum class PointInTimeDayNameType { LeaveAsIs, Exclude, PreferAbbreviated, PreferFull };
ENUM_NAMES(PointInTimeDayNameType, LeaveAsIs, Exclude, PreferAbbreviated, PreferFull)
enum class PointInTimeMonthType { LeaveAsIs, PreferNumber, PreferAbbreviated, PreferFull };
ENUM_NAMES(PointInTimeMonthType, LeaveAsIs, PreferNumber, PreferAbbreviated, PreferFull)

// A line with places for a date, a time, and how long ago or how far ahead that is.
struct LocalizedPointInTimeFormat {
    std::string DateKey, TimeKey, TillOrSinceKey;
    PointInTimeDayNameType DayOfWeek = PointInTimeDayNameType::LeaveAsIs;
    PointInTimeMonthType Month = PointInTimeMonthType::LeaveAsIs;
    bool ExcludeYear = false;
    std::string Format;

    static LocalizedPointInTimeFormat PresetDefault();
    static LocalizedPointInTimeFormat PresetShort();
    static LocalizedPointInTimeFormat PresetOnlyTimeTillOrSince();
    FIELDS(LocalizedPointInTimeFormat, DateKey, TimeKey, TillOrSinceKey, DayOfWeek, Month, ExcludeYear, Format)
};

class DateAndTimeLocalization {
public:
    TimeSinceLocalization TimeSince;
    TimeTillLocalization TimeTill;

    std::string LocalizePointInTime(DateTime pointInTime, const LocalizedPointInTimeFormat& format,
                                    const Culture& cultureInfo = Culture::Current()) const;
    FIELDS(DateAndTimeLocalization, TimeSince, TimeTill)
};

// "a, b and c"
class ListLocalization {
public:
    std::string Localize(const std::vector<std::string>& items) const;
    FIELDS(ListLocalization, _twoItemsFormatted, _multiItemsStartFormatted, _multiItemsMiddleFormatted,
           _multiItemsEndFormatted)

private:
    Ref<LocalizedString> _twoItemsFormatted, _multiItemsStartFormatted, _multiItemsMiddleFormatted,
        _multiItemsEndFormatted;
};
