// The lessons that the player has had.
#pragma once
#include "model/wire/GameDataDto.h"

class Tutorial final : public Object {
public:
    const std::vector<Ref<TutorialStepDefinition>>& CompletedSteps() const { return _completedSteps; }
    // A step marked to be skipped is not needed, whether completed or not. The step is
    // dereferenced at once and must not be null.
    bool NeedsToCompleteStep(const Ref<TutorialStepDefinition>& step) const {
        return !step->Skip() && std::ranges::find(_completedSteps, step) == _completedSteps.end();
    }
    // Replaces the whole list and raises no event.
    void SetData(const TutorialDto& dto) { _completedSteps = dto.CompleteStepDefinitions; }

private:
    std::vector<Ref<TutorialStepDefinition>> _completedSteps;
};
