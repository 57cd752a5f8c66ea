#include "engine/net/HttpMessage.h"

#include <algorithm>

static bool SameName(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c | 32) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

HttpHeaders::HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> headers) {
    for (const auto& [name, value] : headers) Add(name, value);
}

void HttpHeaders::Add(std::string name, std::string value) {
    constexpr std::string_view breaks("\r\n\0", 3);
    if (name.empty() || name.find_first_of(": ") != name.npos || name.find_first_of(breaks) != name.npos ||
        value.find_first_of(breaks) != value.npos)
        throw std::invalid_argument("The header \"" + name + "\" cannot be sent");
    _all.emplace_back(std::move(name), std::move(value));
}

void HttpHeaders::Remove(std::string_view name) {
    std::erase_if(_all, [&](const auto& header) { return SameName(header.first, name); });
}

const std::string* HttpHeaders::Find(std::string_view name) const {
    const auto found = std::ranges::find_if(_all, [&](const auto& header) { return SameName(header.first, name); });
    return found == _all.end() ? nullptr : &found->second;
}

std::string HttpHeaders::Get(std::string_view name) const {
    const auto* value = Find(name);
    return value ? *value : "";
}

std::vector<std::string> HttpHeaders::GetAll(std::string_view name) const {
    std::vector<std::string> values;
    for (const auto& [other, value] : _all)
        if (SameName(other, name)) values.push_back(value);
    return values;
}

std::string ToString(HttpStatusCode code) {
    const auto names = EnumNamesOf(code);
    const auto found = std::ranges::find(names, std::int64_t(code), &std::pair<std::string_view, std::int64_t>::second);
    return found == names.end() ? std::to_string(int(code)) : std::string(found->first);
}
