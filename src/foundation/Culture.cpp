/*
 * Formats numbers, dates and words for one language region through ICU. Text comes in as UTF-8, is
 * widened to ICU's UTF-16 where needed and narrowed again on the way out. A culture keeps its
 * locale, its collator and the number formatters built so far in one Data, which copies share
 * together with its lock.
 */
#include "foundation/Culture.h"

#include <unicode/brkiter.h>
#include <unicode/calendar.h>
#include <unicode/coll.h>
#include <unicode/numberformatter.h>
#include <unicode/smpdtfmt.h>
#include <unicode/timezone.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <mutex>

#include "engine/core/Log.h"

namespace {

icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())});
}
std::string Narrow(const icu::UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    return result;
}

icu::number::UnlocalizedNumberFormatter FormatterFor(std::string_view format) {
    using namespace icu::number;
    // With this sign setting a negative number that rounds to zero loses its minus: -0.001 as F2
    // is 0.00.
    const auto plain = NumberFormatter::with().sign(UNUM_SIGN_NEGATIVE).roundingMode(UNUM_ROUND_HALFEVEN);
    if (format.empty()) return plain.grouping(UNUM_GROUPING_OFF).precision(Precision::unlimited());

    // Holds when no number follows the letter, since from_chars then leaves digits as it is: N
    // means N2, D means D1.
    int digits = format.front() == 'D' || format.front() == 'd' ? 1 : 2;
    std::from_chars(format.data() + 1, format.data() + format.size(), digits);
    switch (format.front()) {
        case 'N':
        case 'n':
            return plain.grouping(UNUM_GROUPING_ON_ALIGNED).precision(Precision::fixedFraction(digits));
        case 'F':
        case 'f':
            return plain.grouping(UNUM_GROUPING_OFF).precision(Precision::fixedFraction(digits));
        case 'D':
        case 'd':
            return plain.grouping(UNUM_GROUPING_OFF)
                .precision(Precision::integer())
                .integerWidth(IntegerWidth::zeroFillTo(digits));
    }
    // A picture: zeros are digits that are always there, crosses those that may be.
    const auto point = format.find('.');
    const auto whole = format.substr(0, point);
    const auto fraction = point == format.npos ? std::string_view{} : format.substr(point + 1);
    const auto zeros = [](std::string_view part) { return int(std::ranges::count(part, '0')); };
    // For #,##0.0# the whole part has a comma and one zero, the fraction one zero among two
    // places: in en-US 1234.5 becomes 1,234.5 and 0.125 becomes 0.12.
    return plain.grouping(whole.contains(',') ? UNUM_GROUPING_ON_ALIGNED : UNUM_GROUPING_OFF)
        .integerWidth(IntegerWidth::zeroFillTo(zeros(whole)))
        .precision(Precision::minMaxFraction(zeros(fraction), int(fraction.size())));
}

}  // namespace

struct Culture::Data {
    std::string tag;
    icu::Locale locale;
    std::mutex mutex;
    // Filled on first use of each format text, under the mutex. less<> lets a string_view be
    // looked up without making a string of it.
    std::map<std::string, icu::number::LocalizedNumberFormatter, std::less<>> numbers;
    std::unique_ptr<icu::Collator> collator;
};

Culture::Culture(std::string tag) : _data(std::make_shared<Data>()) {
    UErrorCode status = U_ZERO_ERROR;
    _data->locale = tag.empty() ? icu::Locale::getRoot() : icu::Locale::forLanguageTag(tag, status);
    // ICU does nothing once status holds a failure, so a rejected tag leaves the collator empty,
    // and Compare then goes by bytes.
    _data->collator.reset(icu::Collator::createInstance(_data->locale, status));
    _data->tag = std::move(tag);
    if (U_FAILURE(status)) Log::Warning("Unknown culture \"" + _data->tag + "\"");
}

const std::string& Culture::Tag() const { return _data->tag; }

const Culture& Culture::Invariant() {
    static const auto& invariant = *new Culture("");
    return invariant;
}

static Culture& TheCurrent() {
    static auto& current = *new Culture("en-US");
    return current;
}
const Culture& Culture::Current() { return TheCurrent(); }
// Assigns into the one object, so references taken from Current earlier show the new culture too.
void Culture::SetCurrent(Culture culture) { TheCurrent() = std::move(culture); }

std::string Culture::FormatDecimal(std::string_view number, std::string_view format) const {
    const std::scoped_lock lock(_data->mutex);
    auto known = _data->numbers.find(format);
    if (known == _data->numbers.end())
        known = _data->numbers.emplace(format, FormatterFor(format).locale(_data->locale)).first;
    UErrorCode status = U_ZERO_ERROR;
    if (number.contains("nan")) return Narrow(known->second.formatDouble(NAN, status).toString(status));
    if (number.contains("inf"))
        return Narrow(
            known->second.formatDouble(number.front() == '-' ? -INFINITY : INFINITY, status).toString(status));
    return Narrow(known->second.formatDecimal({number.data(), std::int32_t(number.size())}, status).toString(status));
}

std::string Culture::FormatLocal(DateTime time, std::string_view pattern) const {
    UErrorCode status = U_ZERO_ERROR;
    icu::SimpleDateFormat format(Wide(pattern), _data->locale, status);
    icu::UnicodeString text;
    // ICU counts milliseconds from 1970; floor also rounds down for times before that.
    format.format(double(std::chrono::floor<std::chrono::milliseconds>(time).time_since_epoch().count()), text);
    return Narrow(text);
}

// Takes ownership of the format. Null, or a format that has no pattern, gives an empty text.
static std::string PatternOf(icu::DateFormat* format) {
    const std::unique_ptr<icu::DateFormat> owned(format);
    icu::UnicodeString pattern;
    if (const auto* simple = dynamic_cast<icu::SimpleDateFormat*>(format)) simple->toPattern(pattern);
    return Narrow(pattern);
}
std::string Culture::ShortDatePattern() const {
    return PatternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kShort, _data->locale));
}
std::string Culture::LongDatePattern() const {
    return PatternOf(icu::DateFormat::createDateInstance(icu::DateFormat::kFull, _data->locale));
}
std::string Culture::ShortTimePattern() const {
    return PatternOf(icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, _data->locale));
}

int Culture::Compare(std::string_view a, std::string_view b) const {
    UErrorCode status = U_ZERO_ERROR;
    return _data->collator ? _data->collator->compare(Wide(a), Wide(b), status) : a.compare(b);
}
std::string Culture::ToLower(std::string_view text) const { return Narrow(Wide(text).toLower(_data->locale)); }
std::string Culture::ToTitleCase(std::string_view text) const {
    // Without a break iterator given, ICU finds the words itself and puts their other letters in
    // lower case.
    return Narrow(Wide(text).toTitle(nullptr, _data->locale));
}
