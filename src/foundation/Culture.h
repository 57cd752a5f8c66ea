// How a language region writes numbers, dates and times, and how it sorts words.
#pragma once
#include <fmt/format.h>

#include <memory>
#include <string>
#include <string_view>

#include "foundation/DateTime.h"

class Culture {
public:
    explicit Culture(std::string tag);  // "de-DE"; empty for the one that no region changes
    static const Culture& Invariant();
    static const Culture& Current();
    static void SetCurrent(Culture culture);

    const std::string& Tag() const;

    // "N2": two decimals and groups of thousands; "F2": without groups; "D3": at least three digits; or a picture like
    // "0.00". Empty: as short as it can be. Halves go to the even neighbour.
    template<class Number>
        requires std::is_arithmetic_v<Number>
    std::string FormatNumber(Number number, std::string_view format = {}) const {
        return FormatDecimal(fmt::format("{}", number), format);
    }
    std::string FormatDecimal(std::string_view number, std::string_view format) const;  // of a number like "-12.5"

    // The device's time zone. Patterns have the letters of Unicode: "EEEE, d MMMM y".
    std::string FormatLocal(DateTime time, std::string_view pattern) const;
    std::string ShortDatePattern() const;
    std::string LongDatePattern() const;
    std::string ShortTimePattern() const;

    int Compare(std::string_view a, std::string_view b) const;
    std::string ToLower(std::string_view text) const;
    std::string ToTitleCase(std::string_view text) const;

private:
    struct Data;
    std::shared_ptr<Data> _data;
};
