#include "challenges/RacePortalManager.h"

#include "app/navigation/DistrictNavReqs.h"
#include "cars/input/InputGenerators.h"
#include "challenges/RacePortal.h"
#include "engine/scene/Scene.h"
#include "store/TransactionPreApprovalHandler.h"

RacePortalManager::RacePortalManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                                     std::shared_ptr<const ICarProvider> carProvider,
                                     const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager,
                                     bool disableAll)
    : _proceedTcs(std::move(proceedTcs)),
      _gameServerClient(gameServerClient),
      _carProvider(std::move(carProvider)),
      _challengeGameplayProcessManager(challengeGameplayProcessManager),
      _disableAll(disableAll) {
    for (auto* portal : Scenes::FindAll<RacePortal>(true)) {
        portal->SetVisibility(false);
        _portals.emplace_back(portal);
    }
    auto& player = _gameServerClient->GameData().Player();
    _contractAdded = player.OnActiveContractAdded.Subscribe([this](auto contract) { ContractAdded(contract); });
    _contractRemoved = player.OnActiveContractRemoved.Subscribe([this](auto contract) { ContractRemoved(contract); });
    for (const auto& contract : player.ActiveCar()->ContractsInfo().Contracts()) ContractAdded(contract);
    const auto refresh = [this](auto&&) { RefreshVisibilities(); };
    _attemptStarted = _challengeGameplayProcessManager->OnChallengeAttemptStarted.Subscribe(refresh);
    _attemptEnded = _challengeGameplayProcessManager->OnChallengeAttemptEnded.Subscribe(refresh);
}

RacePortalManager::~RacePortalManager() {
    for (const auto& binding : _activePortals)
        if (binding.Portal) binding.Portal->CleanUp();
}

std::vector<Ref<RacePortal>> RacePortalManager::ActivePortals() const {
    std::vector<Ref<RacePortal>> portals;
    for (const auto& binding : _activePortals) portals.push_back(binding.Portal);
    return portals;
}

void RacePortalManager::ContractAdded(const Ref<Contract>& contract) {
    if (_disableAll) return;
    const bool isActive = contract->State() == ContractState::Active;
    for (const auto& race : contract->Races()) {
        if (!isActive || race->Completed()) continue;  // another contract may ask for the same race
        // None where it stands in another district, or already serves another contract.
        const auto isFree = [&](const auto& portal) {
            return portal && portal->RaceDefinition() == race->RaceDefinition &&
                   std::ranges::find(_activePortals, portal, &Binding::Portal) == _activePortals.end();
        };
        const auto portal = std::ranges::find_if(_portals, isFree);
        if (portal == _portals.end()) continue;
        (*portal)->Setup(_gameServerClient->GameData(), race.get(), &_carProvider->ActiveCar());
        (*portal)->OnPlayClicked.Add([this](const auto& contractRace) { Play(contractRace); });
        _activePortals.push_back({race.get(), *portal});
    }
    _activeContracts.push_back({contract, contract->OnChange.Subscribe([this](auto&&) { RefreshVisibilities(); })});
    RefreshVisibilities();
}

void RacePortalManager::ContractRemoved(const Ref<Contract>& contract) {
    std::erase_if(_activeContracts, [&](const auto& followed) { return followed.Contract == contract; });
    std::erase_if(_activePortals, [&](const Binding& binding) {
        if (binding.Race->Contract != contract) return false;
        binding.Portal->CleanUp();
        return true;
    });
    RefreshVisibilities();
}

void RacePortalManager::RefreshVisibilities() {
    for (const auto& [race, portal] : _activePortals)
        portal->SetVisibility(!race->Completed() && race->Contract->State() == ContractState::Active &&
                              !_challengeGameplayProcessManager->HasActiveChallengeAttempt());
}

void RacePortalManager::Play(const Ref<ContractRace>& contractRace) {
    [](this auto, Ref<ContractRace> race, Ref<GameServerClient> client, Ref<CarManager> car, ProceedTcs proceed,
       CancelToken ct) -> Task<> {
        const auto brake =
            car->InputGeneratorManager().AddInputGeneratorScope(std::make_shared<ForceBrakeInputGenerator>());
        const auto approval = co_await TransactionPreApprovalHandler::Create(*client, race->EntryCost()).Run(ct);
        if (approval->MayProceed()) proceed.TrySet(RaceNavReq::ForContractRace(race));
    }(contractRace, _gameServerClient, &_carProvider->ActiveCar(), _proceedTcs, _cts.Token())
                              .Forget();
}
