// What all small value types share: one with ToString() can be logged and put into formatted texts, one with
// GetHashCode() can be the key of a map.
#pragma once
#include <fmt/format.h>

#include <bit>
#include <cmath>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <string>

template<class T>
concept HasTextForm = std::is_class_v<T> && requires(const T& value) {
    { value.ToString() } -> std::convertible_to<std::string_view>;
};
template<class T>
concept HasHashCode = std::is_class_v<T> && requires(const T& value) {
    { value.GetHashCode() } -> std::convertible_to<std::size_t>;
};

template<HasTextForm T>
struct fmt::formatter<T> : fmt::formatter<std::string_view> {
    auto format(const T& value, fmt::format_context& context) const {
        return fmt::formatter<std::string_view>::format(value.ToString(), context);
    }
};

template<HasHashCode T>
struct std::hash<T> {
    std::size_t operator()(const T& value) const noexcept { return std::size_t(value.GetHashCode()); }
};

// Floats as values: equal where both are no number, and then in order before every number.
constexpr bool SameValue(float a, float b) { return a == b || (a != a && b != b); }
constexpr int CompareValues(float a, float b) {
    if (a != a || b != b) return int(b != b ? a == a : false) - int(a != a ? b == b : false);
    return int(a > b) - int(a < b);
}
constexpr std::size_t HashOf(float value) {
    return value == 0 ? 0 : value != value ? 1 : std::hash<std::uint32_t>{}(std::bit_cast<std::uint32_t>(value));
}
