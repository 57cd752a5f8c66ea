// All upgrades for the car, one below the other. They are put in and taken out at once.
#pragma once
#include "customisation/CustomisationScreen.h"
#include "customisation/parts/UpgradeInspector.h"
#include "store/CarDetailDisplay.h"

class UpgradeScreen final : public CustomisationScreen {
public:
    static UpgradeScreen& Instantiate(const Ref<GameServerClient>& gameServerClient,
                                      const Ref<GarageState>& garageState);

    Event<Ref<UpgradeDefinition>> OnUpgradeInstallClick, OnUpgradeUninstallClick;
    void RefreshInspectors();
    FIELDS_OF_DERIVED(UpgradeScreen, AnimatedScreen, _carDetailDisplay, _rankDisplay, _upgradeInspectorTemplate,
                      _breakTemplate, _focusSlot, _cameraOffsetFrom, _cameraOffsetTo)

private:
    friend CustomisationScreen;
    void Setup();
    std::vector<Ref<UpgradeDefinition>> UpgradesInOrder() const;
    void AddInspector(const Ref<UpgradeDefinition>& upgrade);

    Ref<CarDetailDisplay> _carDetailDisplay;
    Ref<PerformanceRankDisplay> _rankDisplay;
    Ref<UpgradeInspector> _upgradeInspectorTemplate;
    Ref<RectTransform> _breakTemplate;
    Ref<SlotDefinition> _focusSlot;  // may be none
    CameraFramingPlacementPair _cameraOffsetFrom, _cameraOffsetTo;
    ItemDisplayQueryResolverRef _queryResolver;
    std::vector<Ref<UpgradeInspector>> _spawnedInspectors;
};
