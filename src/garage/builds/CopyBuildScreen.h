// Takes parts of a shared build over to a car of the player's: the parts, the paint, the wheels. What the player does
// not own for that car is left out.
#pragma once
#include "garage/StageScreen.h"
#include "store/EarnableItemList.h"
#include "ui/Dialog.h"
#include "ui/QvrButton.h"
#include "ui/QvrToggle.h"

enum class CopyBuildComponents {
    None = 0,
    Parts = 1,  // body parts, stance and neons; they fit the same model only
    PaintAndLivery = 2,
    Wheels = 4
};
ENUM_NAMES(CopyBuildComponents, None, Parts, PaintAndLivery, Wheels)
constexpr CopyBuildComponents operator|(CopyBuildComponents a, CopyBuildComponents b) {
    return CopyBuildComponents(int(a) | int(b));
}
constexpr bool Includes(CopyBuildComponents all, CopyBuildComponents part) { return (all | part) == all; }

class CopyBuildScreenInspector final : public AnimatedScreen {
public:
    Event<CopyBuildComponents> OnComponentsChanged;
    Event<>& OnNextClicked() const { return _nextButton->OnClick(); }
    void Setup(CopyBuildComponents selectableComponents);

    struct ComponentToggle {
        CopyBuildComponents Component = CopyBuildComponents::None;
        Ref<QvrToggle> Toggle;
        Ref<SceneObject> Row;  // it stands in
        FIELDS(ComponentToggle, Component, Toggle, Row)
    };
    FIELDS_OF_DERIVED(CopyBuildScreenInspector, AnimatedScreen, _nextButton, _toggles)

private:
    Ref<QvrButton> _nextButton;
    std::vector<ComponentToggle> _toggles;
    CopyBuildComponents _activeComponents = CopyBuildComponents::None;
};

class CopyBuildScreen final : public StageScreen {
public:
    static CopyBuildScreen& Instantiate(const CarBuild& buildToCopy, const Ref<GameServerClient>& gameServerClient,
                                        const Ref<GarageState>& garageState);

    Event<CarBuild> OnSelectionChange, OnNextClicked;
    const CarBuild& Selection() const { return _selectionBuild; }
    FIELDS_OF_DERIVED(CopyBuildScreen, AnimatedScreen, _carItemList, _missingItemsRoot, _inspectorTemplate,
                      _cameraOffset, _missingItemsConfirmation, _wheelPaintFinishTypeCategory,
                      _bodyPaintFinishTypeCategory, _decalPackCategory, _neonLayoutCategory, _neonPulseStyleCategory,
                      _neonDualColorStyleCategory, _suspensionCategory, _camberCategory, _upgradeCategory,
                      _tireCategory, _wheelCategory)

private:
    using Items = std::vector<Ref<CarEarnableDefinition>>;
    void Setup(const CarBuild& buildToCopy, const Ref<GameServerClient>& gameServerClient,
               const Ref<GarageState>& garageState);
    void OnCarSelected(const Ref<EarnableDefinition>& earnableDefinition);
    void SetSelection(const Ref<CarDefinition>& selection, CopyBuildComponents components);
    CopyBuildComponents GetSupportedComponentsForCar(const Ref<CarDefinition>& carDefinition) const;
    std::pair<CarBuild, Items> GenerateCarBuildWithComponents(const Ref<CarDefinition>& carDefinition,
                                                              CopyBuildComponents components) const;
    void CreateInspector();
    std::vector<std::string> MissingCategories() const;
    Task<> Next();

    Ref<EarnableItemList> _carItemList;
    Ref<SceneObject> _missingItemsRoot;
    Ref<CopyBuildScreenInspector> _inspectorTemplate;
    CameraFramingPlacementPair _cameraOffset;
    DialogLocale _missingItemsConfirmation;
    Ref<LocalizedString> _wheelPaintFinishTypeCategory, _bodyPaintFinishTypeCategory, _decalPackCategory,
        _neonLayoutCategory, _neonPulseStyleCategory, _neonDualColorStyleCategory, _suspensionCategory, _camberCategory,
        _upgradeCategory, _tireCategory, _wheelCategory;

    CarBuild _buildToCopy;
    Ref<CarDefinition> _selection;
    Items _selectionMissingItems;
    CarBuild _selectionBuild;
};
