/*
 * Puts stock values back into neons in an order that matters: a stock layout first resets both
 * styles, and the checks after it then see stock styles and reset what depends on them.
 */
#include "gamedata/carbuild/CarBuildDefaults.h"

CarNeons CarBuildDefaults::CleanNeonValues(CarNeons neons) const {
    if (neons.NeonLayoutDefinition == StockNeonLayout) {
        neons.PrimaryColor = StockNeonPrimaryColor;
        neons.NeonDualColorStyleDefinition = StockNeonDualColorStyle;
        neons.NeonPulseStyleDefinition = StockNeonPulseStyle;
    }
    // With a layout of its own, a car keeps its primary colour, and the second colour is derived
    // from that one.
    if (neons.NeonDualColorStyleDefinition == StockNeonDualColorStyle)
        neons.SecondaryColor = neons.PrimaryColor.WithHueOffset(StockNeonSecondaryColorHueOffset);
    if (neons.NeonPulseStyleDefinition == StockNeonPulseStyle) neons.PulseIntensity = StockNeonPulseIntensity;
    return neons;
}
