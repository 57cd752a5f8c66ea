/*
 * Writes what one gets for a price, for a display by itself or for several together. A single
 * display asks its derived class for the input and formats its own label. A group collects the
 * inputs of its targets, has the texts made in one call and hands them back through
 * UpdateUiGrouped.
 */
#include "store/QuantityToCostRatioDisplay.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "store/CurrencyWords.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(RegularQuanityToCostRatioDisplay);
REGISTER_TYPE(QuantityToCostRatioDisplayGroup);

static const StoreLocalization& Texts() { return GameDatabase::First<CommonLocalization>().Store; }

void BaseQuantityToCostRatioDisplay::UpdateUi() {
    if (_drivenByGroup || !_ratioFormatted || !_ratioLabel || !GameDatabase::IsDatabaseLoaded()) return;
    const auto input = GetQuantityToPriceRatioDisplayInput();
    if (!input.PriceString) return;  // it has yet to hear what it sells
    _ratioLabel->SetText(Texts().QuantityToGenericPriceRatioDisplay(
        input, _neatenUpNumbers, _performRatioRounding ? _ratioRounding : RatioRounding{}, _ratioFormatted.Get(),
        Decimal(_smallestPriceUnit)));
}

void BaseQuantityToCostRatioDisplay::UpdateUiGrouped(const std::string& text) {
    // From now on UpdateUi returns early; otherwise a later refresh would replace the group's text
    // with one made for this display alone.
    _drivenByGroup = true;
    if (_ratioLabel) _ratioLabel->SetText(text);
}

QuantityToPriceRatioDisplayInput RegularQuanityToCostRatioDisplay::GetQuantityToPriceRatioDisplayInput() const {
    // The empty input has no PriceString, by which UpdateUi knows to leave the label as it is.
    if (!_costCurrency) return {};
    // Holds its own reference to the currency, as it is called after this method has returned. One
    // unit gives only the name, as in "coin", and more give "3 coins".
    const auto nameUnits = [currency = _costCurrency](const Decimal& units) {
        if (StoreLocalization::IsSingleUnit(units, true)) return CurrencyWords::Name(*currency, true);
        return CurrencyWords::Of(*currency, units.ToInt());
    };
    return {ItemQuantity(), TextOf(ItemName()), _costAmount, nameUnits};
}

void QuantityToCostRatioDisplayGroup::Start() {
    BaseComponentGroup::Start();
    WriteAll();
}

void QuantityToCostRatioDisplayGroup::WriteAll() {
    // Both lists are kept between calls, and _inputs would grow with each one if it were not
    // emptied.
    _inputs.clear();
    _texts.clear();
    for (const auto& target : GroupTargets()) _inputs.push_back(target->GetQuantityToPriceRatioDisplayInput());
    Texts().GroupedQuantityToGenericPriceRatioDisplays(_inputs, _texts, true, {}, nullptr, 0);
    // Text i belongs to target i, so the targets must keep their order between collecting and
    // writing.
    for (std::size_t i = 0; i < _texts.size(); ++i) GroupTargets()[i]->UpdateUiGrouped(_texts[i]);
}
