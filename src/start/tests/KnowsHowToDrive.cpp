#include "tutorial/gameplay/GameplayTutorialStep.h"

namespace {

// The players of these tests need no lessons.
class KnowsHowToDrive final : public GameplayTutorialStep {
public:
    Task<TutorialStepProgression> Run(CarProviderRef, CancelToken) override {
        co_return TutorialStepProgression::SkipAllTutorials;
    }
    FIELDS_OF_DERIVED(KnowsHowToDrive, GameplayTutorialStep)
};
REGISTER_TYPE(KnowsHowToDrive);

}  // namespace
