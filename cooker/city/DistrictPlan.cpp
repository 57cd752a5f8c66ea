#include "cooker/city/DistrictPlan.h"

#include <fmt/format.h>

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "cooker/city/paint/Lettering.h"
#include "cooker/city/paint/shops/Trades.h"
#include "engine/assets/Content.h"

namespace cook {

void ShopPlan::AfterRead() const {
    RefuseUnknownLetters(Name);
    RefuseUnknownTrade(Name, Trade);
}

void TownPlan::AfterRead() const {
    const auto check = [](const auto& texts) { std::ranges::for_each(texts, RefuseUnknownLetters); };
    check(WideSigns), check(TallSigns);
    for (const auto& board : Boards) check(std::array{board.Name, board.Line});
}

DistrictPlan ReadDistrictPlan(std::string_view text) {
    DistrictPlan plan;
    ContentInput().Read(plan, ParseJson(text, true));
    for (const auto& road : plan.Roads) {
        if (road.Points.size() < 2) throw std::runtime_error(fmt::format("the road {} needs two points", road.Id));
        for (const auto& point : road.Points)
            if (!plan.Points.contains(point))
                throw std::runtime_error(
                    fmt::format("the road {} leads through \"{}\", which is nowhere", road.Id, point));
    }
    return plan;
}

DistrictPlan LoadDistrictPlan(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error(fmt::format("{}: it cannot be read", path));
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    try {
        return ReadDistrictPlan(text);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", path, error.what()));
    }
}

}  // namespace cook
