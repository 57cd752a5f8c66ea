// Body parts for one place of the car, or new ones for any. The camera looks at the place of the chosen one, which is
// tried on the car by whoever shows the screen.
#pragma once
#include "customisation/ItemEditorScreen.h"
#include "gamedata/items/ModDefinition.h"
#include "garage/ItemChoiceBuilder.h"
#include "garage/SingleActionWithCostInspector.h"

class ModSelectScreen;

struct ModSelectScreenBuilder : ItemChoiceBuilder<ModSelectScreenBuilder, ModDefinition> {
    ModSelectScreenBuilder& WithModsForSlot(const Ref<SlotDefinition>& slotDefinition);
    ModSelectScreenBuilder& WithModList(std::vector<Ref<ModDefinition>> mods) { return WithItems(std::move(mods)); }
    ModSelectScreen& Instantiate() const;

    bool IsMixedSlot() const;  // parts of several places, or none
    const Ref<SlotDefinition>& PrimarySlot() const;
};

class ModSelectScreen final : public ItemEditorScreen {
public:
    Event<Ref<ModDefinition>> OnSelectionChange, OnInstallClick;
    void RefreshInspector();
    FIELDS_OF_DERIVED(ModSelectScreen, ItemEditorScreen, _title, _mixedItemList, _slotOccupiedRoot, _slotOccupied,
                      _inspectorTemplate, _cameraOffsetFrom, _cameraOffsetTo, _mixedSlotTitle, _slotOccupiedText)

private:
    friend ModSelectScreenBuilder;
    void Setup(const ModSelectScreenBuilder& builder);
    void OnItemTapped(const Ref<EarnableDefinition>& item) override;
    void ApplySelection() override;
    void SyncCameraToSelection();
    Ref<ModDefinition> OccupyingMod() const;  // of another place, which covers this one

    Ref<Label> _title, _slotOccupied;
    Ref<EarnableItemList> _mixedItemList;  // its cards name the place of each
    Ref<SceneObject> _slotOccupiedRoot;
    Ref<SingleActionWithCostInspector> _inspectorTemplate;
    CameraFramingPlacementPair _cameraOffsetFrom, _cameraOffsetTo;
    Ref<LocalizedString> _mixedSlotTitle, _slotOccupiedText;

    ModSelectScreenBuilder _builder;
    Ref<ModDefinition> _selection;
};
