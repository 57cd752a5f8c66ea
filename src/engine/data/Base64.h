#pragma once
#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);   // with "=" at the end, without line breaks
std::string FromBase64(std::string_view text);  // throws std::invalid_argument; white space is allowed
