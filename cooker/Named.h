// What one document names in another one: where it is missing, the message says what and where.
#pragma once
#include <fmt/format.h>

#include <map>
#include <stdexcept>
#include <string>

namespace cook {

template<class T>
const T& Named(const std::map<std::string, T>& all, const std::string& name, std::string_view kind) {
    if (const auto found = all.find(name); found != all.end()) return found->second;
    throw std::runtime_error(fmt::format("there is no {} called \"{}\"", kind, name));
}

}  // namespace cook
