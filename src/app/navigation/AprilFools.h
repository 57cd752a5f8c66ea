// The drive with a car that isn't the player's: in season a zone of a district lends one, built at random. It ends with
// the stay in that district.
#pragma once
#include <optional>

#include "foundation/PosAndRot.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"

class AprilFools {
public:
    enum class DriveMode {
        Stock,  // low, and with every upgrade that shows
        Modded  // with whatever fits the car
    };

    static inline DriveMode SelectedDriveMode = DriveMode::Stock;
    static inline Ref<CarDefinition> SelectedCar;
    static inline bool HasSpawn = false;  // whether the next district begins there
    static inline PosAndRot Spawn;

    static bool HasCar() { return bool(SelectedCar); }
    static std::optional<CarBuild> GenerateRandomBuild();  // none without a car
};
