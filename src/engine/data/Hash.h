#pragma once
#include <string>
#include <string_view>

// SHA-256 as 64 hexadecimal digits.
std::string HashOf(std::string_view bytes);
