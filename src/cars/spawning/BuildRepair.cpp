/*
 * Turns a build that may have gaps into one that a car can be assembled from. RepairBuild works on
 * its own copy and returns it: mods and upgrades are filtered first, then suspension, camber, body
 * paint, axles and neons get stock values where theirs are null, and decal layers without a
 * definition are dropped. CarDefinition has no replacement here and the steps dereference it
 * unchecked, so it must be set before the call.
 */
#include "cars/spawning/BuildRepair.h"

#include <set>

#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "gamedata/items/CarItems.h"

namespace {

// A missing part gets the factory's.
template<class T>
bool Replace(Ref<T>& part, const Ref<T>& stock, std::string_view type, std::string_view where = {}) {
    // The result tells the caller whether the part is new. Callers use it to write a changed copy
    // back, or to reset the values that belong to the part.
    if (part) return false;
    D::Error("Null {} detected{}. Using Default from CarBuildDefaults.", type, where);
    part = stock;
    return true;
}

// First come, first kept: a slot belongs to the earliest mod that claims it. With mods on slots
// {1, 2}, {2, 3} and {3}, the second is culled for slot 2 and claims nothing, so the third stays.
// The set is captured by reference because the algorithm may copy its predicate.
void RepairMods(CarBuild& build) {
    std::set<const SlotDefinition*> occupied;
    std::erase_if(build.InstalledModDefinitions, [&](const Ref<ModDefinition>& mod) {
        if (!mod) {
            D::Error("Null mod definition detected and will be culled.");
            return true;
        }
        if (!CarItems::IsCompatible(*build.CarDefinition, mod)) {
            D::Error("{} is not a compatible mod for {} and will be culled.", mod->DisplayName(),
                     build.CarDefinition->DisplayName());
            return true;
        }
        const auto& slots = mod->AllOccupiedSlots();
        if (std::ranges::any_of(slots, [&](const auto& slot) { return occupied.contains(slot.Get()); })) {
            D::Error("{} is overlapping other mods and will be culled.", mod->DisplayName());
            return true;
        }
        for (const auto& slot : slots) occupied.insert(slot.Get());
        return false;
    });
}

void RepairUpgrades(CarBuild& build) {
    std::set<const UpgradeDefinition*> known;
    std::erase_if(build.InstalledUpgradeDefinitions, [&](const Ref<UpgradeDefinition>& upgrade) {
        // The insert comes before the null check, so a repeated entry goes without a message, and
        // so does a second null. From null, null, X, X with a fitting X, one error is logged and
        // one X remains.
        if (!known.insert(upgrade.Get()).second) return true;
        if (!upgrade) {
            D::Error("Null upgrade definition detected and will be culled.");
            return true;
        }
        if (CarItems::IsCompatible(*build.CarDefinition, upgrade)) return false;
        D::Error("{} is not a compatible upgrade for {} and will be culled.", upgrade->DisplayName(),
                 build.CarDefinition->DisplayName());
        return true;
    });
}

// Rims, paint and tires are held as copies here, so a change counts only once it went back through
// its setter. CarFactory dereferences the WheelDefinition of both axles unchecked and relies on
// the fallback to the OEM wheel of the same axle.
void RepairAxle(CarBuild& build, bool isFront, const CarWheels& oem, const CarBuildDefaults& defaults) {
    const std::string_view word = isFront ? "front" : "rear";
    const auto& carName = build.CarDefinition->Name;
    auto rims = build.Wheels.GetRims(isFront);
    if (!rims.WheelDefinition) {
        D::Error("Null {} detected for {} rims. Replacing with stock for {}.", "WheelDefinition", word, carName);
        rims.WheelDefinition = oem.GetRims(isFront).WheelDefinition;
        build.Wheels.SetRims(rims, isFront);
    }
    auto paint = build.Wheels.GetPaint(isFront);
    auto spokes = paint.SpokePaint();
    if (Replace(spokes.PaintFinishDefinition, defaults.StockSpokePaintFinish, "PaintFinishDefinition",
                fmt::format(" for {} spoke paint", word)))
        paint.SetSpokePaint(spokes);
    auto rim = paint.RimPaint();
    if (Replace(rim.PaintFinishDefinition, defaults.StockRimPaintFinish, "PaintFinishDefinition",
                fmt::format(" for {} rim paint", word)))
        paint.SetRimPaint(rim);
    // Spoke and rim paint were changed in a copy of the axle's paint, which is written back only
    // if it differs.
    if (!paint.IsSameAs(build.Wheels.GetPaint(isFront))) build.Wheels.SetPaint(paint, isFront);
    auto tires = build.Wheels.GetTires(isFront);
    if (!tires.TireDefinition) {
        D::Error("Null {} detected for {} tires. Replacing with stock for {}.", "TireDefinition", word, carName);
        tires.TireDefinition = oem.GetTires(isFront).TireDefinition;
        build.Wheels.SetTires(tires, isFront);
    }
}

// Colours and intensity are reset together with their part and otherwise stay as the build has
// them. The layout comes first because the secondary colour is derived from the primary: if the
// layout was missing too, the hue offset applies to the stock primary, otherwise to the build's
// own.
void RepairNeons(CarNeons& neons, const CarBuildDefaults& defaults) {
    if (Replace(neons.NeonLayoutDefinition, defaults.StockNeonLayout, "NeonLayoutDefinition", " for neons"))
        neons.PrimaryColor = defaults.StockNeonPrimaryColor;
    if (Replace(neons.NeonPulseStyleDefinition, defaults.StockNeonPulseStyle, "NeonPulseStyleDefinition", " for neons"))
        neons.PulseIntensity = defaults.StockNeonPulseIntensity;
    if (Replace(neons.NeonDualColorStyleDefinition, defaults.StockNeonDualColorStyle, "NeonDualColorStyleDefinition",
                " for neons"))
        neons.SecondaryColor = neons.PrimaryColor.WithHueOffset(defaults.StockNeonSecondaryColorHueOffset);
}

}  // namespace

CarBuild RepairBuild(CarBuild build) {
    RepairMods(build);
    RepairUpgrades(build);
    const auto& defaults = GameDatabase::First<CarBuildDefaults>();
    Replace(build.Stance.SuspensionDefinition, defaults.StockSuspension, "SuspensionDefinition");
    Replace(build.Stance.CamberDefinition, defaults.StockCamber, "CamberDefinition");
    Replace(build.BasePaint.PaintFinishDefinition, defaults.StockBodyPaintFinish, "PaintFinishDefinition",
            " for body paint");
    const CarWheels oem = CarItems::GetOemWheels(*build.CarDefinition);
    for (const bool isFront : {true, false}) RepairAxle(build, isFront, oem, defaults);
    RepairNeons(build.Neons, defaults);
    // The index moves past a kept layer and stays after an erase, because the next layer slides
    // into its place. For kept, null, null, kept it erases twice at 1 and ends with two layers.
    for (std::size_t i = 0; i < build.DecalLayers.size();) {
        if (build.DecalLayers[i].DecalDefinition) {
            ++i;
            continue;
        }
        D::Error("Null {} detected in Decal Layer #{}. Layer will be removed.", "DecalDefinition", i);
        build.DecalLayers.erase(build.DecalLayers.begin() + std::ptrdiff_t(i));
    }
    return build;
}
