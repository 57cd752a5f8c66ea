#include "garage/home/ChangeCarScreen.h"

#include "foundation/InstancingStage.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(ChangeCarScreenInspector);
REGISTER_TYPE(ChangeCarScreen);

std::vector<Ref<CarDefinition>> OwnedCarsByTier(const GameData& gameData) {
    std::vector<Ref<CarDefinition>> cars;
    for (const auto& car : gameData.Cars()) cars.push_back(car->CarDefinition);
    return ListUtility::OrderBy(std::move(cars), [](const auto& car) { return car->TierDefinition->TierIndex(); });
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
    _gameServerClient = gameServerClient;
    _carInspectorTemplate->Owner().SetActive(false);
    garageState->CameraController().OffsetTarget = _cameraOffset;
    const auto& player = gameServerClient->GameData();
    _queryResolver =
        std::make_shared<GameDataItemDisplayQueryResolver>(player, Ref<Car>(), ItemDisplayFeatures::Equipped);
    _selection = player.ActiveCar()->CarDefinition;
    _carItemList->Setup(EarnableItemListConfig::Create()
                            .WithEarnableDefinitions(OwnedCarsByTier(player))
                            .WithInitialSelection(_selection)
                            .WithQueryResolver(_queryResolver));
    _carItemList->OnItemSelected.Add(this, [this](const auto& item) { OnCarSelected(item); });
    CreateInspector();
    _headerShowRequest =
        HeaderBarShowRequestBuilder::Create().WithStoreButton().AddBackHandler([this] { OnBackClicked(); }).ShowScope();
    PlayIntro();
}

void ChangeCarScreen::OnCarSelected(const Ref<EarnableDefinition>& earnableDefinition) {
    const Ref car = dynamic_cast<CarDefinition*>(earnableDefinition.Get());
    if (!car || car == _selection) return;
    _selection = car;
    CreateInspector();
    OnSelectionChange(_selection);
}

// The one before it takes its leave by itself.
void ChangeCarScreen::CreateInspector() {
    DisposeDestroyAsync(_activeInspector).Forget();
    _activeInspector =
        &InstancingStage::InstantiateUiTemplate(*_carInspectorTemplate, [this](ChangeCarScreenInspector& copy) {
            copy.Setup(_gameServerClient->GameData().GetCar(_selection).Build(),
                       !_queryResolver->IsEquipped(_selection));
            copy.OnDriveClick().Add(this, [this] { OnDriveClick(_selection); });
        });
}

Task<> ChangeCarScreen::PreDisposeDestroyAsync() {
    _headerShowRequest = {};
    DisposeDestroyAsync(_activeInspector).Forget();
    return AnimatedScreen::PreDisposeDestroyAsync();
}
