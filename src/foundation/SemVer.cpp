/*
 * Reads dotted numbers into a version, or resets it to zeros and logs.
 */
#include "foundation/SemVer.h"

#include <charconv>

#include "foundation/D.h"

static bool Parse(std::string_view text, SemVer& version) {
    std::int32_t parts[4] = {};
    int count = 0;
    for (const char *at = text.data(), *end = at + text.size();; ++at) {
        // Refuses a fifth number, empty text, a trailing dot as in "1.", and a minus sign, which
        // from_chars would accept.
        if (count == 4 || at == end || *at == '-') return false;
        const auto [next, error] = std::from_chars(at, end, parts[count++]);
        if (error != std::errc{}) return false;
        if (next == end) break;
        if (*next != '.') return false;
        // Stands on the dot; the loop's increment steps past it.
        at = next;
    }
    version.Major = parts[0], version.Minor = parts[1], version.Patch = parts[2];
    return count >= 2;
}

SemVer::SemVer(std::string_view text) {
    if (Parse(text, *this)) return;
    D::Log("Failed to parse version string as SemVer: {}", text);
    *this = {};
}
