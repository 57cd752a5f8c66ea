/*
 * Binds portals to the open races of the followed contracts and turns a press on play into a paid
 * entry. Portals hide while a challenge attempt begins or runs, which is why the start and end of
 * attempts refresh them too. Once entry is granted, the navigation request goes into the shared
 * completion source.
 */
#include "challenges/RacePortalManager.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/RacePortal.h"
#include "contracts/RaceEntry.h"
#include "shell/UiHelper.h"

RacePortalManager::RacePortalManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                                     std::shared_ptr<const ICarProvider> carProvider,
                                     const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager,
                                     bool disableAll)
    : _proceedTcs(std::move(proceedTcs)),
      _gameServerClient(gameServerClient),
      _carProvider(std::move(carProvider)),
      _challengeGameplayProcessManager(challengeGameplayProcessManager) {
    FindPlaces();
    if (!disableAll) FollowContracts(_gameServerClient->GameData().Player());
    const auto refresh = [this](auto&&) { Refresh(); };
    _attemptStarted = _challengeGameplayProcessManager->OnChallengeAttemptStarted.Subscribe(refresh);
    _attemptEnded = _challengeGameplayProcessManager->OnChallengeAttemptEnded.Subscribe(refresh);
}

RacePortalManager::~RacePortalManager() { ReleaseAll(); }

std::vector<Ref<RacePortal>> RacePortalManager::ActivePortals() const {
    std::vector<Ref<RacePortal>> portals;
    // A place may be gone with its district while its binding remains, so entries can be empty.
    for (const auto& binding : Bindings()) portals.push_back(binding.Place);
    return portals;
}

void RacePortalManager::SetUp(Binding& binding) {
    // The portal measures the distance to the car that is active at this moment, so there must be
    // one.
    binding.Place->Setup(_gameServerClient, binding.Activity, &_carProvider->ActiveCar());
    binding.Listeners.push_back(binding.Place->OnPlayClicked.Subscribe([this](const auto& race) { Play(race); }));
}

void RacePortalManager::ShowPlaces() {
    for (const auto& binding : Bindings())
        if (binding.Place) binding.Place->SetVisibility(!_challengeGameplayProcessManager->HasActiveChallengeAttempt());
}

void RacePortalManager::Play(const Ref<ContractRace>& contractRace) {
    // The coroutine outlives this call, so it captures nothing and takes all it needs as
    // parameters by value. Its token comes from the manager's own source.
    [](this auto, Ref<ContractRace> race, Ref<GameServerClient> client, Ref<CarManager> car, ProceedTcs proceed,
       CancelToken ct) -> Task<> {
        // Held until the coroutine ends, so the car stays braked while the entry is being asked
        // for.
        const auto brake = car->HoldBrake();
        const auto mayEnter = co_await UiHelper::AttemptOrReject(AskForRaceEntry(client, race, ct), proceed);
        // The answer can be missing as well as false; either way the cruise goes on.
        if (mayEnter && *mayEnter) proceed.TrySet(RaceNavReq::ForContractRace(race));
    }(contractRace, _gameServerClient, &_carProvider->ActiveCar(), _proceedTcs, _cts.Token())
                              .Forget();
}
