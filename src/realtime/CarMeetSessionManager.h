// The cars of others at the same dealer or market, parked where the room has places for them. With this object they are
// gone and the meet is left.
#pragma once
#include "realtime/CarMeetLobby.h"

// A place for another player's car. Those with the same parent are taken in their order.
class CarMeetSpawn final : public Component {
public:
    FIELDS(CarMeetSpawn)
};

class CarMeetSessionManager final : public Object {
public:
    CarMeetSessionManager(std::string displayName, std::string category, CarBuild carBuild, CarMeetClient& client);
    ~CarMeetSessionManager() override;

    ::CarMeetLobby& CarMeetLobby() const { return *_carMeetLobby; }
    void UpdateCarBuild(const CarBuild& carBuild) { _carMeetLobby->UpdateCarBuild(carBuild).Forget(); }

private:
    class CarMeetPlayerManager;
    void OnPlayerJoined(const CarMeetPlayerRef& player);
    Task<> OnPlayerLeft(CarMeetPlayerRef player);
    bool IsFree(const Ref<CarMeetSpawn>& spawn) const;

    std::vector<Ref<CarMeetSpawn>> _carMeetSpawns;
    Owned<::CarMeetLobby> _carMeetLobby;
    std::vector<Owned<CarMeetPlayerManager>> _carMeetPlayerManagers;
};
