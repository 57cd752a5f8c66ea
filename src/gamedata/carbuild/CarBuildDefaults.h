// What every car has when it leaves the factory, beside its own parts.
#pragma once
#include "gamedata/carbuild/CarNeons.h"
#include "gamedata/carbuild/CarStance.h"
#include "gamedata/items/PaintFinishDefinition.h"

class CarBuildDefaults : public GameDatabaseElement {
public:
    Ref<PaintFinishDefinition> StockBodyPaintFinish;
    Colour StockBodyColor;
    Ref<PaintFinishDefinition> StockRimPaintFinish, StockSpokePaintFinish;
    Ref<SuspensionDefinition> StockSuspension;
    Ref<CamberDefinition> StockCamber;
    Ref<NeonLayoutDefinition> StockNeonLayout;
    ColorHsv StockNeonPrimaryColor;
    Ref<NeonPulseStyleDefinition> StockNeonPulseStyle;
    float StockNeonPulseIntensity = 0;
    Ref<NeonDualColorStyleDefinition> StockNeonDualColorStyle;
    float StockNeonSecondaryColorHueOffset = 0;

    // Neons whose layout or styles are the stock ones get the stock values that go with them.
    CarNeons CleanNeonValues(CarNeons neons) const;
    FIELDS_OF_DERIVED(CarBuildDefaults, GameDatabaseElement, StockBodyPaintFinish, StockBodyColor, StockRimPaintFinish,
                      StockSpokePaintFinish, StockSuspension, StockCamber, StockNeonLayout, StockNeonPrimaryColor,
                      StockNeonPulseStyle, StockNeonPulseIntensity, StockNeonDualColorStyle,
                      StockNeonSecondaryColorHueOffset)
};
