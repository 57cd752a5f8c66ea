// Beside the places that are always there. Who is there already has no way to travel.
#pragma once
#include "gamedata/cars/CarDealerDefinition.h"
#include "map/layout/MapStalk.h"
#include "map/places/WorldMapWidget.h"
#include "model/player/GameData.h"
#include "store/CarDetailDisplay.h"
#include "store/ItemDisplayTemplateSet.h"

// A derived Setup calls Arrive last, because that starts the intro and the content should be in
// place by then.
class WorldMapLocationWidget : public WorldMapWidget {
public:
    FIELDS_OF_DERIVED(WorldMapLocationWidget, WorldMapWidget, _locationRoot)

protected:
    // Shows either the travel button or _locationRoot, never both.
    void Arrive(bool isHere);

private:
    Ref<SceneObject> _locationRoot;
};

class WorldMapGarageWidget final : public WorldMapLocationWidget {
public:
    void Setup(const GameData& gameData, bool isHere);
    FIELDS_OF_DERIVED(WorldMapGarageWidget, WorldMapLocationWidget, _newDescription, _formattedNewDescription,
                      _newRoots)

private:
    Ref<Label> _newDescription;
    Ref<LocalizedString> _formattedNewDescription;  // {0} how many, {1} for which car
    // Switched together: active while the car has at least one new alert.
    std::vector<Ref<SceneObject>> _newRoots;
};

class WorldMapCarDealerWidget final : public WorldMapLocationWidget {
public:
    // The method's name hides the type of the same name inside this class, hence the :: before the
    // type.
    const Ref<::CarDealerDefinition>& CarDealerDefinition() const { return _carDealerDefinition; }
    void Setup(const Ref<::CarDealerDefinition>& dealer, bool isHere);
    FIELDS_OF_DERIVED(WorldMapCarDealerWidget, WorldMapLocationWidget, _title, _soldTiers)

private:
    Ref<Label> _title;
    // Takes five flags, for the tier indices 0 to 4.
    Ref<TierDisplay> _soldTiers;
    Ref<::CarDealerDefinition> _carDealerDefinition;
};

// Has no content of its own, so Arrive is all that its Setup needs.
class WorldMapBlackmarketWidget final : public WorldMapLocationWidget {
public:
    void Setup(bool isHere) { Arrive(isHere); }
    FIELDS_OF_DERIVED(WorldMapBlackmarketWidget, WorldMapLocationWidget)
};

// Something that the black market sells.
class WorldMapBlackmarketItemDisplayWidget final : public AnimatedScreen {
public:
    // The black market icon listens here and treats a click as one on itself.
    Event<>& OnClicked() const { return _button->OnClick; }
    // The button's rectangle stands for the whole panel.
    const RectTransform& Panel() const { return RectTransform::Of(*_button); }
    MapStalk& Stalk() const { return *_stalk; }
    // Meant for one call on each new copy: every call puts another card under _itemRoot and
    // removes none.
    void Setup(const GameData& gameData, const Ref<EarnableDefinition>& item);
    FIELDS_OF_DERIVED(WorldMapBlackmarketItemDisplayWidget, AnimatedScreen, _titleText, _itemRoot,
                      _itemDisplayTemplateSet, _carItemPackTitle, _modTitle, _fallbackTitle, _button, _stalk)

private:
    // Chooses by the item's actual class, so a new kind of item shows the fallback title until it
    // gets a case there.
    Ref<LocalizedString> TitleOf(const EarnableDefinition& item) const;
    Ref<Label> _titleText;
    // Parent of the item's card, which is stretched to fill it.
    Ref<RectTransform> _itemRoot;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<LocalizedString> _carItemPackTitle, _modTitle, _fallbackTitle;
    Ref<Button> _button;
    Ref<MapStalk> _stalk;
};
