#pragma once
#include <optional>
#include <string>
#include <string_view>

std::string ToFileUri(std::string_view absolutePath);          // "file:///home/a%20b"
std::optional<std::string> FromFileUri(std::string_view uri);  // nothing for any other address
