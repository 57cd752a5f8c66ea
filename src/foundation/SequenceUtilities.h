// What <ranges> lacks: picks by chance, neighbours, and lists as people write them.
#pragma once
#include <algorithm>
#include <functional>
#include <ranges>
#include <string>
#include <tuple>
#include <vector>

#include "engine/math/Random.h"
#include "foundation/ValueType.h"

class SequenceUtilities {
public:
    static auto Flatten(const auto& items) { return std::views::join(items); }

    // -1 where there is none.
    static int FirstIndexMatch(const auto& items, auto matchCondition) {
        const auto found = std::ranges::find_if(items, matchCondition);
        return found == std::ranges::end(items) ? -1 : int(std::ranges::distance(std::ranges::begin(items), found));
    }

    template<std::ranges::forward_range Items, class T = std::ranges::range_value_t<Items>>
    static T RandomOrDefault(const Items& collection) {
        const auto count = std::ranges::distance(collection);
        return count == 0 ? T{} : *std::ranges::next(std::ranges::begin(collection), Random::Below(int(count)));
    }
    // The heavier, the likelier.
    template<std::ranges::forward_range Items, class T = std::ranges::range_value_t<Items>>
    static T WeightedRandomOrDefault(const Items& collection, auto weightGetter) {
        float sum = 0;
        for (const auto& item : collection) sum += weightGetter(item);
        const float drawn = Random::Range(0, sum);
        float passed = 0;
        for (const auto& item : collection) {
            passed += weightGetter(item);
            if (drawn <= passed) return item;
        }
        return T{};
    }

    // The action gets an item, or an item and its index.
    static void ForEach(auto&& collection, auto action) {
        int index = 0;
        for (auto&& item : collection) {
            if constexpr (requires { action(item, index); })
                action(item, index++);
            else
                action(item);
        }
    }

    // Each item between its neighbours: (before, item, after). An empty sequence gives one default item.
    template<std::ranges::input_range Items, class T = std::ranges::range_value_t<Items>>
    static std::vector<std::tuple<T, T, T>> Sandwich(const Items& source, std::type_identity_t<T> beforeFirst,
                                                     std::type_identity_t<T> afterLast) {
        std::vector<T> items(std::ranges::begin(source), std::ranges::end(source));
        if (items.empty()) items.emplace_back();
        std::vector<std::tuple<T, T, T>> triples;
        for (std::size_t i = 0; i < items.size(); ++i)
            triples.emplace_back(i == 0 ? beforeFirst : items[i - 1], items[i],
                                 i + 1 == items.size() ? afterLast : items[i + 1]);
        return triples;
    }

    // References and pointers to things that are there.
    static auto WhereNotNull(const auto& collection) {
        return collection | std::views::filter([](const auto& item) { return bool(item); });
    }

    // Runs of that many items; the last may be shorter. The list must outlive them.
    template<std::ranges::contiguous_range Items>
    static auto Chunk(const Items& source, std::size_t chunkSize) {
        const std::span all(source);
        const std::size_t size = std::max<std::size_t>(chunkSize, 1);
        return std::views::iota(std::size_t{0}, (all.size() + size - 1) / size) |
               std::views::transform(
                   [=](std::size_t i) { return all.subspan(i * size, std::min(size, all.size() - i * size)); });
    }

    static std::string ToCommaSeperatedItemsString(const auto& items) { return Join(items, "and"); }     // a, b and c
    static std::string ToCommandSeperatedOptionsString(const auto& items) { return Join(items, "or"); }  // a, b or c

private:
    static std::string Join(const auto& items, std::string_view word) {
        std::string text, last;
        int count = 0;
        for (const auto& item : items) {
            if (count > 1) text += ", ";
            text += std::exchange(last, fmt::format("{}", item));
            ++count;
        }
        return count > 1 ? fmt::format("{} {} {}", text, word, last) : last;
    }
};
