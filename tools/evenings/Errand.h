// Something that players do on the screens, from the garage on:
//
//   const Errand CollectMission("collects a mission at the board", [](GameServerClient& client) -> Errand::Way {
//       if (...) return {};                              nothing of that kind to do now
//       return [](TestPlayer& player) { player.Tap("Missions"); ... };
//   });
//
// The way may end anywhere: where something goes wrong it breaks off, and the player comes home from there.
#pragma once
#include "start/tests/TestPlayer.h"
#include "tools/evenings/Deed.h"

struct Errand {
    using Way = std::function<void(TestPlayer& player)>;
    using Find = std::function<Way(GameServerClient& client)>;
    Errand(const std::string& name, Find find) { All().emplace(name, std::move(find)); }
    static std::map<std::string, Find>& All() {
        static auto& all = *new std::map<std::string, Find>;
        return all;
    }
};
