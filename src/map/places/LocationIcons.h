// The garage, the car dealers, the black market and the news on the world map. They follow the car that is driven.
#pragma once
#include "gamedata/cars/CarDealerDefinition.h"
#include "map/places/WorldMapIcon.h"
#include "model/player/GameData.h"
#include "model/player/NewsFeedState.h"

class WorldMapBlackmarketItemDisplayWidget;

// The badge follows the car's alerts from Setup until CleanUp.
class WorldMapGarageIcon final : public WorldMapLocationIcon {
public:
    void Setup(const Car& car);
    void CleanUp() { _alertsChange.End(); }
    const SceneObject* Badge() const override { return _newBadge.Get(); }
    FIELDS_OF_DERIVED(WorldMapGarageIcon, WorldMapLocationIcon, _newBadge)

private:
    Ref<SceneObject> _newBadge;
    Subscription _alertsChange;
};

// Its dealer comes with the icon's own fields, not through Setup, which just places it.
class WorldMapCarDealerIcon final : public WorldMapLocationIcon {
public:
    const Ref<::CarDealerDefinition>& CarDealerDefinition() const { return _carDealerDefinition; }
    void Setup() { PlaceNow(); }
    FIELDS_OF_DERIVED(WorldMapCarDealerIcon, WorldMapLocationIcon, _carDealerDefinition)

private:
    Ref<::CarDealerDefinition> _carDealerDefinition;
};

class WorldMapNewsFeedIcon final : public WorldMapLocationIcon {
public:
    void Setup(NewsFeedState& state);
    void CleanUp() { _stateChange.End(); }
    const SceneObject* Badge() const override { return _newBadge.Get(); }
    void Refresh();  // news come with time, and not in every language
    FIELDS_OF_DERIVED(WorldMapNewsFeedIcon, WorldMapLocationIcon, _newBadge)

private:
    // Null until Setup, and Refresh reads through it, so Setup has to come first. It is a plain
    // pointer: the state must outlive its use here.
    NewsFeedState* _state = nullptr;
    Ref<SceneObject> _newBadge;
    Subscription _stateChange;
};

// While nothing else is chosen it shows something that it sells for the car.
class WorldMapBlackmarketIcon final : public WorldMapLocationIcon {
public:
    // May be called again for another car; the item is then picked anew.
    void Setup(const GameData& gameData, Car& car);
    void CleanUp();
    void SetCurrentLocation(bool isHere);
    void UpdateSelection(const SceneObject* selected);
    // Null while no widget is shown, for example when the car is at the black market or nothing is
    // for sale.
    const WorldMapBlackmarketItemDisplayWidget* Offer() const { return _activeItemDisplayWidget.Get(); }

    void Awake() override;
    void OnDisable() override;
    FIELDS_OF_DERIVED(WorldMapBlackmarketIcon, WorldMapLocationIcon, _itemDisplayWidgetTemplate)

private:
    // All three must hold: a car is bound, the place is not the current one, and nothing is
    // selected.
    bool ShouldShowWidget() const { return _boundCar && _locationPermitsWidget && _selectionStatePermitsWidget; }
    void RefreshWidget(bool forceRespawn);
    void SpawnWidget();
    void RemoveWidget();

    // The first is switched off in Awake and serves as the pattern for copies; the second is the
    // copy now shown, or empty.
    Ref<WorldMapBlackmarketItemDisplayWidget> _itemDisplayWidgetTemplate, _activeItemDisplayWidget;
    // Empty before Setup and after CleanUp.
    Ref<Car> _boundCar;
    Ref<const GameData> _gameData;
    Subscription _carChange;
    // Both start as false, so no widget appears until SetCurrentLocation(false) and
    // UpdateSelection(nullptr) have both been called.
    bool _locationPermitsWidget = false, _selectionStatePermitsWidget = false;
};
