#include "challenges/RacePortal.h"

#include "gamedata/GameDatabase.h"
#include "shell/HeaderBarShowRequestBuilder.h"

REGISTER_TYPE(RacePortal);

void RacePortal::Setup(const GameData& gameData, const Ref<ContractRace>& contractRace,
                       const Ref<CarManager>& carManager) {
    _carManager = carManager;
    _contractRace = contractRace;
    _gameData = &gameData;
    const auto color = contractRace->Contract->Color;
    _visualiserRoots.Show(color);
    _minimapEntry = std::make_shared<MinimapIconCollection::IconEntry>(
        GameDatabase::First<MinimapIconTemplates>().RaceActivityIcon.GetIcon(color),
        std::make_shared<StaticMinimapIconLocationProvider>(_raceDefinition->WorldLocation, false, NoRotation),
        MinimapIconCollection::Visibility::Minimap);
}

void RacePortal::SetVisibility(bool visible) {
    Owner().SetActive(visible);
    if (!_minimapEntry) return;
    auto& icons = MinimapIconCollection::Instance();
    visible ? icons.Add(_minimapEntry) : icons.Remove(_minimapEntry);
}

void RacePortal::CleanUp() {
    SetVisibility(false);
    OnPlayClicked.RemoveAll();
    _carManager = {};
    _minimapEntry.reset();
}

void RacePortal::Update() { _carManager&& IsNear(_carManager->Rigidbody().Position()) ? OpenScreen() : CloseScreen(); }

void RacePortal::OpenScreen() {
    if (std::exchange(_screenOpen, true)) return;
    _portalScreenInstance = &RacePortalScreen::Instantiate(*_gameData, _contractRace);
    _portalScreenInstance->OnPlayClick.Add(this, [this] { OnPlayClicked(_contractRace); });
    _headerShowRequest = HeaderBarShowRequestBuilder::Create().WithStoreButton().HidingAnyDynamicContent().ShowScope();
}

void RacePortal::CloseScreen() {
    if (!std::exchange(_screenOpen, false)) return;
    DisposeDestroyAsync(_portalScreenInstance).Forget();
    _portalScreenInstance = {};
    _headerShowRequest = {};
}
