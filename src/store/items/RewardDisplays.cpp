/*
 * Fills the cards for rewards that are no car items. Each Setup passes plain values on to labels,
 * marks or a picture and needs no IItemDisplayQueryResolver, so these cards take no answers about
 * owned, new or locked from it.
 */
#include "store/items/RewardDisplays.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(CarXpDisplay);
REGISTER_TYPE(CurrencyBundleItemDisplay);
REGISTER_TYPE(DistrictKeyDisplay);
REGISTER_TYPE(FallbackItemDisplay);

void CarXpDisplay::Setup(int xpAmount) { ItemMarks::ShowText(_xpAmount, FormatText("+{0}", xpAmount)); }

void CurrencyBundleItemDisplay::Setup(const CurrencyBundle& currencyBundle) {
    if (_currencyBundleDisplay) _currencyBundleDisplay->SetCurrencyBundle(currencyBundle);
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    // The marks do not exclude one another: a bundle of cash and credits shows two. Each is also
    // switched off where its currency is not in the bundle.
    ItemMarks::Show(_cashContractRoot, currencyBundle.HasPart(currencies.Cash));
    ItemMarks::Show(_racePassContractRoot, currencyBundle.HasPart(currencies.RacePasses));
    ItemMarks::Show(_creditsContractRoot, currencyBundle.HasPart(currencies.Credits));
    ItemMarks::Show(_contractTokensContractRoot, currencyBundle.HasPart(currencies.ContractTokens));
}

void DistrictKeyDisplay::Setup(const DistrictDefinition& districtDefinition) {
    _flavorImage.Show(districtDefinition.WorldMapFlavorImage);
}

void FallbackItemDisplay::Setup(const std::string& name) { ItemMarks::ShowText(_name, name); }
