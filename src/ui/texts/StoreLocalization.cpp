#include "ui/texts/StoreLocalization.h"

#include <cmath>

#include "foundation/D.h"
#include "foundation/TextFormat.h"

namespace {

Decimal PowerOf10(int exponent) {
    Decimal power = 1;
    for (int i = 0; i < exponent; ++i) power = power * 10;
    return power;
}

// How much of the amount the rounding adds or takes.
float RelativeError(const Decimal& amount, float step) {
    return (((StoreLocalization::RoundToNearest(amount, step) - amount).Abs()) / amount).ToFloat();
}

std::string NameOf(const QuantityToPriceRatioDisplayInput& input, const Decimal& units) {
    try {
        return input.PriceString(units);
    } catch (const std::exception& failure) {
        D::Error("Failed to get price string: {}", failure.what());
        return units.ToString();
    }
}

}  // namespace

Decimal StoreLocalization::RoundToNearest(const Decimal& value, float nearest) {
    if (nearest <= 0) return value;
    const Decimal scale = PowerOf10(std::max(0, -int(std::floor(std::log10(double(nearest))))));
    const Decimal step = Decimal(nearest) * scale;
    return (value * scale / step).Round() * step / scale;
}

bool StoreLocalization::IsSingleUnit(Decimal amount, bool fuzzy) {
    if (fuzzy) amount = (amount * 20).Round() / 20;
    return std::abs(amount.ToFloat() - 1) < 0.05f;
}

// As many as buy at least one thing everywhere in the group.
int StoreLocalization::PriceUnitFor(const Inputs& inputs, const Decimal& smallestPriceUnit) {
    int power = 0;
    for (const auto& input : inputs) {
        if (input.Price <= 0 || input.ItemQuantity <= 0) continue;
        const float perUnit = (Decimal(input.ItemQuantity) / input.Price).ToFloat();
        power = std::max(power, -int(std::floor(std::log10(perUnit))));
    }
    return std::max(PowerOf10(power).ToInt(), smallestPriceUnit.ToInt());
}

// The largest step that keeps every label near enough; 0 where none does.
float StoreLocalization::ChooseStep(const Results& results, const RatioRounding& ratioRounding) {
    float chosen = 0;
    for (const float step : ratioRounding.NearestOptions) {
        float worst = 0;
        for (const auto& result : results)
            if (result.ScaledAmountPerPriceUnit != 0)
                worst = std::max(worst, RelativeError(result.ScaledAmountPerPriceUnit, step));
        if (worst <= ratioRounding.AcceptableError.Value0To1()) chosen = std::max(chosen, step);
    }
    return chosen;
}

void StoreLocalization::GroupedQuantityToGenericPriceRatioDisplays(Inputs& inputs, std::vector<std::string>& outputs,
                                                                   bool neatenUpNumbers,
                                                                   const RatioRounding& ratioRounding,
                                                                   const LocalizedString* itemsPerPriceFormatted,
                                                                   const Decimal& smallestPriceUnit) const {
    if (neatenUpNumbers)
        for (auto& input : inputs) input.Price = RoundToNearest(input.Price, 0.05f);
    const Decimal unit = PriceUnitFor(inputs, smallestPriceUnit);
    Results results;
    for (const auto& input : inputs)
        results.push_back(input.Price <= 0
                              ? TransformationResult{}
                              : TransformationResult{Decimal(input.ItemQuantity) / input.Price * unit, unit});
    if (!ratioRounding.NearestOptions.empty()) {
        const float step = ChooseStep(results, ratioRounding);
        for (auto& [amount, price, isRough] : results) {
            if (amount == 0) continue;
            isRough = RelativeError(amount, step) > 0.025f;
            amount = RoundToNearest(amount, step);
        }
    }
    const std::string pattern = TextOf(itemsPerPriceFormatted ? itemsPerPriceFormatted : _itemsPerPriceFormatted.Get());
    for (std::size_t i = 0; i < inputs.size(); ++i) {
        const auto& [exact, price, isRough] = results[i];
        const Decimal amount = neatenUpNumbers ? exact.Floor() : exact;
        std::string text = Culture::Current().FormatDecimal(amount.ToString(), neatenUpNumbers ? "N0" : "N2");
        if (isRough) text = "~ " + text;
        if (inputs[i].Price <= 0) text = "∞";
        outputs.push_back(FormatText(pattern, text, inputs[i].ItemName, NameOf(inputs[i], price)));
    }
}

std::string StoreLocalization::QuantityToGenericPriceRatioDisplay(QuantityToPriceRatioDisplayInput input,
                                                                  bool neatenUpNumbers,
                                                                  const RatioRounding& ratioRounding,
                                                                  const LocalizedString* itemsPerPriceFormatted,
                                                                  const Decimal& smallestPriceUnit) const {
    Inputs inputs{std::move(input)};
    std::vector<std::string> outputs;
    GroupedQuantityToGenericPriceRatioDisplays(inputs, outputs, neatenUpNumbers, ratioRounding, itemsPerPriceFormatted,
                                               smallestPriceUnit);
    return outputs.front();
}
