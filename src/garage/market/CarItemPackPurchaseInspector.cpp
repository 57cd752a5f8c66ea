#include "garage/market/CarItemPackPurchaseInspector.h"

#include "foundation/TextFormat.h"
#include "model/BlackmarketPurchase.h"

REGISTER_TYPE(CarItemPackPurchaseInspector);

static constexpr std::size_t RewardsInThreeRows = 9, RewardsInLargeTiles = 10;

void CarItemPackPurchaseInspector::Setup(const GameData& gameData, const Ref<CarItemPackPurchaseDefinition>& pack,
                                         const std::string& prependText) {
    const BlackmarketQueryResolver resolver(gameData, ItemDisplayFeatures::Owned);
    ShowContents(*pack, resolver);

    const auto refusal =
        Refusal::BesidesMoney(BlackmarketPurchase::WhyNot(*pack, *gameData.ActiveCar(), gameData.Wallet()));
    const bool isBought = Refusal::IsOwned(refusal);
    const bool isForSale = !refusal, isLocked = refusal && !isBought, isFree = pack->Cost.IsEmptyOrZero();
    _unlockRequirements->Owner().SetActive(isLocked);
    _unlockRequirements->SetupBasic(FormatText(TextOf(_unlockRequirementsFormatting), pack->AvailableAtLevelIndex + 1));
    _alreadyPurchasedRoot->SetActive(isBought);
    _buyButton->Owner().SetActive(isForSale && !isFree);
    _buyButton->CurrencyDisplay->SetPrependText(prependText);
    _buyButton->CurrencyDisplay->SetCurrencyBundle(pack->Cost);
    _buyButtonNoCost->Owner().SetActive(isForSale && isFree);
    for (auto* click : {&_buyButton->Button->OnClick(), &_buyButtonNoCost->OnClick()})
        click->Add(this, [this] { OnBuyClick(); });
    PlayIntro();
}

void CarItemPackPurchaseInspector::ShowContents(const CarItemPackPurchaseDefinition& pack,
                                                const IItemDisplayQueryResolver& resolver) {
    const bool isCrowded = pack.Rewards.size() > RewardsInLargeTiles;
    const Vec2 cell = _itemGridLayoutGroup->CellSize();
    if (isCrowded) {
        _itemGridLayoutGroup->SetCellSize(cell * 0.75f);
        _itemGridLayoutGroup->SetSpacing(_itemGridLayoutGroup->Spacing() * 0.75f);
    } else if (pack.Rewards.size() > RewardsInThreeRows) {
        _itemGridLayoutGroup->SetCellSize({cell.x, cell.y * 0.77f});
    }
    const ItemContainers tiles(*_itemTemplate, isCrowded ? *_smallItemDisplayTemplateSet : *_itemDisplayTemplateSet,
                               resolver);
    for (const auto& reward : pack.Rewards) tiles.Add(*reward);
}
