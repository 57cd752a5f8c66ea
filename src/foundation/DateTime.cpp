/*
 * Writes points in time as ISO 8601 text and reads them back. Reading eats the text from the
 * front, so the parts must be taken in their written order; what is left over or out of range
 * throws.
 */
#include "foundation/DateTime.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

using namespace std::chrono;

std::string ToIso8601(DateTime time) {
    // floor, not a cast, so that a time before 1970 keeps its own day and its time of day is not
    // negative.
    const auto day = floor<days>(time);
    const year_month_day date(day);
    const hh_mm_ss clock(time - day);
    auto text =
        fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", int(date.year()), unsigned(date.month()),
                    unsigned(date.day()), clock.hours().count(), clock.minutes().count(), clock.seconds().count());
    if (const auto fraction = clock.subseconds().count()) {
        text += fmt::format(".{:07}", fraction);
        // Of the seven digits the trailing zeros go: 2,500,000 ticks are written as .25.
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text + "Z";
}

DateTime FromIso8601(std::string_view text) {
    const auto whole = text;
    const auto fail = [&] { throw std::invalid_argument("\"" + std::string(whole) + "\" is no date and time"); };
    // Takes the separator, unless it is 0, and exactly this many digits; a shorter run, a sign or
    // a blank fails.
    const auto take = [&](char before, std::size_t digits) {
        if (before && !text.starts_with(before)) fail();
        text.remove_prefix(before ? 1 : 0);
        int number = -1;
        const auto part = text.substr(0, digits);
        if (part.size() < digits || part.find_first_not_of("0123456789") != part.npos) fail();
        std::from_chars(part.data(), part.data() + digits, number);
        text.remove_prefix(digits);
        return number;
    };
    const int wholeYear = take(0, 4), wholeMonth = take('-', 2), wholeDay = take('-', 2);
    const auto date = year(wholeYear) / wholeMonth / wholeDay;
    if (!date.ok() || wholeYear < 1) fail();
    DateTime time = sys_days(date);
    if (text.empty()) return time;
    const int hour = take('T', 2), minute = take(':', 2);
    const int second = text.starts_with(':') ? take(':', 2) : 0;
    if (hour > 23 || minute > 59 || second > 59) fail();
    time += hours(hour) + minutes(minute) + seconds(second);
    if (text.starts_with('.')) {
        text.remove_prefix(1);
        const auto length = std::min(text.find_first_not_of("0123456789"), text.size());
        if (length == 0) fail();
        TimeSpan::rep ticks = 0;
        // Fills up to seven digits, so .25 gives 2,500,000 ticks; digits after the seventh are
        // cut, not rounded.
        for (std::size_t i = 0; i < 7; ++i) ticks = ticks * 10 + (i < length ? text[i] - '0' : 0);
        time += TimeSpan(ticks);
        text.remove_prefix(length);
    }
    if (text == "Z" || text.empty()) return time;
    const char sign = text.front();
    if (sign != '+' && sign != '-') fail();
    const int offsetHours = take(sign, 2),
              offsetMinutes = text.empty() ? 0 : take(text.starts_with(':') ? ':' : '\0', 2);
    if (!text.empty() || offsetHours > 14 || offsetMinutes > 59) fail();
    const auto offset = hours(offsetHours) + minutes(offsetMinutes);
    // The text holds the zone's own time, so an offset ahead of UTC is taken away: 18:00+02:00 is
    // 16:00Z.
    return sign == '+' ? time - offset : time + offset;
}
