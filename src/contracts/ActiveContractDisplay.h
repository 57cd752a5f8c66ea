// A contract that was started, in whatever state it is. It follows the contract until it is cleaned up, and only tells
// what was pressed.
#pragma once
#include "contracts/ContractColorSet.h"
#include "contracts/ContractDisplayBase.h"
#include "foundation/Scopes.h"

class ActiveContractDisplay final : public ContractDisplayBase {
public:
    Event<> OnCollectClick, OnClearClick, OnClicked;

    void Setup(const ::GameData& gameData, const Ref<::Contract>& contract);
    void CleanUp();  // before another contract, and before it is destroyed
    const Ref<::Contract>& Contract() const { return _boundContract; }
    const std::vector<Ref<Button>>& CollectButtons() const { return _collectButtons; }
    const std::vector<Ref<Button>>& ClearButtons() const { return _clearButtons; }

    void RefreshUi(bool initialising);
    // From now on it shows these instead of the contract's own. Initialising: without a transition.
    void OverrideState(ContractState state, ContractFailureReason failureReason, bool initialising);
    void OverrideActivityCompletion(int numRacesCompleted, int numChallengesCompleted, bool initialising);

    [[nodiscard]] RuntimeDisposeCallback LoadingScope();  // meanwhile it keeps its look
    void PlaySheen();
    Task<> PlayClearAnimation();
    void SetDarkened(bool darkened);

    void Awake() override;
    void OnEnable() override;
    void Update() override { ShowRemainingTime(); }
    FIELDS_OF_DERIVED(ActiveContractDisplay, ContractDisplayBase, _hideActivitiesIfNotInActiveState, _remainingTimeRoot,
                      _remainingTimeText, _contractColorSet, _activateDarkenAnimation, _deactivateDarkenAnimation,
                      _sheen, _clearAnimation, _activeRoots, _readyToCollectRoots, _completedRoots, _failedExpiredRoots,
                      _failedDefeatedRoots, _loadingRoots, _collectButtons, _clearButtons, _clickButtons,
                      _sheenOnEnableIfNonActiveState, _ownedRoot)

private:
    struct StateToShow {
        ContractState State;
        ContractFailureReason FailureReason;
    };
    struct CompletionToShow {
        int Races, Challenges;
    };
    using Roots = std::vector<Ref<SceneObject>>;

    CompletionToShow Completion() const;
    void ShowRemainingTime() const;
    void ShowState(const StateToShow& shown, bool initialising);
    bool IsPartOwned() const;
    const Roots* RootsOf(const StateToShow& shown) const;

    Ref<::Contract> _boundContract;
    Subscription _onContractChange;
    bool _isLoading = false;
    ContractState _showingState = ContractState::Active;
    std::optional<StateToShow> _overriddenState;
    std::optional<CompletionToShow> _overriddenCompletion;

    bool _hideActivitiesIfNotInActiveState = false;
    Ref<SceneObject> _ownedRoot;  // the car got the part on another way, and the contract brings only the rest
    Ref<SceneObject> _remainingTimeRoot;
    Ref<Label> _remainingTimeText;
    Ref<ContractColorSet> _contractColorSet;
    Ref<AnimationSequence> _activateDarkenAnimation, _deactivateDarkenAnimation, _sheen, _clearAnimation;
    Roots _activeRoots, _readyToCollectRoots, _completedRoots, _failedExpiredRoots, _failedDefeatedRoots, _loadingRoots;
    std::vector<Ref<Button>> _collectButtons, _clearButtons, _clickButtons;
    bool _sheenOnEnableIfNonActiveState = true;
};
