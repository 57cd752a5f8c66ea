// What turns one build into another, how many changes that is, and what it costs.
//
// Parts cost their installation; removing them is free. A changed livery costs by its complexity, new wheels one price
// whatever changed about them, and paint, neons and stance the price of what is there afterwards.
#pragma once
#include "model/Livery.h"

class CarBuildDelta {
public:
    std::vector<Ref<ModDefinition>> UninstalledModDefinitions, InstalledModDefinitions;
    std::vector<Ref<UpgradeDefinition>> UninstalledUpgradeDefinitions, InstalledUpgradeDefinitions;
    bool BodyPaintChange = false;
    Ref<PaintFinishDefinition> BodyPaintFinishDefinition;  // this and the others below: of the new build
    bool WheelsChanged = false;
    Ref<WheelDefinition> FrontWheelsWheelDefinition, RearWheelsWheelDefinition;
    bool SuspensionChange = false;
    Ref<::SuspensionDefinition> SuspensionDefinition;
    bool CamberChange = false;
    Ref<::CamberDefinition> CamberDefinition;
    bool NeonLayoutChange = false;
    Ref<::NeonLayoutDefinition> NeonLayoutDefinition;
    bool NeonPulseStyleChange = false;
    Ref<::NeonPulseStyleDefinition> NeonPulseStyleDefinition;
    bool NeonDualColorStyleChange = false;
    Ref<::NeonDualColorStyleDefinition> NeonDualColorStyleDefinition;
    bool BadgesChanged = false;
    ::LiveryComplexity LiveryComplexity = ::LiveryComplexity::None;
    std::vector<Ref<DecalDefinition>> RemovedDecals, AddedOrModifiedDecals;  // one for each layer

    static CarBuildDelta Calculate(const CarBuild& oldConfig, const CarBuild& newConfig);

    bool LiveryChanges() const { return !RemovedDecals.empty() || !AddedOrModifiedDecals.empty(); }
    bool AnyChanges() const { return ChangeCount() > 0 || !UninstalledModDefinitions.empty(); }
    // As the checkout counts: a part in place of another is one change, an upgrade two.
    int ChangeCount() const;
    CurrencyBundle CalculateCostToApply() const;

private:
    void CompareLiveries(const std::vector<DecalLayer>& oldLayers, const std::vector<DecalLayer>& newLayers);
};
