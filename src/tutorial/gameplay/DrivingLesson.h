// What all lessons at the wheel have in common: closed roads, the car at its start, the display, help, and a black
// screen at the end. Whoever did not do what the lesson asks for begins it again, twice at most.
#pragma once
#include "foundation/LocalizedString.h"
#include "foundation/ScopedSceneObjects.h"
#include "shell/InstructionalPanelsScreen.h"
#include "tutorial/gameplay/GameplayTutorialStep.h"
#include "ui/Toast.h"

class DistrictDefinition;

class DrivingLesson : public GameplayTutorialStep {
public:
    bool CanSkipStep() const final { return true; }
    Task<TutorialStepProgression> Run(CarProviderRef carProvider, CancelToken ct) final;
    FIELDS_OF_DERIVED(DrivingLesson, GameplayTutorialStep, StartPosition, InstructionsTemplate, GoOnLocale,
                      NegativeDynamicToast)

protected:
    virtual Scope CloseRoads() = 0;
    virtual Task<> Park(Ref<CarManager> car, CancelToken ct) { return PlaceCar(car, StartPosition, std::move(ct)); }
    // What the lesson needs in the world, until it ends.
    virtual void SetUp(const CarProviderRef& carProvider, ScopedSceneObjects& objects) = 0;
    virtual Task<bool> Teach(Ref<CarManager> car, CancelToken ct) = 0;  // whether the player did it
    // With the car held. Not after the last miss, which is the same for all lessons.
    virtual Task<> ShowResult(bool isDone) { return Finished(); }

    static const Ref<DistrictDefinition>& District();
    Ref<SceneObject> StartPosition;
    Ref<Toast> NegativeDynamicToast;  // none where nobody can miss anything

private:
    bool IsLastTry() const { return _tries == 3; }        // then the next lesson comes all the same
    Ref<InstructionalPanelsScreen> InstructionsTemplate;  // none where the lesson before has said it all
    Ref<LocalizedString> GoOnLocale;
    int _tries = 0;
};
