#include "challenges/ChallengeGameplayProcessManager.h"

#include "challenges/kinds/AttemptResult.h"
#include "engine/scene/Scenes.h"
#include "model/ContractActivities.h"

static std::vector<Ref<Contract>> ContractsOf(GameServerClient& client) {
    const auto& car = client.GameData().Player().ActiveCar();
    return car ? car->ContractsInfo().Contracts() : std::vector<Ref<Contract>>();
}

ChallengeGameplayProcessManager::ChallengeGameplayProcessManager(ProceedTcs proceedTcs,
                                                                 const Ref<GameServerClient>& gameServerClient,
                                                                 std::shared_ptr<const ICarProvider> carProvider,
                                                                 bool disableAll)
    : _proceedTcs(std::move(proceedTcs)),
      _gameServerClient(gameServerClient),
      _carProvider(std::move(carProvider)),
      _disableAll(disableAll) {
    for (auto* process : Scenes::FindAll<ChallengeGameplayProcessBase>(true)) _challengeProcesses.emplace_back(process);
    auto& player = _gameServerClient->GameData().Player();
    _contractAdded = player.OnActiveContractAdded.Subscribe([this](auto contract) { ActiveContractAdded(contract); });
    _contractRemoved =
        player.OnActiveContractRemoved.Subscribe([this](auto contract) { ActiveContractRemoved(contract); });
    for (const auto& contract : ContractsOf(*_gameServerClient)) ActiveContractAdded(contract);
}

ChallengeGameplayProcessManager::~ChallengeGameplayProcessManager() {
    _activeContracts.clear();
    for (auto& binding : std::exchange(_activeChallengeProcesses, {})) CleanUpContractChallenge(std::move(binding));
}

void ChallengeGameplayProcessManager::ActiveContractAdded(const Ref<Contract>& contract) {
    if (_disableAll) return;
    _activeContracts.push_back({contract, contract->OnChange.Subscribe([this](auto&&) { HandOver(); })});
    for (const auto& challenge : contract->Challenges()) SetupContractChallenge(challenge.get());
    RefreshVisibilities();
}

void ChallengeGameplayProcessManager::ActiveContractRemoved(const Ref<Contract>& contract) {
    std::erase_if(_activeContracts, [&](const auto& followed) { return followed.Contract == contract; });
    const auto isOfContract = [&](const Binding& binding) { return binding.Challenge->Contract == contract; };
    while (true) {
        const auto found = std::ranges::find_if(_activeChallengeProcesses, isOfContract);
        if (found == _activeChallengeProcesses.end()) break;
        auto binding = std::move(*found);
        _activeChallengeProcesses.erase(found);
        CleanUpContractChallenge(std::move(binding));
    }
    HandOver();
}

void ChallengeGameplayProcessManager::SetupContractChallenge(const Ref<ContractChallenge>& contractChallenge) {
    if (!ContractActivities::IsOpen(*contractChallenge)) return;
    // None where it stands in another district, or already serves another contract.
    const auto isFree = [&](const auto& process) {
        return process && process->ChallengeDefinition() == contractChallenge->ChallengeDefinition &&
               std::ranges::find(_activeChallengeProcesses, process, &Binding::Process) ==
                   _activeChallengeProcesses.end();
    };
    const auto found = std::ranges::find_if(_challengeProcesses, isFree);
    if (found == _challengeProcesses.end()) return;
    auto& process = **found;
    process.Setup(contractChallenge, _carProvider, _gameServerClient);
    _activeChallengeProcesses.push_back(
        {contractChallenge, *found, process.OnAttemptStarted.Subscribe([this, contractChallenge](const auto& attempt) {
             HandleAttemptStart(attempt, contractChallenge);
         }),
         process.OnAttemptEnded.Subscribe([this, contractChallenge](const auto& attempt, auto endAction) {
             HandleAttemptEnded(attempt, contractChallenge, endAction);
         })});
}

void ChallengeGameplayProcessManager::CleanUpContractChallenge(Binding binding) {
    binding.Started.End();
    binding.Ended.End();
    if (!binding.Process) return;  // gone with its district
    binding.Process->CleanUp();
    if (binding.Process->ChallengeDefinition() == _challengeDefinitionWithActiveAttempt) EndAttempt(nullptr).Dispose();
}

bool ChallengeGameplayProcessManager::HasActiveChallengeAttempt() const {
    return IsAttemptShown() || std::ranges::any_of(_activeChallengeProcesses, [](const Binding& binding) {
               return binding.Process && binding.Process->IsAttemptBeginning();
           });
}

// Another contract may ask for the same challenge. Nothing changes hands before an attempt is dealt with.
void ChallengeGameplayProcessManager::HandOver() {
    if (IsAttemptShown() || _hideChallengeManagers) return RefreshVisibilities();
    for (auto& binding : std::exchange(_activeChallengeProcesses, {}))
        if (ContractActivities::IsOpen(*binding.Challenge))
            _activeChallengeProcesses.push_back(std::move(binding));
        else
            CleanUpContractChallenge(std::move(binding));
    for (const auto& followed : _activeContracts)
        for (const auto& challenge : followed.Contract->Challenges())
            if (std::ranges::find(_activeChallengeProcesses, challenge.get(), &Binding::Challenge) ==
                _activeChallengeProcesses.end())
                SetupContractChallenge(challenge.get());
    RefreshVisibilities();
}

// While somebody drives for one challenge, the others are away.
void ChallengeGameplayProcessManager::RefreshVisibilities() {
    for (const auto& [challenge, target, started, ended] : _activeChallengeProcesses) {
        auto& process = *target;
        const bool isOpen = ContractActivities::IsOpen(*challenge);
        const bool isAttempted = process.ChallengeDefinition() == _challengeDefinitionWithActiveAttempt;
        process.SetVisibility(!_hideChallengeManagers && (IsAttemptShown() ? isAttempted : isOpen));
        process.SetMinimapIconVisible(!_hideChallengeManagers && !IsAttemptShown() && isOpen);
    }
}

RuntimeDisposeCallback ChallengeGameplayProcessManager::HideChallengeManagersScope() {
    const auto hide = [](const Ref<ChallengeGameplayProcessManager>& manager, bool isHidden) {
        if (!manager) return;
        manager->_hideChallengeManagers = isHidden;
        manager->HandOver();
    };
    hide(this, true);
    return RuntimeDisposeCallback([hide, manager = Ref(this)] { hide(manager, false); });
}

void ChallengeGameplayProcessManager::HandleAttemptStart(const Attempt& attempt,
                                                         const Ref<ContractChallenge>& challenge) {
    _challengeDefinitionWithActiveAttempt = attempt->ChallengeDefinition;
    _lockContractStateChangeHandle = _gameServerClient->LockContractStateChange(challenge->Contract);
    OnChallengeAttemptStarted(attempt);
    RefreshVisibilities();
}

RuntimeDisposeCallback ChallengeGameplayProcessManager::EndAttempt(const Attempt& attempt) {
    _challengeDefinitionWithActiveAttempt = {};
    auto contractLock = std::move(_lockContractStateChangeHandle);
    OnChallengeAttemptEnded(attempt);
    RefreshVisibilities();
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
    if (attempt->WasValidAttempt)
        _gameServerClient->RecordChallengeDefinitionAttempt(attempt->ChallengeDefinition, attempt->AchievedValue())
            .Forget();
    AttemptResult{challenge, attempt->Succeeded(), endAction, _gameServerClient, _carProvider, _proceedTcs}
        .Submit(std::move(contractLock), HideChallengeManagersScope())
        .Forget();
}
