/*
 * Joins two streams in an online cruise: the own car is recorded and its chunks go to the lobby,
 * and the chunks of the others drive their cars here. The recorder is attached before the lobby is
 * joined. Each player who joins gets a StreamedCarManager fed by ChunkReceived, and when one
 * leaves, the car drives out its data before it goes.
 */
#include "realtime/OnlineCruiseSessionManager.h"

#include "realtime/streaming/ArrivalPlace.h"
#include "realtime/streaming/RecordingStreamer.h"

OnlineCruiseSessionManager::OnlineCruiseSessionManager(std::string displayName, LobbyConnectionParams connectionParams,
                                                       CarBuild carBuild, const Ref<CarManager>& carManager,
                                                       OnlineCruiseClient& cruiseClient)
    : _arrivalPlace(std::make_unique<const ArrivalPlace>(carManager)) {
    const auto streamer = std::make_shared<RecordingStreamer>(carManager);
    _recording = carManager->RecorderScope(streamer);
    streamer->ChunkGenerated.Add(this, [this](const StreamedRecordingChunk& chunk) {
        // A chunk finished before the lobby is joined is dropped.
        if (_cruiseLobby) _cruiseLobby->BroadcastChunk(chunk).Forget();
    });
    _cruiseLobby = cruiseClient.JoinCruise(std::move(displayName), std::move(connectionParams), std::move(carBuild));
    _cruiseLobby->OnPlayerJoined.Add(this, [this](const auto& player) { OnPlayerJoined(player); });
    _cruiseLobby->OnPlayerLeft.Add(this, [this](const auto& player) { OnPlayerLeft(player); });
}

OnlineCruiseSessionManager::~OnlineCruiseSessionManager() = default;

void OnlineCruiseSessionManager::OnPlayerJoined(const OnlineCruisePlayerRef& player) {
    auto car = MakeOwned<StreamedCarManager>(player->CarDriver, player->CarBuild);
    // The reference is taken before the car moves into its player manager below. It turns null
    // once the car is destroyed, so a late chunk does nothing.
    player->ChunkReceived.Add(
        this, [this, account = player->Player.AccountId, car = Ref(car.get())](const StreamedRecordingChunk& chunk) {
            if (!car) return;
            _arrivalPlace->Hear(account, chunk);
            car->AddChunk(chunk);
            CheckForCheats(account, *car);
        });
    _playerManagers.push_back(std::make_shared<const MultiplayerCruisePlayerManager>(player, std::move(car)));
}

void OnlineCruiseSessionManager::CheckForCheats(const Uuid& accountId, const StreamedCarManager& car) {
    // OnPlayerLeft does not shorten this list, so one who leaves and comes back is not reported
    // twice.
    if (!car.IsCheater() || std::ranges::count(_playersReportedAsCheaters, accountId)) return;
    _playersReportedAsCheaters.push_back(accountId);
    CheatsDetectedForAccountId(accountId);
}

// The car finishes its way, also when the cruise ends meanwhile.
static Task<> LetLeave(OnlineCruiseSessionManager::PlayerManagerRef manager) {
    co_await manager->Car->AnimatedDispose();
}

void OnlineCruiseSessionManager::OnPlayerLeft(const OnlineCruisePlayerRef& player) {
    const auto manager = std::ranges::find(_playerManagers, player, &MultiplayerCruisePlayerManager::Player);
    if (manager == _playerManagers.end()) return;
    // The copied shared pointer keeps the car alive until it has left, though the next line drops
    // it from the list.
    LetLeave(*manager).Forget();
    _playerManagers.erase(manager);
}
