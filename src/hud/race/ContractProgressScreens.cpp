// How a race or challenge has moved its contract. After a race the player goes on, after a challenge the screen leaves
// by itself.
#include "contracts/ContractProgressScreenBase.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrButton.h"

// The player ends this one. The button stays hidden until the reveal is complete, so ContinueClick
// cannot be raised by a click before that.
class RaceResultsContractProgressScreen final : public ContractProgressScreenBase {
public:
    Event<>& ContinueClick() const { return _continueButton->OnClick(); }
    void Setup(const ContractProgressScreenBuilder& builder) override {
        ContractProgressScreenBase::Setup(builder);
        _actionsRoot->SetActive(false);
    }
    void OnRevealComplete() override {
        // Switched on before the animation is queued, so that it plays on visible parts.
        _actionsRoot->SetActive(true);
        UiAnimationUtility::QueueIntroAnimation(Owner(), *_revealActions);
    }
    FIELDS_OF_DERIVED(RaceResultsContractProgressScreen, ContractProgressScreenBase, _actionsRoot, _continueButton,
                      _revealActions)

private:
    Ref<SceneObject> _actionsRoot;
    Ref<QvrButtonBase> _continueButton;
    Ref<AnimationSequence> _revealActions;
};

// Ends by itself: completing the reveal starts the hold, and the hold raises the event that Show
// waits for.
class ChallengeContractProgressScreen final : public ContractProgressScreenBase {
public:
    Event<> OnHoldTimeReached;

    void OnRevealComplete() override { Hold().Forget(); }
    FIELDS_OF_DERIVED(ChallengeContractProgressScreen, ContractProgressScreenBase, _holdTime)

private:
    Task<> Hold() {
        // Tied to the screen's life, so a destroyed screen does not go on to raise its event.
        co_await Delay(_holdTime, Clock::Scaled, DestroyToken());
        OnHoldTimeReached();
    }
    Seconds _holdTime = 1;
};

REGISTER_TYPE(RaceResultsContractProgressScreen);
REGISTER_TYPE(ChallengeContractProgressScreen);

// Until its event is raised.
template<class Screen>
static Task<> Show(const Screen& original, const ContractProgressScreenBuilder& builder, CancelToken ct,
                   Event<>& (*end)(Screen&)) {
    // The lambda takes itself by value, which keeps its captures alive inside the coroutine across
    // the wait. The original is captured by reference and must outlive the call.
    return WithScopes([&original, builder, ct, end](this auto, AsyncScopes& scopes) -> Task<> {
        // Setup runs on the new copy before anything waits for its event. The copy is handed to
        // the scopes, and nothing here destroys it directly.
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(original, [&](Screen& copy) { copy.Setup(builder); }));
        // Waits for the next raise only, so an event raised earlier would be missed.
        co_await end(screen).Next(ct);
    });
}

// Calling the lambda at once fills in both entries during static initialisation. The bool exists
// to give that call a place.
static const bool AreKnown = [] {
    auto& screens = ContractProgressScreenBuilder::Screens::All();
    screens.AfterRace = [](const ContractProgressScreenBuilder& builder, CancelToken ct) {
        // Naming the screen type lets the generic lambda convert to the function pointer that Show
        // expects. The compiler could not deduce the type from the lambda.
        return Show<RaceResultsContractProgressScreen>(CommonTemplates::Ui().RaceResultsContractProgressScreen.Get(),
                                                       builder, std::move(ct),
                                                       [](auto& screen) -> Event<>& { return screen.ContinueClick(); });
    };
    screens.AfterChallenge = [](const ContractProgressScreenBuilder& builder, CancelToken ct) {
        return Show<ChallengeContractProgressScreen>(CommonTemplates::Ui().ChallengeContractProgressScreen.Get(),
                                                     builder, std::move(ct),
                                                     [](auto& screen) -> Event<>& { return screen.OnHoldTimeReached; });
    };
    return true;
}();
