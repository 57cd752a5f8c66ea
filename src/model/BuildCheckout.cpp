#include "model/BuildCheckout.h"

#include "gamedata/items/CarItems.h"
#include "model/OwnedItems.h"

// Of parts that compete for a slot a car can wear one only.
static bool HasOverlappingMods(const CarBuild& build) {
    auto fitting = build;
    fitting.CullOutOverlappingMods();
    return fitting.InstalledModDefinitions.size() != build.InstalledModDefinitions.size();
}

std::optional<Refusal> BuildCheckout::WhyNot(const CarBuild& build, const GameData& gameData) {
    const auto& current = gameData.GetCar(build.CarDefinition).Build();
    const auto tolerated = OwnedItems::GetMissingItemsFromBuild(gameData, current);
    for (const auto& item : OwnedItems::GetMissingItemsFromBuild(gameData, build))
        if (ListUtility::IndexOf(tolerated, item) < 0) return Refusal{Refusal::RequirementsNotMet};

    const auto delta = CarBuildDelta::Calculate(current, build);
    if (delta.LiveryChanges() && delta.LiveryComplexity == LiveryComplexity::TooComplex)
        return Refusal{Refusal::RequirementsNotMet};
    if (!delta.InstalledModDefinitions.empty() && HasOverlappingMods(build))
        return Refusal{Refusal::RequirementsNotMet};
    if (!gameData.Wallet().CanAfford(delta.CalculateCostToApply())) return Refusal{Refusal::InsufficientFunds};
    return {};
}
