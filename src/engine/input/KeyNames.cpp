#include "engine/input/KeyNames.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>

#include <algorithm>

static std::map<std::string, char32_t>& Written() {
    static auto& written = *new std::map<std::string, char32_t>;
    return written;
}

static std::string PlaceOf(char letter) { return std::string("<Keyboard>/") + char(u_tolower(letter)); }

std::string KeyNames::Of(char place) {
    const auto found = Written().find(PlaceOf(place));
    std::string name;
    icu::UnicodeString(u_toupper(found == Written().end() ? place : UChar32(found->second))).toUTF8String(name);
    return name;
}

std::string KeyNames::PathOf(char letter) {
    const auto found = std::ranges::find(Written(), char32_t(letter), [](const auto& key) { return key.second; });
    return found == Written().end() ? PlaceOf(letter) : found->first;
}

void KeyNames::Set(std::map<std::string, char32_t> written) {
    const auto isLatin = [](const auto& key) {
        return u_getIntPropertyValue(UChar32(key.second), UCHAR_SCRIPT) == USCRIPT_LATIN;
    };
    if (std::ranges::none_of(written, isLatin)) written.clear();
    if (written == Written()) return;
    Written() = std::move(written);
    OnChanged.Raise();
}
