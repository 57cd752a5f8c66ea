// Shows a contract as it was before a race or challenge, then one step after the other what has changed: races,
// challenges, and at last its state. A screen sets it up before it wakes, and goes on from OnRevealComplete. Its card
// is ui/contracts/ProgressCard.
#pragma once
#include "contracts/ActiveContractDisplay.h"
#include "contracts/ContractProgressScreenBuilder.h"
#include "foundation/Seconds.h"
#include "ui/AnimatedScreen.h"

class ContractProgressScreenBase : public AnimatedScreen {
public:
    Task<> PreDisposeDestroyAsync() override;
    virtual void Setup(const ContractProgressScreenBuilder& builder);
    virtual void OnRevealComplete() {}
    FIELDS_OF_DERIVED(ContractProgressScreenBase, AnimatedScreen, _startDelay, _finalDelay, _delayBetweenRevealingPips,
                      _delayBetweenPipsAndStateChange, _contractDisplay, _progressRevealAnim, _stateChangePositiveAnim,
                      _stateChangeNegativeAnim)

private:
    Task<> Reveal(ContractActivitySubmissionBreakdown breakdown, CancelToken ct);
    static Task<> Play(Ref<AnimationSequence> animation, CancelToken ct);

    Seconds _startDelay, _finalDelay, _delayBetweenRevealingPips, _delayBetweenPipsAndStateChange;
    Ref<ActiveContractDisplay> _contractDisplay;
    Ref<AnimationSequence> _progressRevealAnim;  // for each pip
    Ref<AnimationSequence> _stateChangePositiveAnim, _stateChangeNegativeAnim;
};
