#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/Object.h"

// Sounds stand in a row from soft to hard: the one nearest to an intensity from 0 to 1, none where the row is empty.
template<class T>
T* ByIntensity(const std::vector<Ref<T>>& softestFirst, float intensity) {
    if (softestFirst.empty()) return nullptr;
    const float last = float(softestFirst.size() - 1);
    return softestFirst[std::size_t(std::clamp(std::nearbyint(intensity * last), 0.0f, last))].Get();
}
