/*
 * Converts bytes to Base64 text and back, three bytes to four digits at a time, with both
 * directions sharing the table Digits.
 */
#include "engine/data/Base64.h"

#include <array>
#include <cstdint>
#include <stdexcept>

static constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    // Bytes past the end read as 0, so the last group can be encoded like a full one.
    const auto byte = [&](std::size_t at) { return at < bytes.size() ? std::uint8_t(bytes[at]) : 0u; };
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::uint32_t bits = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
        for (int shift = 18; shift >= 0; shift -= 6) text += Digits[bits >> shift & 63];
    }
    // Overwrites the digits that stand for missing bytes: the single byte "A" is first encoded as
    // "QQAA" and becomes "QQ==". A size divisible by 3 changes nothing.
    for (std::size_t i = 0; i < (3 - bytes.size() % 3) % 3; ++i) text[text.size() - 1 - i] = '=';
    return text;
}

std::string FromBase64(std::string_view text) {
    static constexpr auto values = [] {
        std::array<std::int8_t, 256> table;
        table.fill(-1);
        for (std::size_t i = 0; i < Digits.size(); ++i) table[std::uint8_t(Digits[i])] = std::int8_t(i);
        return table;
    }();
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t bits = 0;
    int digits = 0, padding = 0;
    for (const char c : text) {
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
        const int value = values[std::uint8_t(c)];
        // At most two "=" are accepted, and no digit may follow one, so padding can stand only at
        // the end.
        if (c == '=' ? ++padding > 2 : value < 0 || padding > 0) throw std::invalid_argument("Not base64");
        bits = bits << 6 | std::uint32_t(c == '=' ? 0 : value);
        if (++digits % 4 != 0) continue;
        // bits is not cleared between groups. Four new digits push the older ones above bit 23,
        // and the casts to char cut them off.
        bytes += char(bits >> 16);
        if (padding < 2) bytes += char(bits >> 8);
        if (padding < 1) bytes += char(bits);
    }
    if (digits % 4 != 0) throw std::invalid_argument("Not base64: its end is missing");
    return bytes;
}
