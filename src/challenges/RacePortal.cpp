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

void RacePortal::Update() {
    _screen.ShowNear(_carManager, Owner().Position(), _activationRange, [this]() -> auto& { return OpenScreen(); });
}

RacePortalScreen& RacePortal::OpenScreen() {
    auto& screen = RacePortalScreen::Instantiate(*_gameData, _contractRace);
    screen.OnPlayClick.Add(this, [this] { OnPlayClicked(_contractRace); });
    _screen.Change = HeaderBarShowRequestBuilder::Create().WithStoreButton().HidingAnyDynamicContent().ShowScope();
    return screen;
}
