// Drivers of the house: without them nobody would have an opponent on a new server. They are driven while the content
// is cooked and lie in the pack, each as the JSON of one `HouseGhost` whose key begins with "ghosts/".
#pragma once
#include "cars/replay/CarReplay.h"
#include "gamedata/cars/CarDefinition.h"
#include "model/player/RaceOpponent.h"

struct Service;

struct HouseGhost {
    static constexpr std::string_view Folder = "ghosts/";

    std::string Driver;
    Ref<::RaceDefinition> RaceDefinition;
    Ref<::CarDefinition> CarDefinition;  // as it leaves the factory, in the driver's HouseLivery
    float ScoringValue = 0, FinishLineCrossedAt = 0;
    ::StartLinePosition StartLinePosition = ::StartLinePosition::Right;
    CarReplay Replay;
    FIELDS(HouseGhost, Driver, RaceDefinition, CarDefinition, ScoringValue, FinishLineCrossedAt, StartLinePosition,
           Replay)
};

// Takes those of the pack in the place of the ones from before, where they differ.
void WelcomeHouseGhosts(Service& service);
