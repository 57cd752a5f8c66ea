// Texts as parts of an address: whatever could mean something else there is written as "%2F".
#pragma once
#include <string>
#include <string_view>

std::string PercentEncode(std::string_view text, std::string_view alsoPlain = {});
std::string PercentDecode(std::string_view text);  // what is no such code stays as it is
