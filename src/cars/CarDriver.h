// Who drives a car.
#pragma once
#include <memory>

#include "foundation/Uuid.h"
#include "model/PlayerMetadata.h"

class CarDriver {
public:
    CarDriver(Uuid accountId, std::string username, Flair flairs, bool isLocalPlayer)
        : AccountId(std::move(accountId)),
          Username(std::move(username)),
          Flairs(std::move(flairs)),
          IsLocalPlayer(isLocalPlayer) {}

    Uuid AccountId;
    bool Connected = true;  // lobbies clear it when the member leaves
    std::string Username;
    Flair Flairs;
    bool IsLocalPlayer;

    static std::shared_ptr<CarDriver> Create(Uuid accountId, std::string username, Flair flair, bool isLocalPlayer) {
        return std::make_shared<CarDriver>(std::move(accountId), std::move(username), std::move(flair), isLocalPlayer);
    }
    // A new one each time: local, without an account.
    static std::shared_ptr<CarDriver> Default() { return Create({}, "Driver", Flair::None, true); }
};
