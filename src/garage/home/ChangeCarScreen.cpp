/*
 * Lets the player choose among the owned cars and reports the choice through events, without
 * making a car active itself. Setup starts with the active car, fills the strip and shows an
 * inspector; a new selection swaps the inspector and then raises OnSelectionChange. Both inspector
 * and events work from _selection, so it has to be set before either.
 */
#include "garage/home/ChangeCarScreen.h"

#include "ui/CommonTemplates.h"

REGISTER_TYPE(ChangeCarScreenInspector);
REGISTER_TYPE(ChangeCarScreen);

EarnableItemListConfig OwnedCarList(const GameData& gameData, const Ref<CarDefinition>& selection,
                                    const ItemDisplayQueryResolverRef& queryResolver) {
    std::vector<Ref<CarDefinition>> cars;
    for (const auto& car : gameData.Cars()) cars.push_back(car->CarDefinition);
    return EarnableItemListConfig::Create()
        .WithEarnableDefinitions(
            ListUtility::OrderBy(std::move(cars), [](const auto& car) { return car->TierDefinition->TierIndex(); }))
        .WithInitialSelection(selection)
        .WithQueryResolver(queryResolver);
}

void ChangeCarScreenInspector::Setup(const CarBuild& carBuild, bool driveButtonVisible) {
    PlayIntro();
    _carDetailDisplay->SetupForCarBuild(carBuild);
    _driveButton->Owner().SetActive(driveButtonVisible);
}

ChangeCarScreen& ChangeCarScreen::Instantiate(const Ref<GameServerClient>& gameServerClient,
                                              const Ref<GarageState>& garageState) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().ChangeCarScreen.Get(),
                                          [&](ChangeCarScreen& copy) { copy.Setup(gameServerClient, garageState); });
}

void ChangeCarScreen::Setup(const Ref<GameServerClient>& gameServerClient, const Ref<GarageState>& garageState) {
    EnterStage(gameServerClient, garageState);
    // Only copies of the template are shown, so the template itself is switched off first.
    _carInspectorTemplate->Owner().SetActive(false);
    garageState->CameraController().OffsetTarget = _cameraOffset;
    const auto& player = gameServerClient->GameData();
    _queryResolver =
        std::make_shared<GameDataItemDisplayQueryResolver>(player, Ref<Car>(), ItemDisplayFeatures::Equipped);
    _selection = player.ActiveCar()->CarDefinition;
    _carItemList->Setup(OwnedCarList(player, _selection, _queryResolver));
    _carItemList->OnItemSelected.Add(this, [this](const auto& item) { OnCarSelected(item); });
    CreateInspector();
    Appear();
}

void ChangeCarScreen::OnCarSelected(const Ref<EarnableDefinition>& earnableDefinition) {
    const Ref car = dynamic_cast<CarDefinition*>(earnableDefinition.Get());
    // Other kinds of item and a second tap on the chosen car change nothing, so the inspector does
    // not play its intro again.
    if (!car || car == _selection) return;
    _selection = car;
    CreateInspector();
    // Raised last, so listeners find the new inspector in place.
    OnSelectionChange(_selection);
}

void ChangeCarScreen::CreateInspector() {
    ShowInspector(*_carInspectorTemplate, [this](ChangeCarScreenInspector& copy) {
        // The equipped car gets no drive button, as the player has it already.
        copy.Setup(_gameServerClient->GameData().GetCar(_selection).Build(), !_queryResolver->IsEquipped(_selection));
        copy.OnDriveClick().Add(this, [this] { OnDriveClick(_selection); });
    });
}
