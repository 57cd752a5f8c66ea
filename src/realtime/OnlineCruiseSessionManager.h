// Driving online: sends what the player's car does to the others of a cruise, and shows their cars. With this object
// they are gone, the cruise is left and the recording ends.
#pragma once
#include "cars/CarManager.h"
#include "realtime/OnlineCruiseLobby.h"
#include "realtime/StreamedCarManager.h"

class ArrivalPlace;

class OnlineCruiseSessionManager final : public Object {
public:
    OnlineCruiseSessionManager(std::string displayName, LobbyConnectionParams connectionParams, CarBuild carBuild,
                               const Ref<CarManager>& carManager, OnlineCruiseClient& cruiseClient);
    ~OnlineCruiseSessionManager() override;

    Event<Uuid> CheatsDetectedForAccountId;  // once for each account
    OnlineCruiseLobby& CruiseLobby() const { return *_cruiseLobby; }

    struct MultiplayerCruisePlayerManager {
        OnlineCruisePlayerRef Player;
        Owned<StreamedCarManager> Car;
    };
    using PlayerManagerRef = std::shared_ptr<const MultiplayerCruisePlayerManager>;
    const std::vector<PlayerManagerRef>& PlayerManagers() const { return _playerManagers; }

private:
    void OnPlayerJoined(const OnlineCruisePlayerRef& player);
    void OnPlayerLeft(const OnlineCruisePlayerRef& player);
    void CheckForCheats(const Uuid& accountId, const StreamedCarManager& car);

    // They end in the opposite order.
    std::unique_ptr<const ArrivalPlace> _arrivalPlace;
    Scope _recording;
    Owned<OnlineCruiseLobby> _cruiseLobby;
    std::vector<PlayerManagerRef> _playerManagers;
    std::vector<Uuid> _playersReportedAsCheaters;
};
