#include "engine/net/FileUri.h"

#include "engine/net/PercentEncoding.h"

std::string ToFileUri(std::string_view absolutePath) { return "file://" + PercentEncode(absolutePath, "/"); }

std::optional<std::string> FromFileUri(std::string_view uri) {
    constexpr std::string_view start = "file://";
    if (!uri.starts_with("file:///")) return std::nullopt;
    return PercentDecode(uri.substr(start.size()));
}
