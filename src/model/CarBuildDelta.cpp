/*
 * Compares two builds and derives from the result the number of changes and the price. Calculate
 * fills in the whole delta, using CompareLiveries for the decals; ChangeCount and
 * CalculateCostToApply then read only the delta and the price data, not the builds. The order of
 * the arguments matters, as swapping them turns installed parts into uninstalled ones.
 */
#include "model/CarBuildDelta.h"

#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"

// Those of the one list that the other lacks.
template<class T>
static std::vector<Ref<T>> Without(std::vector<Ref<T>> items, const std::vector<Ref<T>>& others) {
    // The list comes by value, so the build's own list is untouched. The order of what remains is
    // kept.
    std::erase_if(items, [&](const Ref<T>& item) { return std::ranges::find(others, item) != others.end(); });
    return items;
}

CarBuildDelta CarBuildDelta::Calculate(const CarBuild& oldConfig, const CarBuild& newConfig) {
    const auto &oldMods = oldConfig.InstalledModDefinitions, &newMods = newConfig.InstalledModDefinitions;
    const auto &oldUpgrades = oldConfig.InstalledUpgradeDefinitions,
               &newUpgrades = newConfig.InstalledUpgradeDefinitions;
    const auto &oldNeons = oldConfig.Neons, &newNeons = newConfig.Neons;
    CarBuildDelta delta;
    delta.UninstalledModDefinitions = Without(oldMods, newMods);
    delta.InstalledModDefinitions = Without(newMods, oldMods);
    delta.UninstalledUpgradeDefinitions = Without(oldUpgrades, newUpgrades);
    delta.InstalledUpgradeDefinitions = Without(newUpgrades, oldUpgrades);
    delta.BodyPaintChange = !newConfig.BasePaint.IsSameAs(oldConfig.BasePaint);
    delta.BodyPaintFinishDefinition = newConfig.BasePaint.PaintFinishDefinition;
    delta.WheelsChanged = !newConfig.Wheels.IsSameAs(oldConfig.Wheels);
    delta.FrontWheelsWheelDefinition = newConfig.Wheels.GetRims(true).WheelDefinition;
    delta.RearWheelsWheelDefinition = newConfig.Wheels.GetRims(false).WheelDefinition;
    delta.SuspensionDefinition = newConfig.Stance.SuspensionDefinition;
    // Reads the definition set on the line above, so the two must stay in this order; the same
    // goes for the camber.
    delta.SuspensionChange = delta.SuspensionDefinition != oldConfig.Stance.SuspensionDefinition;
    delta.CamberDefinition = newConfig.Stance.CamberDefinition;
    delta.CamberChange = delta.CamberDefinition != oldConfig.Stance.CamberDefinition;
    delta.NeonLayoutChange = !newNeons.IsLayoutSame(oldNeons);
    delta.NeonLayoutDefinition = newNeons.NeonLayoutDefinition;
    delta.NeonPulseStyleChange = !newNeons.IsPulseStyleSame(oldNeons);
    delta.NeonPulseStyleDefinition = newNeons.NeonPulseStyleDefinition;
    delta.NeonDualColorStyleChange = !newNeons.IsDualColorStyleSame(oldNeons);
    delta.NeonDualColorStyleDefinition = newNeons.NeonDualColorStyleDefinition;
    delta.BadgesChanged = !newConfig.Badges.IsSameAs(oldConfig.Badges);
    delta.CompareLiveries(oldConfig.DecalLayers, newConfig.DecalLayers);
    // Calculated even if the livery is the same, so ask LiveryChanges() before acting on it.
    delta.LiveryComplexity = Livery::CalculateLiveryComplexity(newConfig);
    return delta;
}

// Layers are matched by their id, not by their decal. An old layer whose id is gone counts as
// removed; a new one counts as added or modified if its id is new, its position differs or its
// style does.
void CarBuildDelta::CompareLiveries(const std::vector<DecalLayer>& oldLayers,
                                    const std::vector<DecalLayer>& newLayers) {
    for (const auto& layer : oldLayers)
        if (std::ranges::find(newLayers, layer.LayerId, &DecalLayer::LayerId) == newLayers.end())
            RemovedDecals.push_back(layer.DecalDefinition);
    for (std::size_t i = 0; i < newLayers.size(); ++i) {
        const auto& layer = newLayers[i];
        const auto before = std::ranges::find(oldLayers, layer.LayerId, &DecalLayer::LayerId);
        // Position counts because layers are compared index by index. If A, B, C becomes B, C,
        // then A is removed, and B and C, which moved from 1 and 2 to 0 and 1, both count as
        // modified.
        const bool isInPlace = before != oldLayers.end() && std::size_t(before - oldLayers.begin()) == i;
        if (!isInPlace || !before->IsApproxSameStyle(layer)) AddedOrModifiedDecals.push_back(layer.DecalDefinition);
    }
}

int CarBuildDelta::ChangeCount() const {
    // Uninstalled mods are left out here, which is why AnyChanges asks for them separately.
    const auto parts =
        InstalledModDefinitions.size() + UninstalledUpgradeDefinitions.size() + InstalledUpgradeDefinitions.size();
    // Each flag adds 0 or 1, and the livery counts once however many layers differ. One mod
    // replaced, one upgrade replaced and a new paint make 1 + 2 + 1 = 4.
    return int(parts) + BodyPaintChange + WheelsChanged + CamberChange + SuspensionChange + NeonLayoutChange +
           NeonPulseStyleChange + NeonDualColorStyleChange + LiveryChanges() + BadgesChanged;
}

CurrencyBundle CarBuildDelta::CalculateCostToApply() const {
    const auto& prices = GameDatabase::First<MetagameData>();
    CurrencyBundle cost;
    // Only what is installed is charged; the uninstalled lists do not enter the price.
    for (const auto& mod : InstalledModDefinitions) cost.Add(mod->InstallationCost());
    for (const auto& upgrade : InstalledUpgradeDefinitions) cost.Add(upgrade->InstallationCost());
    if (BodyPaintChange) cost.Add(GameDatabase::First<BodyPaintFinishTypes>().GetApplyCost(BodyPaintFinishDefinition));
    if (WheelsChanged) cost.Add(prices.WheelChangeCost);
    // A change to no item at all costs nothing, and the null check also keeps the price from being
    // read from a missing item.
    const auto install = [&](bool hasChanged, const auto& item) {
        if (hasChanged && item) cost.Add(item->InstallationCost);
    };
    install(NeonLayoutChange, NeonLayoutDefinition);
    install(NeonPulseStyleChange, NeonPulseStyleDefinition);
    install(NeonDualColorStyleChange, NeonDualColorStyleDefinition);
    install(SuspensionChange, SuspensionDefinition);
    install(CamberChange, CamberDefinition);
    // The finish of the new body paint enters the livery's price too, but a new finish without a
    // changed livery does not charge for the livery again.
    if (LiveryChanges()) cost.Add(Livery::CalculateLiveryCost(BodyPaintFinishDefinition, LiveryComplexity));
    if (BadgesChanged) cost.Add(prices.BadgeChangeCost);
    return cost;
}
