#include "engine/net/FileUri.h"

#include <charconv>

std::string ToFileUri(std::string_view absolutePath) {
    std::string uri = "file://";
    for (const char c : absolutePath) {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                             std::string_view("/-._~").contains(c);
        constexpr std::string_view digits = "0123456789ABCDEF";
        if (isPlain)
            uri += c;
        else
            (uri += '%', uri += digits[std::uint8_t(c) >> 4]) += digits[c & 15];
    }
    return uri;
}

std::optional<std::string> FromFileUri(std::string_view uri) {
    if (!uri.starts_with("file:///")) return std::nullopt;
    std::string path;
    for (std::size_t i = 7; i < uri.size(); ++i) {
        std::uint8_t byte = 0;
        if (uri[i] == '%' && i + 2 < uri.size() &&
            std::from_chars(uri.data() + i + 1, uri.data() + i + 3, byte, 16).ptr == uri.data() + i + 3) {
            path += char(byte);
            i += 2;
        } else {
            path += uri[i];
        }
    }
    return path;
}
