// Chinese, Japanese and Korean input methods write digits and Latin letters as wide as their own ones. Where only those
// of the keyboard will do, such as in codes, these are meant.
#pragma once
#include <unicode/utf8.h>

#include <string>
#include <string_view>

inline std::string Narrow(std::string_view text) {
    constexpr UChar32 space = 0x3000, first = 0xFF01, last = 0xFF5E;  // those of ! to ~
    std::string narrow;
    for (std::size_t end = 0; end < text.size();) {
        const std::size_t begin = end;
        UChar32 character;
        U8_NEXT(text.data(), end, text.size(), character);
        if (character == space)
            narrow += ' ';
        else if (character >= first && character <= last)
            narrow += char(character - first + '!');
        else
            narrow += text.substr(begin, end - begin);
    }
    return narrow;
}
