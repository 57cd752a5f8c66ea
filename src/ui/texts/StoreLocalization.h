// The store's texts, and how it says what money buys: "500 per credit".
//
// All labels of a group speak of one unit of the price: one credit, or 10 or 100 where one buys less than one thing.
// Ratios may be rounded to steps that are easy to read, as long as no label of the group gets too wrong by it; one that
// is off by more than 2.5 % begins with "~".
#pragma once
#include <functional>

#include "foundation/Decimal.h"
#include "foundation/LocalizedString.h"
#include "foundation/Percent.h"

struct QuantityToPriceRatioDisplayInput {
    using GetPriceString = std::function<std::string(const Decimal& units)>;
    int ItemQuantity = 0;  // how many are sold
    std::string ItemName;
    Decimal Price;
    GetPriceString PriceString;  // names so many units of the price
};

struct RatioRounding {
    std::vector<float> NearestOptions;  // steps, e.g. 1, 5 and 10; none: no rounding
    Percent AcceptableError;
    FIELDS(RatioRounding, NearestOptions, AcceptableError)
};

struct StoreLocalization {
    using Inputs = std::vector<QuantityToPriceRatioDisplayInput>;

    // One text for each input. Neat numbers are whole, and prices multiples of 0.05: they replace those given.
    void GroupedQuantityToGenericPriceRatioDisplays(Inputs& inputs, std::vector<std::string>& outputs,
                                                    bool neatenUpNumbers, const RatioRounding& ratioRounding,
                                                    const LocalizedString* itemsPerPriceFormatted,
                                                    const Decimal& smallestPriceUnit) const;
    std::string QuantityToGenericPriceRatioDisplay(QuantityToPriceRatioDisplayInput input, bool neatenUpNumbers,
                                                   const RatioRounding& ratioRounding,
                                                   const LocalizedString* itemsPerPriceFormatted,
                                                   const Decimal& smallestPriceUnit) const;

    static Decimal RoundToNearest(const Decimal& value, float nearest);
    static bool IsSingleUnit(Decimal amount, bool fuzzy);
    FIELDS(StoreLocalization, _itemsPerPriceFormatted)

private:
    struct TransformationResult {
        Decimal ScaledAmountPerPriceUnit, ScaledPriceUnit;
        bool ErrorAbove2Point5Perc = false;
    };
    using Results = std::vector<TransformationResult>;
    static int PriceUnitFor(const Inputs& inputs, const Decimal& smallestPriceUnit);
    static float ChooseStep(const Results& results, const RatioRounding& ratioRounding);

    Ref<LocalizedString> _itemsPerPriceFormatted;  // {0} amount, {1} item, {2} price
};
