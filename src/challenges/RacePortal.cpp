/*
 * Dresses the portal for one contract race and opens or closes its screen by the car's distance.
 */
#include "challenges/RacePortal.h"

#include "gamedata/GameDatabase.h"
#include "shell/HeaderBarShowRequestBuilder.h"

REGISTER_TYPE(RacePortal);

void RacePortal::Setup(const Ref<GameServerClient>& client, const Ref<ContractRace>& contractRace,
                       const Ref<CarManager>& carManager) {
    _carManager = carManager;
    _contractRace = contractRace;
    _client = client;
    const auto color = contractRace->Contract->Color;
    _visualiserRoots.Show(color);
    _icon.Setup(GameDatabase::First<MinimapIconTemplates>().RaceActivityIcon, *_raceDefinition, color);
}

void RacePortal::SetVisibility(bool visible) {
    Owner().SetActive(visible);
    _icon.SetVisible(visible);
}

void RacePortal::CleanUp() {
    SetVisibility(false);
    // The portal may serve another contract next, whose clicks must not reach the old listeners.
    OnPlayClicked.RemoveAll();
    // Without a car, ShowNear closes the screen instead of opening it.
    _carManager = {};
}

void RacePortal::Update() {
    _screen.ShowNear(_carManager, Owner().Position(), _activationRange, [this]() -> auto& { return OpenScreen(); });
}

RacePortalScreen& RacePortal::OpenScreen() {
    auto& screen = RacePortalScreen::Instantiate(*_client, _contractRace);
    screen.OnPlayClick.Add(this, [this] { OnPlayClicked(_contractRace); });
    // Kept with the screen, so that closing it also takes back the change to the header bar.
    _screen.Change = HeaderBarShowRequestBuilder::Create().WithStoreButton().HidingAnyDynamicContent().ShowScope();
    return screen;
}
