/*
 * Creates the screen that introduces a race. The race type and the contract's colour are set in
 * the instantiation callback, before the intro animation is queued. OnSkip passes on the event of
 * the hold-to-skip button itself, so listeners depend on that button's lifetime.
 */
#include "contracts/ContractColorSet.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/RaceScreens.h"
#include "hud/widgets/ActivityTitle.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrHoldToSkipButton.h"

REGISTER_TYPE(RaceIntroScreen);

RaceIntroScreen& RaceIntroScreen::Instantiate(const Ref<RaceDefinition>& raceDefinition, ContractColor color) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().RaceIntroScreen.Get(), [&](RaceIntroScreen& screen) {
        screen._raceType->Setup(*raceDefinition->RaceType);
        screen._contractColorSet->Apply(color);
        UiAnimationUtility::QueueIntroAnimation(screen.Owner(), *screen._animation);
    });
}

Event<>& RaceIntroScreen::OnSkip() const { return _holdToSkipButton->OnSkip; }
