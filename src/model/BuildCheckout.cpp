/*
 * Decides whether a car may change from its current build to a new one. WhyNot checks that the
 * build is complete, that its items are owned, that the livery can be carried, that new parts do
 * not compete, and finally that the wallet covers the difference. The first failure is the answer;
 * an empty result means yes.
 */
#include "model/BuildCheckout.h"

#include "gamedata/items/CarItems.h"
#include "model/OwnedItems.h"

// Of parts that compete for a slot a car can wear one only.
static bool HasOverlappingMods(const CarBuild& build) {
    // The culling is done on a copy, so the build stays as given. If 5 parts become 4, two of them
    // competed.
    auto fitting = build;
    fitting.CullOutOverlappingMods();
    return fitting.InstalledModDefinitions.size() != build.InstalledModDefinitions.size();
}

// No car is without wheels, paint or a stance.
static bool IsWhole(const CarBuild& build) {
    const auto& stance = build.Stance;
    const auto& neons = build.Neons;
    const auto areWheelsThere = [&](bool front) {
        const auto paint = build.Wheels.GetPaint(front);
        return build.Wheels.GetRims(front).WheelDefinition && build.Wheels.GetTires(front).TireDefinition &&
               paint.RimPaint().PaintFinishDefinition && paint.SpokePaint().PaintFinishDefinition;
    };
    return areWheelsThere(true) && areWheelsThere(false) && build.BasePaint.PaintFinishDefinition &&
           stance.CamberDefinition && stance.SuspensionDefinition && neons.NeonLayoutDefinition &&
           neons.NeonPulseStyleDefinition && neons.NeonDualColorStyleDefinition;
}

std::optional<Refusal> BuildCheckout::WhyNotCarry(const CarBuildDelta& livery) {
    // The complexity is that of the whole new build, so it counts only if the livery changes.
    if (livery.LiveryChanges() && livery.LiveryComplexity == LiveryComplexity::TooComplex)
        return Refusal{Refusal::LiveryTooComplex};
    return {};
}

std::optional<Refusal> BuildCheckout::WhyNot(const CarBuild& build, const GameData& gameData) {
    if (!IsWhole(build)) return Refusal{Refusal::RequirementsNotMet};
    const auto& current = gameData.GetCar(build.CarDefinition).Build();
    // Items missing from the current build are no obstacle in the new one; only an additional
    // missing item is.
    const auto tolerated = OwnedItems::GetMissingItemsFromBuild(gameData, current);
    for (const auto& item : OwnedItems::GetMissingItemsFromBuild(gameData, build))
        if (ListUtility::IndexOf(tolerated, item) < 0) return Refusal{Refusal::RequirementsNotMet};

    const auto delta = CarBuildDelta::Calculate(current, build);
    if (auto refusal = WhyNotCarry(delta)) return refusal;
    // Asked only when parts are added, so a build that overlaps already can still be repainted or
    // lose parts.
    if (!delta.InstalledModDefinitions.empty() && HasOverlappingMods(build))
        return Refusal{Refusal::RequirementsNotMet};
    if (!gameData.Wallet().CanAfford(delta.CalculateCostToApply())) return Refusal{Refusal::InsufficientFunds};
    return {};
}
