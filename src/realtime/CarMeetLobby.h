// The players who stand at the same dealer or market and see each other's cars. They stay the same objects after a
// break of the connection.
#pragma once
#include "realtime/Lobby.h"

class CarMeetLobby final : public Lobby<CarMeetPlayer> {
public:
    CarMeetLobby(LobbyClients clients, std::string displayName, std::string category, CarBuild carBuild);

    bool HasCarMeetId() const { return !Uuid::IsNullOrEmpty(_id); }
    Task<> UpdateCarBuild(CarBuild carBuild);  // shows the others what the player's car looks like now

private:
    Task<> Join() override;
    Task<> SayGoodbye(Uuid id) override;
    std::string_view Place() const override { return "car meet"; }
    bool StaysTheSame(CarMeetPlayer& player, const CarBuild& build) override;
    bool HasJoined() const override { return _isThere; }
    bool CanChat(std::string_view what) const override;
    Task<> ShowCarBuild();
    std::vector<Subscription> Listen(const Uuid& id);

    const std::string _category;
    bool _isThere = true;  // as far as the last attempt tells
};

class CarMeetClient final : public Object {
public:
    explicit CarMeetClient(LobbyClients clients) : _clients(std::move(clients)) {}
    Owned<CarMeetLobby> JoinCarMeet(std::string displayName, std::string category, CarBuild carBuild) {
        return MakeOwned<CarMeetLobby>(_clients, std::move(displayName), std::move(category), std::move(carBuild));
    }

private:
    const LobbyClients _clients;
};
