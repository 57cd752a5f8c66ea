// What stands in a street, for whoever looks from a few metres. All who look alike share a shape; who puts one of them
// somewhere gives it its colours there (CityModel::AsThing::SeenNear).
#pragma once
#include <functional>
#include <numeric>

#include "cooker/city/CityModel.h"

namespace cook {

enum class CloseKind { Car, Talker, Passerby, UmbrellaHolder, Post, SignalHead, Tree, Palm, Planter, Stall, Count };
// How many shapes there are of each kind.
constexpr std::uint32_t CloseCounts[std::size_t(CloseKind::Count)] = {3, 6, 6, 3, 7, 2, 12, 4, 1, 1};

constexpr auto CloseShapeCount = std::accumulate(std::begin(CloseCounts), std::end(CloseCounts), 0u);

constexpr std::uint32_t CloseShapeNumber(CloseKind kind, std::uint32_t which) {
    std::uint32_t number = which % CloseCounts[std::size_t(kind)];
    for (std::size_t i = 0; i < std::size_t(kind); ++i) number += CloseCounts[i];
    return number;
}

// In the order of their numbers. All districts share these assets.
std::vector<MeshData> MakeCloseShapes();
inline std::string CloseShapeKey(std::size_t number) { return "world/near/" + std::to_string(number); }

// Feet at the origin, looking along z. The function adds one shape to an empty model.
MeshData MakeCloseShape(const std::function<void(CityModel&)>& add);

// The soft dark below what stands on a pavement: half as wide and long as told, and soft beyond that.
void AddSoftShade(CityModel& model, Vec2 half, float soft, float strength);

}  // namespace cook
