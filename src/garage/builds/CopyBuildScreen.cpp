#include "garage/builds/CopyBuildScreen.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/items/PaintFinishDefinition.h"
#include "garage/home/ChangeCarScreen.h"
#include "model/CarUtilities.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CopyBuildScreenInspector);
REGISTER_TYPE(CopyBuildScreen);

template<class T>
static bool Is(const Ref<CarEarnableDefinition>& item) {
    return dynamic_cast<T*>(item.Get()) != nullptr;
}

void CopyBuildScreenInspector::Setup(CopyBuildComponents selectableComponents) {
    PlayIntro();
    _activeComponents = selectableComponents;
    for (const auto& [component, toggle, row] : _toggles) {
        const bool isSelectable = Includes(selectableComponents, component);
        toggle->SetState(isSelectable, true);
        row->SetActive(isSelectable);
        toggle->OnToggle.Add(this, [this, component](bool isOn) {
            _activeComponents =
                isOn ? _activeComponents | component : CopyBuildComponents(int(_activeComponents) & ~int(component));
            OnComponentsChanged(_activeComponents);
        });
    }
}

CopyBuildScreen& CopyBuildScreen::Instantiate(const CarBuild& buildToCopy,
                                              const Ref<GameServerClient>& gameServerClient,
                                              const Ref<GarageState>& garageState) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().CopyBuildScreen.Get(), [&](CopyBuildScreen& copy) {
        copy.Setup(buildToCopy, gameServerClient, garageState);
    });
}

void CopyBuildScreen::Setup(const CarBuild& buildToCopy, const Ref<GameServerClient>& gameServerClient,
                            const Ref<GarageState>& garageState) {
    _buildToCopy = buildToCopy;
    EnterStage(gameServerClient, garageState);
    _inspectorTemplate->Owner().SetActive(false);
    garageState->CameraController().OffsetTarget = _cameraOffset;
    const auto& player = gameServerClient->GameData();
    const auto resolver =
        std::make_shared<GameDataItemDisplayQueryResolver>(player, Ref<Car>(), ItemDisplayFeatures::None);
    const auto& initialCar =
        resolver->IsOwned(buildToCopy.CarDefinition) ? buildToCopy.CarDefinition : player.ActiveCar()->CarDefinition;
    SetSelection(initialCar, GetSupportedComponentsForCar(initialCar));
    _carItemList->Setup(OwnedCarList(player, initialCar, resolver));
    _carItemList->OnItemSelected.Add(this, [this](const auto& item) { OnCarSelected(item); });
    CreateInspector();
    Appear();
}

void CopyBuildScreen::OnCarSelected(const Ref<EarnableDefinition>& earnableDefinition) {
    const Ref car = dynamic_cast<CarDefinition*>(earnableDefinition.Get());
    if (!car || car == _selection) return;
    SetSelection(car, GetSupportedComponentsForCar(car));
    OnSelectionChange(_selectionBuild);
    CreateInspector();
}

void CopyBuildScreen::CreateInspector() {
    ShowInspector(*_inspectorTemplate, [this](CopyBuildScreenInspector& copy) {
        copy.OnComponentsChanged.Add(this, [this](CopyBuildComponents components) {
            SetSelection(_selection, components);
            OnSelectionChange(_selectionBuild);
        });
        copy.OnNextClicked().Add(this, [this] { Next().Forget(); });
        copy.Setup(GetSupportedComponentsForCar(_selection));
    });
}

// ---------------------------------------------------------------------------------------------------------------------
// The build that comes of it

void CopyBuildScreen::SetSelection(const Ref<CarDefinition>& selection, CopyBuildComponents components) {
    _selection = selection;
    std::tie(_selectionBuild, _selectionMissingItems) = GenerateCarBuildWithComponents(selection, components);
    _missingItemsRoot->SetActive(!_selectionMissingItems.empty());
}

CopyBuildComponents CopyBuildScreen::GetSupportedComponentsForCar(const Ref<CarDefinition>& carDefinition) const {
    using enum CopyBuildComponents;
    return (carDefinition == _buildToCopy.CarDefinition ? Parts : None) | PaintAndLivery | Wheels;
}

std::pair<CarBuild, CopyBuildScreen::Items> CopyBuildScreen::GenerateCarBuildWithComponents(
    const Ref<CarDefinition>& carDefinition, CopyBuildComponents components) const {
    const auto& player = _gameServerClient->GameData();
    CarBuild build = player.GetCar(carDefinition).Build();
    if (Includes(components, CopyBuildComponents::Parts)) {
        build.Stance = _buildToCopy.Stance;
        build.Neons = _buildToCopy.Neons;
        build.InstalledModDefinitions = _buildToCopy.InstalledModDefinitions;
    }
    if (Includes(components, CopyBuildComponents::PaintAndLivery)) {
        build.BasePaint = _buildToCopy.BasePaint;
        build.DecalLayers = _buildToCopy.DecalLayers;
    }
    if (Includes(components, CopyBuildComponents::Wheels)) build.Wheels = _buildToCopy.Wheels;
    return {CarUtilities::GetBuildWithOnlyOwnedItems(player, build),
            CarUtilities::GetMissingItemsFromBuild(player, build)};
}

std::vector<std::string> CopyBuildScreen::MissingCategories() const {
    std::vector<std::string> categories;
    std::vector<Ref<SlotDefinition>> slots;
    for (const auto& item : _selectionMissingItems) {
        const auto* mod = dynamic_cast<ModDefinition*>(item.Get());
        if (!mod || std::ranges::find(slots, mod->PrimarySlot()) != slots.end()) continue;
        slots.push_back(mod->PrimarySlot());
        categories.push_back(TextOf(slots.back()->Name));
    }
    const auto add = [&](const Ref<LocalizedString>& category, const auto& belongs) {
        if (std::ranges::any_of(_selectionMissingItems, belongs)) categories.push_back(TextOf(category));
    };
    const auto isFinishOf = [](const EnumLike<PaintFinishDefinition>& finishes) {
        return [&finishes](const auto& item) {
            return std::ranges::any_of(finishes, [&](const auto& finish) { return finish.Get() == item.Get(); });
        };
    };
    add(_bodyPaintFinishTypeCategory, isFinishOf(GameDatabase::First<BodyPaintFinishTypes>()));
    add(_wheelPaintFinishTypeCategory, isFinishOf(GameDatabase::First<WheelPaintFinishTypes>()));
    add(_decalPackCategory, &Is<DecalPackDefinition>);
    add(_neonLayoutCategory, &Is<NeonLayoutDefinition>);
    add(_neonPulseStyleCategory, &Is<NeonPulseStyleDefinition>);
    add(_neonDualColorStyleCategory, &Is<NeonDualColorStyleDefinition>);
    add(_suspensionCategory, &Is<SuspensionDefinition>);
    add(_camberCategory, &Is<CamberDefinition>);
    add(_upgradeCategory, &Is<UpgradeDefinition>);
    add(_tireCategory, &Is<TireDefinition>);
    add(_wheelCategory, &Is<WheelDefinition>);
    return categories;
}

Task<> CopyBuildScreen::Next() {
    if (!_selectionMissingItems.empty()) {
        const auto& texts = GameDatabase::First<CommonLocalization>();
        const auto missing = texts.ItemList.Localize(MissingCategories());
        if (!co_await UiHelper::RequestConfirmation(
                {.Title = TextOf(_missingItemsConfirmation.Title),
                 .Body = FormatText(TextOf(_missingItemsConfirmation.Body), missing),
                 .Ok = TextOf(texts.YesButton)},
                UiHelper::Safe::Ok, DestroyToken()))
            co_return;
    }
    OnNextClicked(_selectionBuild);
}
