// The login to the player's progress on this device. Where it was damaged, or does not fit the progress, the player
// gets a new one: the progress is theirs.
#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "gamedata/storage/LocalJsonStorage.h"

struct HomePlayer {
    std::string id, name;
};

struct LostLoginError : std::runtime_error {
    explicit LostLoginError(std::vector<HomePlayer> players)
        : std::runtime_error("The login was damaged"), players(std::move(players)) {}
    std::vector<HomePlayer> players;  // one, who has a new login now; or several, who have to say which one plays
};

class HomeLogin {
public:
    static inline std::string Chosen;  // the id of whoever plays, once they have said so

    // Before the server starts. The game keeps what it knows of a server in a storage that goes by the server's name.
    // Throws LostLoginError: the player has to know.
    static void Check(const std::function<LocalJsonStorage(const std::string& server)>& storageOf);
};
