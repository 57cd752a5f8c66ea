#include "engine/net/PercentEncoding.h"

#include <charconv>
#include <cstdint>

std::string PercentEncode(std::string_view text, std::string_view alsoPlain) {
    std::string encoded;
    for (const char c : text) {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                             std::string_view("-._~").contains(c) || alsoPlain.contains(c);
        constexpr std::string_view digits = "0123456789ABCDEF";
        if (isPlain)
            encoded += c;
        else
            (encoded += '%', encoded += digits[std::uint8_t(c) >> 4]) += digits[c & 15];
    }
    return encoded;
}

std::string PercentDecode(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::uint8_t byte = 0;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(text.data() + i + 1, text.data() + i + 3, byte, 16).ptr == text.data() + i + 3) {
            decoded += char(byte);
            i += 2;
        } else {
            decoded += text[i];
        }
    }
    return decoded;
}
