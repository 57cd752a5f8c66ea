/*
 * Carries an attempt from its start at a bound place to its result. The start stores the
 * challenge's definition and takes a lock on the contract; while that definition is set, the other
 * places are hidden and Refresh releases none. The end clears the definition and passes the lock
 * on. A cancelled attempt stops there, while a finished one is recorded if valid and then
 * submitted with the lock and a scope that hides all places.
 */
#include "challenges/ChallengeGameplayProcessManager.h"

#include "challenges/kinds/AttemptResult.h"

ChallengeGameplayProcessManager::ChallengeGameplayProcessManager(ProceedTcs proceedTcs,
                                                                 const Ref<GameServerClient>& gameServerClient,
                                                                 std::shared_ptr<const ICarProvider> carProvider,
                                                                 bool disableAll)
    : _proceedTcs(std::move(proceedTcs)), _gameServerClient(gameServerClient), _carProvider(std::move(carProvider)) {
    // The places must be known first, since following the contracts binds at once.
    FindPlaces();
    if (!disableAll) FollowContracts(_gameServerClient->GameData().Player());
}

// This can't be left to the base destructor, from which the WasReleased override would no longer
// be reached.
ChallengeGameplayProcessManager::~ChallengeGameplayProcessManager() { ReleaseAll(); }

void ChallengeGameplayProcessManager::SetUp(Binding& binding) {
    auto& [challenge, process, listeners] = binding;
    process->Setup(challenge, _carProvider, _gameServerClient);
    listeners.push_back(process->OnAttemptStarted.Subscribe(
        [this, challenge](const auto& attempt) { HandleAttemptStart(attempt, challenge); }));
    listeners.push_back(process->OnAttemptEnded.Subscribe(
        [this, challenge](const auto& attempt, auto endAction) { HandleAttemptEnded(attempt, challenge, endAction); }));
}

void ChallengeGameplayProcessManager::WasReleased(ChallengeGameplayProcessBase& process) {
    // The listeners are already gone when a place is released, so a running attempt can't report
    // its own end. It is ended here without a result, and its contract is unlocked.
    if (process.ChallengeDefinition() == _challengeDefinitionWithActiveAttempt) EndAttempt(nullptr).Dispose();
}

bool ChallengeGameplayProcessManager::HasActiveChallengeAttempt() const {
    // An attempt that is still beginning has no stored definition yet, so the places themselves
    // are asked.
    return IsAttemptShown() || std::ranges::any_of(Bindings(), [](const Binding& binding) {
               return binding.Place && binding.Place->IsAttemptBeginning();
           });
}

// While somebody drives for one challenge, the others are away.
void ChallengeGameplayProcessManager::ShowPlaces() {
    for (const auto& binding : Bindings()) {
        if (!binding.Place) continue;
        auto& process = *binding.Place;
        const bool isOpen = ContractActivities::IsOpen(*binding.Activity);
        const bool isAttempted = process.ChallengeDefinition() == _challengeDefinitionWithActiveAttempt;
        // The attempted place stays visible even if its activity is no longer open; without an
        // attempt, openness decides. Icons are hidden for all during an attempt.
        process.SetVisibility(!_hideChallengeManagers && (IsAttemptShown() ? isAttempted : isOpen));
        process.SetMinimapIconVisible(!_hideChallengeManagers && !IsAttemptShown() && isOpen);
    }
}

RuntimeDisposeCallback ChallengeGameplayProcessManager::HideChallengeManagersScope() {
    const auto hide = [](const Ref<ChallengeGameplayProcessManager>& manager, bool isHidden) {
        if (!manager) return;
        manager->_hideChallengeManagers = isHidden;
        // While hidden, Refresh keeps closed activities bound. The Refresh after the scope ends
        // lets go of them.
        manager->Refresh();
    };
    hide(this, true);
    return RuntimeDisposeCallback([hide, manager = Ref(this)] { hide(manager, false); });
}

void ChallengeGameplayProcessManager::HandleAttemptStart(const Attempt& attempt,
                                                         const Ref<ContractChallenge>& challenge) {
    // Set before the event, because its listeners ask HasActiveChallengeAttempt to decide what to
    // show.
    _challengeDefinitionWithActiveAttempt = attempt->ChallengeDefinition;
    _lockContractStateChangeHandle = _gameServerClient->LockContractStateChange(challenge->Contract);
    OnChallengeAttemptStarted(attempt);
    ShowPlaces();
}

RuntimeDisposeCallback ChallengeGameplayProcessManager::EndAttempt(const Attempt& attempt) {
    _challengeDefinitionWithActiveAttempt = {};
    // Taken out of the member so that the caller decides how long the contract stays locked.
    auto contractLock = std::move(_lockContractStateChangeHandle);
    OnChallengeAttemptEnded(attempt);
    ShowPlaces();
    return contractLock;
}

void ChallengeGameplayProcessManager::HandleAttemptEnded(const Attempt& attempt,
                                                         const Ref<ContractChallenge>& challenge,
                                                         ChallengeAttemptEndAction endAction) {
    if (!attempt) {
        EndAttempt(nullptr).Dispose();  // perhaps before it was shown
        return;
    }
    if (!attempt->IsFinished) throw std::logic_error("Attempt ended but is not marked as finished.");
    auto contractLock = EndAttempt(attempt);
    // Validity is asked rather than success: an attempt with a failure type is recorded too if it
    // is marked valid. Nothing waits for the recording.
    if (attempt->WasValidAttempt)
        _gameServerClient->RecordChallengeDefinitionAttempt(attempt->ChallengeDefinition, attempt->AchievedValue())
            .Forget();
    AttemptResult{challenge,         attempt->Succeeded(), endAction,  std::move(attempt->SkipApproval),
                  _gameServerClient, _carProvider,         _proceedTcs}
        .Submit(std::move(contractLock), HideChallengeManagersScope())
        .Forget();
}
