// Work on the active car: the build that it had at the beginning, and the one that is being edited. It lies in a file
// of its own, so that it goes on after a restart; whoever changes it saves the file.
#pragma once
#include "engine/core/Event.h"
#include "gamedata/carbuild/CarBuild.h"

class CustomisationState {
public:
    Event<> OnBuildModified;
    Event<> OnLiveryRefused;  // the player wants to go on with one that the car cannot carry
    bool IsCustomising = false;
    std::optional<CarBuild> InitialBuild, ModifiedBuild;  // both while it goes on

    void StartCustomising(const CarBuild& build);
    // Before the work goes on: the car may have changed meanwhile, then the changes are laid over what it is now. Work
    // on another car ends.
    void ContinueWith(const CarBuild& activeBuild);
    // Changes that nobody has paid for yet, and that wait until their car is the active one again.
    bool WaitsForAnotherCar(const CarBuild& activeBuild) const;
    void UpdateBuild(const CarBuild& build);
    void StopCustomising();
    bool HasChanges() const;
    FIELDS(CustomisationState, IsCustomising, InitialBuild, ModifiedBuild, HasChanges)
};
