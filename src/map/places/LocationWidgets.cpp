/*
 * Fills the widgets of the fixed places and the black market's small item display. The garage and
 * dealer widgets first set their own content and then call Arrive, which chooses between
 * travelling and being there and plays the intro.
 */
#include "map/places/LocationWidgets.h"

#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(WorldMapGarageWidget);
REGISTER_TYPE(WorldMapCarDealerWidget);
REGISTER_TYPE(WorldMapBlackmarketWidget);
REGISTER_TYPE(WorldMapBlackmarketItemDisplayWidget);

void WorldMapLocationWidget::Arrive(bool isHere) {
    ShowTravelButton(!isHere);
    _locationRoot->SetActive(isHere);
    PlayIntro();
}

void WorldMapGarageWidget::Setup(const GameData& gameData, bool isHere) {
    const auto& car = *gameData.ActiveCar();
    const int count = car.CarNewAlerts->NewAlertCount();
    TextLocalizerUtility::Localize(*_newDescription, _formattedNewDescription, {count, car.CarDefinition->Name});
    // The text is set for a count of 0 too, but these roots then hide what is new.
    for (const auto& root : _newRoots) root->SetActive(count > 0);
    Arrive(isHere);
}

void WorldMapCarDealerWidget::Setup(const Ref<::CarDealerDefinition>& dealer, bool isHere) {
    _carDealerDefinition = dealer;
    TextLocalizerUtility::Localize(*_title, dealer->Name);
    const auto sells = [&](int tier) {
        return std::ranges::any_of(dealer->SoldCars,
                                   [&](const auto& car) { return car->TierDefinition->TierIndex() == tier; });
    };
    // A dealer with cars of tiers 1 and 3 gives false, true, false, true, false.
    _soldTiers->Setup(sells(0), sells(1), sells(2), sells(3), sells(4));
    Arrive(isHere);
}

void WorldMapBlackmarketItemDisplayWidget::Setup(const GameData& gameData, const Ref<EarnableDefinition>& item) {
    PlayIntro();
    TextLocalizerUtility::Localize(*_titleText, TitleOf(*item));
    auto& card = _itemDisplayTemplateSet->InstantiateEarnableItemDisplay(
        item, BlackmarketQueryResolver(gameData, ItemDisplayFeatures::Cost), *_itemRoot);
    // Fits the card to _itemRoot, whatever size its template has.
    card.Owner().GetComponent<RectTransform>()->StretchFillParent();
}

Ref<LocalizedString> WorldMapBlackmarketItemDisplayWidget::TitleOf(const EarnableDefinition& item) const {
    // Item packs are asked for first, then mods; an item of another kind gets the fallback title.
    if (dynamic_cast<const CarItemPackPurchaseDefinition*>(&item)) return _carItemPackTitle;
    return dynamic_cast<const ModDefinition*>(&item) ? _modTitle : _fallbackTitle;
}
