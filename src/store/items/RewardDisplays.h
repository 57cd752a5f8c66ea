// The cards of what is granted and is no item: experience, money, a district's key; and the card of whatever has none.
#pragma once
#include "gamedata/activities/DistrictDefinition.h"
#include "store/CarItemDisplay.h"
#include "store/ItemIcon.h"

// Takes the bare amount and adds the plus sign itself: 250 is shown as +250.
class CarXpDisplay final : public ItemDisplayBase {
public:
    void Setup(int xpAmount);
    FIELDS_OF_DERIVED(CarXpDisplay, ItemDisplayBase, _xpAmount)

private:
    Ref<Label> _xpAmount;
};

// Shows the whole bundle in one display and has a separate mark for each of four currencies.
class CurrencyBundleItemDisplay final : public ItemDisplayBase {
public:
    void Setup(const CurrencyBundle& currencyBundle);
    FIELDS_OF_DERIVED(CurrencyBundleItemDisplay, ItemDisplayBase, _currencyBundleDisplay, _cashContractRoot,
                      _racePassContractRoot, _creditsContractRoot, _contractTokensContractRoot)

private:
    // May be unassigned; the marks follow the bundle even then.
    Ref<CurrencyBundleDisplay> _currencyBundleDisplay;
    Ref<SceneObject> _cashContractRoot, _racePassContractRoot, _creditsContractRoot, _contractTokensContractRoot;
};

// Takes nothing but the world map picture from the district, so the card does not tell its name.
class DistrictKeyDisplay final : public ItemDisplayBase {
public:
    void Setup(const DistrictDefinition& districtDefinition);
    FIELDS_OF_DERIVED(DistrictKeyDisplay, ItemDisplayBase, _flavorImage)

private:
    ItemIcon _flavorImage;
};

// The last resort of ItemDisplayTemplateSet. It needs only a text, so it can stand for a
// definition or reward of whatever type.
class FallbackItemDisplay final : public ItemDisplayBase {
public:
    void Setup(const std::string& name);
    FIELDS_OF_DERIVED(FallbackItemDisplay, ItemDisplayBase, _name)

private:
    Ref<Label> _name;
};
