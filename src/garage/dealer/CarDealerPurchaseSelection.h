// A car, and one of the colours in which it is sold.
#pragma once
#include "gamedata/cars/CarDefinition.h"

struct CarDealerPurchaseSelection {
    Ref<::CarDefinition> CarDefinition;
    int StockColorIndex = 0;

    CarDealerPurchaseSelection() = default;
    CarDealerPurchaseSelection(const Ref<::CarDefinition>& car, int stockColorIndex)
        : CarDefinition(car), StockColorIndex(stockColorIndex) {}
    // In its default colour, or the first where there is none.
    explicit CarDealerPurchaseSelection(const Ref<::CarDefinition>& car) : CarDefinition(car) {
        const auto& colours = car->StockColorOptions;
        const auto standard = std::ranges::find(colours, true, &::StockColorOption::IsDefault);
        if (standard != colours.end()) StockColorIndex = int(standard - colours.begin());
    }

    const ::StockColorOption& StockColorOption() const {
        return CarDefinition->StockColorOptions.at(std::size_t(StockColorIndex));
    }
    CarBuild Build() const { return CarBuild::StockWithColorOption(CarDefinition, StockColorOption()); }
};
