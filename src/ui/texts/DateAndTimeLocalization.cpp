/*
 * Words time spans, points in time and lists with texts from the data. Spans since and till share
 * one ladder of units and differ only in their phrases. A point in time is formatted by adapting
 * the culture's own date pattern, then filling date, time and span into the placeholders of a
 * format line. Parts may be left out, so the pieces and the finished line are trimmed of stray
 * spaces and commas.
 */
#include "ui/texts/DateAndTimeLocalization.h"

#include <stdexcept>

#include "foundation/QvrTime.h"
#include "foundation/TextFormat.h"

// ---------------------------------------------------------------------------------------------------- since and till

namespace {

// A phrase for one of something, and one that takes their number.
struct Phrases {
    // These refer to the caller's texts and copy nothing, so a Phrases is meant to last for one
    // call only.
    const Ref<LocalizedString>&one, &several;
    // Exactly one takes the phrase without a number; other counts are filled into the second.
    std::string For(std::int64_t count) const { return count == 1 ? TextOf(one) : FormatText(TextOf(several), count); }
};

// Picks the largest unit that fits and drops the remainder: 90 minutes are one hour, 13 days one
// week, 29 days 4 weeks. A month counts as 30 days, so 365 days give 12 months. A negative span
// gives an empty text.
std::string Localize(TimeSpan span, const Ref<LocalizedString>& justNow, const Phrases& minutes, const Phrases& hours,
                     const Phrases& days, const Phrases& weeks, const Phrases& months) {
    using namespace std::chrono;
    const auto wholeDays = duration_cast<std::chrono::days>(span).count();
    if (span < TimeSpan{0}) return {};
    if (span < 1min) return TextOf(justNow);
    if (span < 1h) return minutes.For(duration_cast<std::chrono::minutes>(span).count());
    if (wholeDays < 1) return hours.For(duration_cast<std::chrono::hours>(span).count());
    if (wholeDays < 7) return days.For(wholeDays);
    if (wholeDays < 30) return weeks.For(wholeDays / 7);
    return months.For(wholeDays / 30);
}

}  // namespace

std::string TimeSinceLocalization::Localize(TimeSpan timeSince) const {
    // The leading colons are needed, as the member of the same name would hide the free function.
    // One day means 24 to 48 hours here, not the calendar's yesterday.
    return ::Localize(timeSince, _justNow, {_oneMinuteAgo, _minutesAgoFormatted}, {_oneHourAgo, _hoursAgoFormatted},
                      {_yesterday, _daysAgoFormatted}, {_lastWeek, _weeksAgoFormatted},
                      {_lastMonth, _monthsAgoFormatted});
}

std::string TimeTillLocalization::Localize(TimeSpan timeTill) const {
    // Remainders are dropped here too, so 119 minutes ahead read as one hour.
    return ::Localize(timeTill, _justNow, {_oneMinute, _minutesFormatted}, {_oneHour, _hoursFormatted},
                      {_oneDay, _daysFormatted}, {_oneWeek, _weeksFormatted}, {_oneMonth, _monthsFormatted});
}

// ------------------------------------------------------------------------------------------------------ point in time

LocalizedPointInTimeFormat LocalizedPointInTimeFormat::PresetDefault() {
    // Fields that are not named keep the defaults of the struct.
    return {.DateKey = "{date}",
            .TimeKey = "{time}",
            .TillOrSinceKey = "{tillOrSince}",
            .Format = "{date}, {time} ({tillOrSince})"};
}
LocalizedPointInTimeFormat LocalizedPointInTimeFormat::PresetShort() {
    auto format = PresetDefault();
    format.DayOfWeek = PointInTimeDayNameType::Exclude;
    format.Month = PointInTimeMonthType::PreferAbbreviated;
    return format;
}
LocalizedPointInTimeFormat LocalizedPointInTimeFormat::PresetOnlyTimeTillOrSince() {
    // The line has no place for date or time, so only the span shows.
    return {.TillOrSinceKey = "{tillOrSince}", .Format = "{tillOrSince}"};
}

namespace {

// Goes on searching behind the inserted text, so replacing EEE with EEEE ends. An empty search
// text would be found again and again without end, so it must not be passed.
std::string Replace(std::string text, std::string_view what, std::string_view with) {
    for (auto at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
        text.replace(at, what.size(), with);
    return text;
}

// Removing a part leaves its separators behind, as in ", 5 May". A text of nothing but spaces and
// commas becomes empty.
std::string TrimSpacesAndCommas(const std::string& text) {
    const auto begin = text.find_first_not_of(" ,"), end = text.find_last_not_of(" ,");
    return begin == text.npos ? std::string() : text.substr(begin, end - begin + 1);
}

// Patterns have the letters of Unicode: EEEE and EEE for the day's name, MMMM, MMM and MM for the month.
std::string DatePattern(std::string pattern, const LocalizedPointInTimeFormat& format) {
    const auto has = [&](std::string_view part) { return pattern.find(part) != pattern.npos; };
    switch (format.DayOfWeek) {
        case PointInTimeDayNameType::LeaveAsIs:
            break;
        case PointInTimeDayNameType::Exclude:
            // The longer name goes first, as removing EEE from EEEE would leave a lone E.
            pattern = Replace(Replace(pattern, "EEEE", ""), "EEE", "");
            break;
        case PointInTimeDayNameType::PreferAbbreviated:
            pattern = Replace(pattern, "EEEE", "EEE");
            break;
        case PointInTimeDayNameType::PreferFull:
            // EEEE contains EEE, so without this check a full name would grow to five letters.
            if (!has("EEEE")) pattern = Replace(pattern, "EEE", "EEEE");
            break;
        default:
            throw std::out_of_range("There is no such way to show the day of the week");
    }
    switch (format.Month) {
        case PointInTimeMonthType::LeaveAsIs:
            break;
        case PointInTimeMonthType::PreferNumber:
            // The order matters: MMM replaced first would turn MMMM into MMM, not MM.
            pattern = Replace(Replace(pattern, "MMMM", "MM"), "MMM", "MM");
            break;
        case PointInTimeMonthType::PreferAbbreviated:
            pattern = Replace(pattern, "MMMM", "MMM");
            break;
        case PointInTimeMonthType::PreferFull:
            // MMM is tried before MM because it contains it. A pattern with a single M stays as it
            // is.
            if (!has("MMMM")) pattern = has("MMM") ? Replace(pattern, "MMM", "MMMM") : Replace(pattern, "MM", "MMMM");
            break;
        default:
            throw std::out_of_range("There is no such way to show the month");
    }
    if (format.ExcludeYear)  // with the word that belongs to it
        for (const char* year : {" 'de' y", " y\u202f'г'.", "y年", "y년 ", "y"}) pattern = Replace(pattern, year, "");
    return pattern;
}

}  // namespace

std::string DateAndTimeLocalization::LocalizePointInTime(DateTime pointInTime, const LocalizedPointInTimeFormat& format,
                                                         const Culture& cultureInfo) const {
    const auto date =
        TrimSpacesAndCommas(cultureInfo.FormatLocal(pointInTime, DatePattern(cultureInfo.LongDatePattern(), format)));
    const auto time = TrimSpacesAndCommas(cultureInfo.FormatLocal(pointInTime, cultureInfo.ShortTimePattern()));
    const TimeSpan ahead = pointInTime - QvrTime::UtcNow();
    // Both phrases expect a positive span, so a past one is negated. Exactly now counts as ahead
    // and gives the text for just now.
    const auto tillOrSince = ahead < TimeSpan{0} ? TimeSince.Localize(-ahead) : TimeTill.Localize(ahead);
    std::string line = format.Format;
    const auto fill = [&](const std::string& key, const std::string& value) {
        // A blank key means that the part is not wanted; it also keeps an empty search text away
        // from Replace.
        if (!StringUtility::IsBlank(key)) line = Replace(line, key, value);
    };
    fill(format.DateKey, date);
    fill(format.TimeKey, time);
    fill(format.TillOrSinceKey, tillOrSince);
    // An empty part can leave a comma or space at either end, which goes here.
    return TrimSpacesAndCommas(line);
}

// ---------------------------------------------------------------------------------------------------------------- list

std::string ListLocalization::Localize(const std::vector<std::string>& items) const {
    if (items.size() < 2) return items.empty() ? std::string() : items.front();
    if (items.size() == 2) return FormatText(TextOf(_twoItemsFormatted), items[0], items[1]);
    std::string text = FormatText(TextOf(_multiItemsStartFormatted), items[0], items[1]);
    for (std::size_t i = 2; i + 1 < items.size(); ++i)
        text = FormatText(TextOf(_multiItemsMiddleFormatted), text, items[i]);
    return FormatText(TextOf(_multiItemsEndFormatted), text, items.back());
}
