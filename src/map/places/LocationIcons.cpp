/*
 * Sets up the icons of the fixed places and keeps them in step with the car and the news. The
 * garage and news icons subscribe to their source and switch a badge. The black market icon also
 * spawns a widget with one random item, and the car, the current location and the selection all
 * decide about it through RefreshWidget.
 */
#include "map/places/LocationIcons.h"

#include <typeindex>

#include "foundation/InstancingStage.h"
#include "foundation/SequenceUtilities.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/texts/NewsFeed.h"
#include "map/places/LocationWidgets.h"

REGISTER_TYPE(WorldMapGarageIcon);
REGISTER_TYPE(WorldMapCarDealerIcon);
REGISTER_TYPE(WorldMapNewsFeedIcon);
REGISTER_TYPE(WorldMapBlackmarketIcon);

void WorldMapGarageIcon::Setup(const Car& car) {
    PlaceNow();
    const auto refresh = [this](const Ref<CarNewAlerts>& alerts) { _newBadge->SetActive(alerts->AnyNewEarnables()); };
    _alertsChange = car.CarNewAlerts->OnChange.Subscribe(refresh);
    refresh(car.CarNewAlerts);
}

void WorldMapNewsFeedIcon::Setup(NewsFeedState& state) {
    PlaceNow();
    _state = &state;
    _stateChange = state.OnChange.Subscribe([this] { Refresh(); });
    Refresh();
}

void WorldMapNewsFeedIcon::Refresh() {
    const auto& feed = GameDatabase::First<NewsFeed>();
    // Without any dated item the whole icon is hidden, not just its badge.
    Owner().SetActive(feed.GetNewestItemDate() != NoDate);
    _newBadge->SetActive(feed.AnyNew(_state->LastLook));
}

// -------------------------------------------------------------------------------------------------------- black market

void WorldMapBlackmarketIcon::Awake() { _itemDisplayWidgetTemplate->Owner().SetActive(false); }

void WorldMapBlackmarketIcon::Setup(const GameData& gameData, Car& car) {
    _gameData = &gameData;
    PlaceNow();
    if (_activeItemDisplayWidget) Destroy(&_activeItemDisplayWidget->Owner());
    _boundCar = &car;
    // A changed car may be offered other things, so the item is picked again.
    _carChange = car.OnChange.Subscribe([this](const auto&) { RefreshWidget(true); });
    RefreshWidget(true);
}

void WorldMapBlackmarketIcon::CleanUp() {
    _carChange.End();
    // Without a car ShouldShowWidget says no, so nothing is spawned until the next Setup.
    _boundCar = {};
}

// The next time that the map opens there is something else.
void WorldMapBlackmarketIcon::OnDisable() {
    // When the icon itself is going away, no new widget may be spawned for it.
    if (!IsAlive()) return CleanUp();
    RefreshWidget(true);
}

void WorldMapBlackmarketIcon::SetCurrentLocation(bool isHere) {
    WorldMapLocationIcon::SetCurrentLocation(isHere);
    _locationPermitsWidget = !isHere;
    RefreshWidget(false);
}

void WorldMapBlackmarketIcon::UpdateSelection(const SceneObject* selected) {
    SetSelectionState(selected == &Owner());
    // Any selection hides the widget, also that of the black market itself.
    _selectionStatePermitsWidget = !selected;
    RefreshWidget(false);
}

// Without force, a widget that may stay is kept with its item. With force the old one goes, and a
// new one comes at once if it is permitted.
void WorldMapBlackmarketIcon::RefreshWidget(bool forceRespawn) {
    if (!ShouldShowWidget() || forceRespawn) RemoveWidget();
    if (ShouldShowWidget() && !_activeItemDisplayWidget) SpawnWidget();
}

void WorldMapBlackmarketIcon::RemoveWidget() {
    // The member is emptied first, so RefreshWidget can spawn the next widget while the old one is
    // still being disposed of.
    DisposeDestroyAsync(std::exchange(_activeItemDisplayWidget, {})).Forget();
}

// Each kind of thing has the same chance, however many there are of it.
static Ref<EarnableDefinition> PickItem(const std::vector<Ref<EarnableDefinition>>& items) {
    // With nine items of one kind and one of another, each kind has a chance of 1/2: the single
    // item is picked half the time, each of the nine 1 time in 18.
    std::map<std::type_index, std::vector<Ref<EarnableDefinition>>> byKind;
    for (const auto& item : items) {
        const auto& definition = *item;
        // The object's actual class is the key, not the common base.
        byKind[typeid(definition)].push_back(item);
    }
    return SequenceUtilities::RandomOrDefault(SequenceUtilities::RandomOrDefault(std::views::values(byKind)));
}

void WorldMapBlackmarketIcon::SpawnWidget() {
    const auto& items = _boundCar->PurchasableFromBlackmarket();
    // Nothing to offer: no widget, and PickItem is not called with an empty list.
    if (items.empty()) return;
    _activeItemDisplayWidget = &InstancingStage::InstantiateUiTemplate(
        *_itemDisplayWidgetTemplate, [&](WorldMapBlackmarketItemDisplayWidget& widget) {
            widget.Setup(*_gameData, PickItem(items));
            widget.Owner().GetOrAddComponent<OverlayUiOnTransform>().SetTarget(&Owner());
            widget.OnClicked().Add(this, [this] { OnClick(); });
        });
}
