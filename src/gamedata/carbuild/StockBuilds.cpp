// What of a build follows from the rules on items.
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "gamedata/items/CarItems.h"

CarBuild CarBuild::Stock(const Ref<::CarDefinition>& carDefinition) {
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    CarBuild build;
    build.CarDefinition = carDefinition;
    build.LoadStockMods();
    build.BasePaint = {defaults.StockBodyPaintFinish, defaults.StockBodyColor};
    build.Neons = {defaults.StockNeonLayout,
                   defaults.StockNeonPrimaryColor,
                   defaults.StockNeonPulseStyle,
                   defaults.StockNeonPulseIntensity,
                   defaults.StockNeonDualColorStyle,
                   defaults.StockNeonPrimaryColor.WithHueOffset(defaults.StockNeonSecondaryColorHueOffset)};
    build.Wheels = CarItems::GetOemWheels(*carDefinition);
    build.Stance = {defaults.StockCamber, defaults.StockSuspension};
    for (const auto& [name, location] : EnumNamesOf(CarBadgeLocation{}))
        build.Badges.SetEnabled(CarBadgeLocation(location), true);
    return build;
}

CarBuild CarBuild::StockWithColor(const Ref<::CarDefinition>& carDefinition, const Colour& bodyColor) {
    auto build = Stock(carDefinition);
    build.BasePaint.Color = bodyColor;
    return build;
}

CarBuild CarBuild::StockWithColorOption(const Ref<::CarDefinition>& carDefinition, const StockColorOption& option) {
    auto build = StockWithColor(carDefinition, option.Color);
    if (option.HasLivery) build.DecalLayers = option.DecalLayers;
    return build;
}

void CarBuild::LoadStockMods() { InstalledModDefinitions = CarItems::GetOemMods(*CarDefinition); }
void CarBuild::CullOutOverlappingMods() { CarItems::CullOverlappingMods(InstalledModDefinitions, true); }
void CarBuild::LoadAllUpgrades() {
    InstalledUpgradeDefinitions = CarItems::GetAllCompatibleItems<UpgradeDefinition>(*CarDefinition);
}
