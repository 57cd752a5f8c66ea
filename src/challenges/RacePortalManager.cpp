#include "challenges/RacePortalManager.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/RacePortal.h"
#include "engine/scene/Scenes.h"
#include "model/ContractActivities.h"
#include "shell/UiHelper.h"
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
    const auto refresh = [this](auto&&) { Refresh(); };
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
    _activeContracts.push_back({contract, contract->OnChange.Subscribe([this](auto&&) { Refresh(); })});
    Refresh();
}

void RacePortalManager::ContractRemoved(const Ref<Contract>& contract) {
    std::erase_if(_activeContracts, [&](const auto& followed) { return followed.Contract == contract; });
    Release([&](const ContractRace& race) { return race.Contract == contract; });
    Refresh();
}

// A portal serves one contract at a time. Once that has no use for it, it is there for the next.
void RacePortalManager::Refresh() {
    Release([](const ContractRace& race) { return !ContractActivities::IsOpen(race); });
    for (const auto& followed : _activeContracts)
        for (const auto& race : followed.Contract->Races())
            if (ContractActivities::IsOpen(*race)) Bind(race.get());
    for (const auto& [race, portal] : _activePortals)
        portal->SetVisibility(!_challengeGameplayProcessManager->HasActiveChallengeAttempt());
}

void RacePortalManager::Bind(const Ref<ContractRace>& race) {
    if (std::ranges::count(_activePortals, race, &Binding::Race) > 0) return;
    // None where it stands in another district.
    const auto free = std::ranges::find_if(_portals, [&](const auto& portal) {
        return portal && portal->RaceDefinition() == race->RaceDefinition &&
               std::ranges::count(_activePortals, portal, &Binding::Portal) == 0;
    });
    if (free == _portals.end()) return;
    (*free)->Setup(_gameServerClient->GameData(), race, &_carProvider->ActiveCar());
    (*free)->OnPlayClicked.Add([this](const auto& contractRace) { Play(contractRace); });
    _activePortals.push_back({race, *free});
}

void RacePortalManager::Release(const std::function<bool(const ContractRace&)>& isMeant) {
    std::erase_if(_activePortals, [&](const Binding& binding) {
        if (!isMeant(*binding.Race)) return false;
        binding.Portal->CleanUp();
        return true;
    });
}

void RacePortalManager::Play(const Ref<ContractRace>& contractRace) {
    [](this auto, Ref<ContractRace> race, Ref<GameServerClient> client, Ref<CarManager> car, ProceedTcs proceed,
       CancelToken ct) -> Task<> {
        const auto brake = car->HoldBrake();
        const auto approval = co_await UiHelper::AttemptOrReject(
            TransactionPreApprovalHandler::Create(*client, race->EntryCost()).Run(ct), proceed);
        if (approval && (*approval)->MayProceed()) proceed.TrySet(RaceNavReq::ForContractRace(race));
    }(contractRace, _gameServerClient, &_carProvider->ActiveCar(), _proceedTcs, _cts.Token())
                              .Forget();
}
