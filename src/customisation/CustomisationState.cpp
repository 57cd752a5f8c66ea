/*
 * Keeps the build a session began with beside the one being edited, so that HasChanges can compare
 * the two.
 */
#include "customisation/CustomisationState.h"

#include "model/CarBuildDelta.h"

void CustomisationState::StartCustomising(const CarBuild& build) {
    IsCustomising = true;
    InitialBuild = ModifiedBuild = build;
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
    // Both builds are tested before they are dereferenced; outside a session the answer is no.
    return IsCustomising && InitialBuild && ModifiedBuild &&
           CarBuildDelta::Calculate(*InitialBuild, *ModifiedBuild).AnyChanges();
}
