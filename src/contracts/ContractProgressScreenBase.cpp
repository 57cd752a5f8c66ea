/*
 * Plays back what a submission changed in a contract. Setup puts the display in the state from
 * before; Reveal then counts up the races, after them the challenges, and last changes the
 * contract's state, with an animation for each step. Every Play checks for cancellation, so a
 * screen that is closed doesn't go on revealing.
 */
#include "contracts/ContractProgressScreenBase.h"

#include "engine/core/Waits.h"
#include "foundation/ui/UiAnimationUtility.h"

void ContractProgressScreenBase::Setup(const ContractProgressScreenBuilder& builder) {
    const auto& breakdown = builder.SubmissionBreakdown;
    _contractDisplay->Setup(*builder.GameData, builder.Contract);
    // Has to follow the display's Setup, so that the screen opens with the old values and not with
    // the contract's present ones.
    _contractDisplay->OverrideState(breakdown.State.Before, breakdown.FailureReason.Before, true);
    _contractDisplay->OverrideActivityCompletion(breakdown.RacesCompleted.Before, breakdown.ChallengesCompleted.Before,
                                                 true);
    PlayIntro();
    // Reveal takes the breakdown by value, since it runs on after Setup has returned and the
    // builder may be gone.
    Reveal(breakdown, DestroyToken()).Forget();
}

Task<> ContractProgressScreenBase::Reveal(ContractActivitySubmissionBreakdown breakdown, CancelToken ct) {
    const auto &races = breakdown.RacesCompleted, &challenges = breakdown.ChallengesCompleted;
    co_await Delay(_startDelay, Clock::Scaled, ct);
    // From 1 to 3 this shows 2, then 3, with a pause between them but none after the last.
    for (int done = races.Before + 1; done <= races.After; ++done) {
        _contractDisplay->OverrideActivityCompletion(done, challenges.Before, false);
        co_await Play(_progressRevealAnim, ct);
        if (done < races.After) co_await Delay(_delayBetweenRevealingPips, Clock::Scaled, ct);
    }
    // The pause that the loops leave out between the last race and the first challenge.
    if (races.Changed() && challenges.Changed()) co_await Delay(_delayBetweenRevealingPips, Clock::Scaled, ct);
    for (int done = challenges.Before + 1; done <= challenges.After; ++done) {
        _contractDisplay->OverrideActivityCompletion(races.After, done, false);
        co_await Play(_progressRevealAnim, ct);
        if (done < challenges.After) co_await Delay(_delayBetweenRevealingPips, Clock::Scaled, ct);
    }
    if (breakdown.State.Changed()) {
        // Without new pips there is nothing to set the change of state apart from.
        if (races.Changed() || challenges.Changed()) co_await Delay(_delayBetweenPipsAndStateChange, Clock::Scaled, ct);
        _contractDisplay->OverrideState(breakdown.State.After, breakdown.FailureReason.After, false);
        const bool isLost = breakdown.State.After == ContractState::Failed;
        // Any new state but Failed plays the positive animation.
        co_await Play(isLost ? _stateChangeNegativeAnim : _stateChangePositiveAnim, ct);
    }
    co_await Delay(_finalDelay, Clock::Scaled, ct);
    OnRevealComplete();
}

// A wait for an animation ends without failure when the screen goes.
Task<> ContractProgressScreenBase::Play(Ref<AnimationSequence> animation, CancelToken ct) {
    // A missing animation takes no time, but the check below still runs.
    if (animation) co_await UiAnimationUtility::PlaySmoothlyAsync(*animation, ct);
    ThrowIfCancelled(ct);
}

Task<> ContractProgressScreenBase::PreDisposeDestroyAsync() {
    // Waits for the base to finish before the contract is taken down, so that it stays visible
    // until then.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    if (_contractDisplay) _contractDisplay->CleanUp();
}
