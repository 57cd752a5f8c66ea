/*
 * Keeps the edited build in step with the car while the player works on it. StartCustomising makes
 * both builds equal, UpdateBuild replaces only the edited one, and the difference between them is
 * the unpaid work. ContinueWith moves that work onto the car's present build, and StopCustomising
 * drops it.
 */
#include "model/CustomisationState.h"

#include "gamedata/items/CarItems.h"
#include "model/CarBuildDelta.h"

void CustomisationState::StartCustomising(const CarBuild& build) {
    IsCustomising = true;
    InitialBuild = ModifiedBuild = build;
}

// Starts from the car as it is now and takes over only what the work touched. If the work removed
// B and added C, upgrades A, B, D become A, D, C.
static CarBuild LayOver(CarBuild build, const CarBuild& edited, const CarBuildDelta& work) {
    build.InstalledModDefinitions =
        CarItems::AddModsToModList(work.InstalledModDefinitions, *build.CarDefinition, build.InstalledModDefinitions);
    auto& upgrades = build.InstalledUpgradeDefinitions;
    const auto isAmong = [](const auto& some) {
        return [&some](const auto& upgrade) { return std::ranges::count(some, upgrade) > 0; };
    };
    std::erase_if(upgrades, isAmong(work.UninstalledUpgradeDefinitions));
    // The test reads the same list that is being appended to, so an upgrade already there, or
    // added a moment ago, is not added twice.
    std::ranges::copy_if(work.InstalledUpgradeDefinitions, std::back_inserter(upgrades),
                         std::not_fn(isAmong(upgrades)));
    if (work.BodyPaintChange) build.BasePaint = edited.BasePaint;
    if (work.LiveryChanges()) build.DecalLayers = edited.DecalLayers;
    if (work.SuspensionChange) build.Stance.SuspensionDefinition = edited.Stance.SuspensionDefinition;
    if (work.CamberChange) build.Stance.CamberDefinition = edited.Stance.CamberDefinition;
    // Neons are taken over whole: a change of pulse style alone also brings the edited layout and
    // colours.
    if (work.NeonLayoutChange || work.NeonPulseStyleChange || work.NeonDualColorStyleChange) build.Neons = edited.Neons;
    if (work.WheelsChanged) build.Wheels = edited.Wheels;
    if (work.BadgesChanged) build.Badges = edited.Badges;
    return build;
}

void CustomisationState::ContinueWith(const CarBuild& activeBuild) {
    if (!IsCustomising) return;
    if (!InitialBuild || !ModifiedBuild || InitialBuild->CarDefinition != activeBuild.CarDefinition)
        return StopCustomising();
    for (auto* build : {&*InitialBuild, &*ModifiedBuild}) build->FillGaps(activeBuild);
    // The car is still as it was at the start, so both builds stay.
    if (!CarBuildDelta::Calculate(*InitialBuild, activeBuild).AnyChanges()) return;
    // Must come before InitialBuild is replaced. Measured against the new build, changes made to
    // the car meanwhile would look like the player's work and be undone.
    const auto work = CarBuildDelta::Calculate(*InitialBuild, *ModifiedBuild);
    InitialBuild = activeBuild;
    ModifiedBuild = LayOver(activeBuild, *ModifiedBuild, work);
}

bool CustomisationState::WaitsForAnotherCar(const CarBuild& activeBuild) const {
    return HasChanges() && InitialBuild->CarDefinition != activeBuild.CarDefinition;
}

void CustomisationState::UpdateBuild(const CarBuild& build) {
    ModifiedBuild = build;
    OnBuildModified();
}

void CustomisationState::StopCustomising() {
    IsCustomising = false;
    ModifiedBuild.reset();
    InitialBuild.reset();
}

bool CustomisationState::HasChanges() const {
    return IsCustomising && InitialBuild && ModifiedBuild &&
           CarBuildDelta::Calculate(*InitialBuild, *ModifiedBuild).AnyChanges();
}
