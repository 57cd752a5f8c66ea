// What <algorithm> lacks for lists and maps.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <random>
#include <vector>

#include "engine/core/Object.h"
#include "engine/math/Random.h"

class ListUtility {
public:
    // The first that fits; where there is none, one is made and appended. Held by pointer, as lists move their items.
    template<class T>
    static T& FirstOrCreate(
        std::vector<std::unique_ptr<T>>& target, auto predicate,
        std::type_identity_t<std::function<std::unique_ptr<T>()>> factory = [] { return std::make_unique<T>(); }) {
        for (const auto& item : target)
            if (predicate(*item)) return *item;
        return *target.emplace_back(factory());
    }
    template<class T>
    static void ClearNullEngineObjects(std::vector<Ref<T>>& target) {
        std::erase_if(target, [](const Ref<T>& item) { return !item; });
    }
    // -1 where it is not there.
    static int IndexOf(const auto& self, const auto& elementToFind) {
        const auto found = std::ranges::find_if(self, [&](const auto& element) { return element == elementToFind; });
        return found == std::ranges::end(self) ? -1 : int(found - std::ranges::begin(self));
    }

    // The lowest key first, equal ones as they were. Each key is worked out once.
    template<class T>
    static std::vector<T> OrderBy(std::vector<T> list, auto keyOf) {
        std::vector<std::pair<decltype(keyOf(list.front())), T>> keyed;
        for (auto& item : list) keyed.emplace_back(keyOf(item), std::move(item));
        std::ranges::stable_sort(keyed, {}, [](const auto& entry) -> const auto& { return entry.first; });
        for (std::size_t i = 0; i < list.size(); ++i) list[i] = std::move(keyed[i].second);
        return list;
    }

    static void Shuffle(auto& list) {
        Shuffle(list, [](int limit) { return Random::Below(limit); });
    }
    // Equal seeds give equal orders, on every machine.
    static void ShuffleWithSeed(auto& list, int seed) {
        std::mt19937 source{std::uint32_t(seed)};
        Shuffle(list, [&](int limit) { return int(std::uint64_t(source()) * std::uint64_t(limit) >> 32); });
    }
    template<class List>
    static List CloneAndShuffle(List list) {
        Shuffle(list);
        return list;
    }

    // Each call takes one away, or adds one.
    static void MutateToSize(auto& list, int size, auto downsizeByOne, auto upsizeByOne) {
        while (int(list.size()) > size) downsizeByOne(list);
        while (int(list.size()) < size) upsizeByOne(list);
    }
    static bool SequenceEqualNonAlloc(const auto& list, const auto& other) { return std::ranges::equal(list, other); }

private:
    static void Shuffle(auto& list, auto below) {
        for (int n = int(list.size()); n > 1;) {
            const int k = below(n--);
            std::swap(list[std::size_t(k)], list[std::size_t(n)]);
        }
    }
};

class DictionaryUtility {
public:
    static void AddOrReplace(auto& dic, const auto& key, auto val) { dic.insert_or_assign(key, std::move(val)); }
    // The value to add, or a function that makes it and is called only where the key is missing.
    template<class Map, class Value>
    static typename Map::mapped_type& GetOrCreate(Map& dic, const typename Map::key_type& key, Value value) {
        if (const auto found = dic.find(key); found != dic.end()) return found->second;
        if constexpr (std::invocable<Value&>)
            return dic.emplace(key, value()).first->second;
        else
            return dic.emplace(key, std::move(value)).first->second;
    }
    template<class Map>
    static typename Map::mapped_type GetOrDefault(const Map& dic, const typename Map::key_type& key) {
        const auto found = dic.find(key);
        return found == dic.end() ? typename Map::mapped_type{} : found->second;
    }
    template<class Map>
    static typename Map::key_type KeyOf(const Map& dic, const typename Map::mapped_type& value) {
        for (const auto& [key, stored] : dic)
            if (stored == value) return key;
        return {};
    }
};

class HashSetUtility {
public:
    static void AddRange(auto& target, const auto& data) {
        target.insert(std::ranges::begin(data), std::ranges::end(data));
    }
};
