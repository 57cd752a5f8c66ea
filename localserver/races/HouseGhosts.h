// Drivers of the house: without them nobody would have an opponent on a new server. They are driven while the content
// is cooked and lie in the pack, each as the JSON of one `HouseGhost`: "ghosts/race_tidewall_dash/Quillan/nibbet".
#pragma once
#include "cars/replay/CarReplay.h"
#include "gamedata/cars/CarDefinition.h"
#include "model/player/RaceOpponent.h"

struct Ghost;
struct Service;

struct HouseGhost {
    static constexpr std::string_view Folder = "ghosts/";

    std::string Driver;
    Ref<::RaceDefinition> RaceDefinition;
    Ref<::CarDefinition> CarDefinition;  // in the driver's HouseLivery
    bool HasAllUpgrades = false;         // else as it leaves the factory
    float BestValue = 0;                 // as well as the house can drive that car there
    float ScoringValue = 0, FinishLineCrossedAt = 0;
    ::StartLinePosition StartLinePosition = ::StartLinePosition::Right;
    CarReplay Replay;
    FIELDS(HouseGhost, Driver, RaceDefinition, CarDefinition, HasAllUpgrades, BestValue, ScoringValue,
           FinishLineCrossedAt, StartLinePosition, Replay)

    CarBuild Build() const;
    static std::string KeyOf(std::string_view race, std::string_view driver, std::string_view car) {
        return fmt::format("{}{}/{}/{}", Folder, race, driver, car);
    }
};

// Takes those of the pack in the place of the ones from before, where they differ.
void WelcomeHouseGhosts(Service& service);
// There are hundreds: the drive itself is unpacked when somebody meets it.
void UnpackDriveOf(const Ghost& ghost, const Service& service);
