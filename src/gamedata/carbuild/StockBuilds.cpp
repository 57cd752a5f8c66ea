// What of a build follows from the rules on items.
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "gamedata/items/CarItems.h"

// Needs a car definition that is not null. Upgrades and decal layers stay empty.
CarBuild CarBuild::Stock(const Ref<::CarDefinition>& carDefinition) {
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    CarBuild build;
    build.CarDefinition = carDefinition;
    // Reads CarDefinition, so that has to be set before.
    build.LoadStockMods();
    build.BasePaint = {defaults.StockBodyPaintFinish, defaults.StockBodyColor};
    // In the order of the fields of CarNeons. The second colour is derived from the primary one by
    // the same offset as in CarBuildDefaults::CleanNeonValues.
    build.Neons = {defaults.StockNeonLayout,
                   defaults.StockNeonPrimaryColor,
                   defaults.StockNeonPulseStyle,
                   defaults.StockNeonPulseIntensity,
                   defaults.StockNeonDualColorStyle,
                   defaults.StockNeonPrimaryColor.WithHueOffset(defaults.StockNeonSecondaryColorHueOffset)};
    build.Wheels = CarItems::GetOemWheels(*carDefinition);
    build.Stance = {defaults.StockCamber, defaults.StockSuspension};
    // Badges show by default as well, but setting them leaves an empty list in place of none.
    for (const auto& [name, location] : EnumNamesOf(CarBadgeLocation{}))
        build.Badges.SetEnabled(CarBadgeLocation(location), true);
    return build;
}

CarBuild CarBuild::StockWithColor(const Ref<::CarDefinition>& carDefinition, const Colour& bodyColor) {
    auto build = Stock(carDefinition);
    // Only the colour changes; the finish remains the stock one.
    build.BasePaint.Color = bodyColor;
    return build;
}

CarBuild CarBuild::StockWithColorOption(const Ref<::CarDefinition>& carDefinition, const StockColorOption& option) {
    auto build = StockWithColor(carDefinition, option.Color);
    // Stock builds have no decals, so without a livery the list stays empty.
    if (option.HasLivery) build.DecalLayers = option.DecalLayers;
    return build;
}

namespace {
template<class T>
void Fill(Ref<T>& field, const Ref<T>& own) {
    // What is there is kept. If the other build has none either, the field stays null.
    if (!field) field = own;
}

// A look comes with its colour or strength.
void FillNeons(CarNeons& neons, const CarNeons& own) {
    // The values go first, because a missing definition is the sign that its value must be
    // replaced, and filling the definitions removes that sign.
    if (!neons.NeonLayoutDefinition) neons.PrimaryColor = own.PrimaryColor;
    if (!neons.NeonPulseStyleDefinition) neons.PulseIntensity = own.PulseIntensity;
    if (!neons.NeonDualColorStyleDefinition) neons.SecondaryColor = own.SecondaryColor;
    Fill(neons.NeonLayoutDefinition, own.NeonLayoutDefinition);
    Fill(neons.NeonPulseStyleDefinition, own.NeonPulseStyleDefinition);
    Fill(neons.NeonDualColorStyleDefinition, own.NeonDualColorStyleDefinition);
}

// Goes through front and then rear, reading and writing through the links. If rims are linked,
// filling the front fills both sides, and the second round finds nothing missing.
void FillWheels(CarWheels& wheels, const CarWheels& own) {
    for (const bool front : {true, false}) {
        if (!wheels.GetRims(front).WheelDefinition) wheels.SetRims(own.GetRims(front), front);
        if (!wheels.GetTires(front).TireDefinition) wheels.SetTires(own.GetTires(front), front);
        // A copy, as the getter gives a const reference. It is changed here and stored by SetPaint
        // at the end.
        auto paint = wheels.GetPaint(front);
        auto spokes = paint.SpokePaint(), rim = paint.RimPaint();
        if (spokes.PaintFinishDefinition && rim.PaintFinishDefinition) continue;
        // Only finishes are filled in, so the player's colours and material numbers stay.
        Fill(spokes.PaintFinishDefinition, own.GetPaint(front).SpokePaint().PaintFinishDefinition);
        Fill(rim.PaintFinishDefinition, own.GetPaint(front).RimPaint().PaintFinishDefinition);
        paint.SetSpokePaint(spokes);
        // If the rim follows the spokes, this call writes both, so the finish filled in for the
        // rim ends up on the spokes too.
        paint.SetRimPaint(rim);
        wheels.SetPaint(paint, front);
    }
}

// Tells whether a definition is missing that a stock build could supply. Wheels are read through
// their links, so a rear that follows a whole front is whole, whatever is stored for it.
bool HasGaps(const CarBuild& build) {
    const auto isWhole = [&](bool front) {
        const auto& paint = build.Wheels.GetPaint(front);
        return build.Wheels.GetRims(front).WheelDefinition && build.Wheels.GetTires(front).TireDefinition &&
               paint.SpokePaint().PaintFinishDefinition && paint.RimPaint().PaintFinishDefinition;
    };
    const auto& neons = build.Neons;
    return !(isWhole(true) && isWhole(false) && build.BasePaint.PaintFinishDefinition &&
             build.Stance.CamberDefinition && build.Stance.SuspensionDefinition && neons.NeonLayoutDefinition &&
             neons.NeonPulseStyleDefinition && neons.NeonDualColorStyleDefinition);
}
}  // namespace

// Leaves the car, mods, upgrades and badges alone.
void CarBuild::FillGaps(const CarBuild& own) {
    Fill(BasePaint.PaintFinishDefinition, own.BasePaint.PaintFinishDefinition);
    Fill(Stance.CamberDefinition, own.Stance.CamberDefinition);
    Fill(Stance.SuspensionDefinition, own.Stance.SuspensionDefinition);
    FillNeons(Neons, own.Neons);
    FillWheels(Wheels, own.Wheels);
    // A layer without its decal has no counterpart in the other build, so it is dropped rather
    // than filled.
    std::erase_if(DecalLayers, [](const DecalLayer& layer) { return !layer.DecalDefinition; });
}
void CarBuild::FillGaps() {
    // Without a car there is no factory state to take from. The check for gaps comes first to
    // spare whole builds the making of a stock one.
    if (CarDefinition && HasGaps(*this)) FillGaps(Stock(CarDefinition));
}

// Replaces the list, so mods installed before are gone. CarDefinition must be set.
void CarBuild::LoadStockMods() { InstalledModDefinitions = CarItems::GetOemMods(*CarDefinition); }
void CarBuild::CullOutOverlappingMods() { CarItems::CullOverlappingMods(InstalledModDefinitions, true); }
// Replaces the list too, and needs CarDefinition just the same.
void CarBuild::LoadAllUpgrades() {
    InstalledUpgradeDefinitions = CarItems::GetAllCompatibleItems<UpgradeDefinition>(*CarDefinition);
}
