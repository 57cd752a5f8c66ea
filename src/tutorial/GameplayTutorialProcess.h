// The first drive: a lent car and a list of steps, one after the other. What a step says decides whether it is done
// again, the next one comes, or all lessons end. It tells the server nothing: whoever runs it does.
#pragma once
#include "cars/ICarProvider.h"
#include "engine/core/Task.h"
#include "gamedata/cars/CarDefinition.h"

class GameplayTutorialStep;
enum class TutorialStepProgression;

class GameplayTutorialProcess final : public Component {
public:
    enum class Result { Complete, SkipAllGameplayTutorials };
    Task<Result> Execute(CancelToken ct);  // once; the car stands where the process does
    FIELDS(GameplayTutorialProcess, _car, _tutorialSteps)

private:
    static Task<TutorialStepProgression> Perform(Ref<GameplayTutorialStep> step,
                                                 std::shared_ptr<const ICarProvider> carProvider, CancelToken ct);
    static Task<> OfferToSkip(std::shared_ptr<const ICarProvider> carProvider, CancelToken ct);

    Ref<CarDefinition> _car;  // as it leaves the factory
    std::vector<Ref<GameplayTutorialStep>> _tutorialSteps;
};
