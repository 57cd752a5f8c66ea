// What all lessons at the wheel have in common: closed roads, the car at its start, the display, help, and a black
// screen at the end. Whoever did not do what the lesson asks for begins it again, twice at most.
#pragma once
#include "foundation/ScopedSceneObjects.h"
#include "shell/InstructionalPanelsScreen.h"
#include "tutorial/gameplay/GameplayTutorialStep.h"

class DistrictDefinition;

class DrivingLesson : public GameplayTutorialStep {
public:
    bool CanSkipStep() const final { return true; }
    Task<TutorialStepProgression> Run(CarProviderRef carProvider, CancelToken ct) final;
    FIELDS_OF_DERIVED(DrivingLesson, GameplayTutorialStep, StartPosition, InstructionsTemplate)

protected:
    virtual Scope CloseRoads() = 0;
    virtual Task<> Park(Ref<CarManager> car, CancelToken ct) { return PlaceCar(car, StartPosition, std::move(ct)); }
    // What the lesson needs in the world, until it ends.
    virtual void SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) = 0;
    virtual Task<bool> Teach(Ref<CarManager> car, CancelToken ct) = 0;  // whether the player did it
    virtual Task<> ShowResult(bool isDone) { return Finished(); }       // with the car held
    bool IsLastTry() const { return _tries == 3; }                      // then the next lesson comes all the same

    static const Ref<DistrictDefinition>& District();
    Ref<SceneObject> StartPosition;

private:
    Ref<InstructionalPanelsScreen> InstructionsTemplate;  // none where the lesson before has said it all
    int _tries = 0;
};
