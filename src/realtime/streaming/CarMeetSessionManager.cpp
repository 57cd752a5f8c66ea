/*
 * Shows the players of a car meet as parked cars, one to a place. The constructor collects the
 * places, joins the lobby and then listens for players coming and going. Who joins while a place
 * is free gets a CarMeetPlayerManager, which spawns the car there and spawns again when the build
 * changes. When a player leaves, the car fades out first, and the place is free once its manager
 * is erased.
 */
#include "realtime/CarMeetSessionManager.h"

#include "cars/input/InputGenerators.h"
#include "cars/spawning/StationaryCarSpawner.h"
#include "cars/visuals/VisibilityManager.h"
#include "engine/scene/Scenes.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/D.h"

REGISTER_TYPE(CarMeetSpawn);

using VisibilityModes = VisibilityManager::VisibilityModes;

// ------------------------------------------------------------------------------------------------------------- one car

class CarMeetSessionManager::CarMeetPlayerManager final : public Object {
public:
    CarMeetPlayerManager(const Ref<CarMeetSpawn>& assignedSpawn, CarMeetPlayerRef player)
        : AssignedSpawn(assignedSpawn), Player(std::move(player)) {
        _previewCarSpawner->SetDriver(Player->CarDriver);
        _buildChanges = Player->OnBuildChange.Subscribe([this] { FollowBuild().Forget(); });
        FollowBuild().Forget();
    }
    const Ref<CarMeetSpawn> AssignedSpawn;
    const CarMeetPlayerRef Player;

    Task<> FadeOut() {
        // Without the subscription and with the flag cleared, a FollowBuild still under way stops
        // after the car it is spawning.
        _buildChanges = {};
        _hasNewBuild = false;
        if (!_latestVisibilityManager) co_return;
        // A fade-in may be halfway: the car is made fully visible at once, so that the fade starts
        // from there.
        _latestVisibilityManager->SetVisibilityMode(VisibilityModes::Visible);
        _latestVisibilityManager->SnapToVisibility();
        co_await Fade(VisibilityModes::Invisible);
    }

private:
    // A car that is on its way arrives, and the newest follows it: where each change gave up the one before, whoever
    // tries one part after the other would never be seen to change.
    Task<> FollowBuild() {
        _hasNewBuild = true;
        // Only one loop runs. If builds B and C come while A is spawning, both calls just leave
        // the flag set and return, and one more pass takes Player->CarBuild as it is then, which
        // is C. B is not spawned at all.
        if (std::exchange(_isSpawning, true)) co_return;
        while (std::exchange(_hasNewBuild, false)) {
            const auto spawned = SpawnLatestBuild();
            co_await spawned.Ended();
            if (spawned.WasCancelled()) co_return;  // with this object
        }
        _isSpawning = false;
    }
    Task<> SpawnLatestBuild() {
        if (!Player->CarBuild.CarDefinition) co_return;  // the other game may have newer cars
        const auto& place = AssignedSpawn->Owner();
        co_await _previewCarSpawner->SpawnCarWithBuild(Player->CarBuild, true, place.Position(), place.Rotation());
        const auto& car = _previewCarSpawner->GetSpawnedCar();
        _latestVisibilityManager = car ? car->Owner().GetInChildren<VisibilityManager>(true) : nullptr;
        // Only the first car fades in, and it is not waited for, so that a newer build need not
        // wait for the fade. A build without a definition returns above and leaves the flag for
        // the next.
        if (std::exchange(_firstSpawn, false)) FadeIn().Forget();
    }
    Task<> FadeIn() {
        if (!_latestVisibilityManager) co_return;
        _latestVisibilityManager->SetVisibilityMode(VisibilityModes::Invisible);
        _latestVisibilityManager->SnapToVisibility();
        co_await AsyncTaskUtilities::WaitForStableFramerate(DestroyToken());
        co_await Fade(VisibilityModes::Visible);
    }
    Task<> Fade(VisibilityModes mode) {
        // A reference of its own, because a new build may replace _latestVisibilityManager during
        // the wait. If this car is destroyed meanwhile, the reference turns null and the wait
        // ends.
        const auto car = _latestVisibilityManager;
        if (car) car->SetVisibilityMode(mode);
        co_await WaitWhile([car] { return car && car->AnimatingVisibility(); }, DestroyToken());
    }

    Owned<StationaryCarSpawner> _previewCarSpawner = MakeOwned<StationaryCarSpawner>(
        DestroyToken(), StationaryCarSpawner::InputModifiers{std::make_shared<ForceBrakeInputGenerator>(),
                                                             std::make_shared<ForceTurnInputGenerator>()});
    bool _firstSpawn = true, _hasNewBuild = false, _isSpawning = false;
    Ref<VisibilityManager> _latestVisibilityManager;
    Subscription _buildChanges;
};

// ------------------------------------------------------------------------------------------------------------ the meet

CarMeetSessionManager::CarMeetSessionManager(std::string displayName, std::string category, CarBuild carBuild,
                                             CarMeetClient& client) {
    for (auto* spawn : Scenes::FindAll<CarMeetSpawn>(true)) _carMeetSpawns.emplace_back(spawn);
    // Players take the first free place in this order, so the order of the siblings in the scene
    // decides who stands where.
    std::ranges::stable_sort(_carMeetSpawns, {}, [](const auto& spawn) { return spawn->Owner().SiblingIndex(); });
    _carMeetLobby = client.JoinCarMeet(std::move(displayName), std::move(category), std::move(carBuild));
    _carMeetLobby->OnPlayerJoined.Add(this, [this](const auto& player) { OnPlayerJoined(player); });
    _carMeetLobby->OnPlayerLeft.Add(this, [this](const auto& player) { OnPlayerLeft(player).Forget(); });
}
CarMeetSessionManager::~CarMeetSessionManager() = default;

bool CarMeetSessionManager::IsFree(const Ref<CarMeetSpawn>& spawn) const {
    return std::ranges::none_of(_carMeetPlayerManagers, [&](const auto& one) { return one->AssignedSpawn == spawn; });
}

void CarMeetSessionManager::OnPlayerJoined(const CarMeetPlayerRef& player) {
    const auto spawn = std::ranges::find_if(_carMeetSpawns, [this](const auto& place) { return IsFree(place); });
    if (spawn == _carMeetSpawns.end())
        return D::Error("No unallocated spawn found.. can't spawn this player into the car meet..!");
    _carMeetPlayerManagers.push_back(MakeOwned<CarMeetPlayerManager>(*spawn, player));
}

// The place stays taken until the car is gone.
Task<> CarMeetSessionManager::OnPlayerLeft(CarMeetPlayerRef player) {
    const auto isPlayers = [player](const auto& manager) { return manager->Player == player; };
    const auto manager = std::ranges::find_if(_carMeetPlayerManagers, isPlayers);
    if (manager == _carMeetPlayerManagers.end()) co_return;
    co_await Attach((*manager)->FadeOut(), DestroyToken());
    // Searched anew: others may have joined or left during the fade, which can make the iterator
    // from above invalid.
    std::erase_if(_carMeetPlayerManagers, isPlayers);
}
