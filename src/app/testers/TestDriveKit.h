// What the testers share.
#pragma once
#include "cars/CarManager.h"
#include "foundation/FilledInAbove.h"

namespace TestDriveKit {
// A chase camera, the driving display and the player's keys, stick or fingers for a car.
void GiveToPlayer(CarManager& car);
struct Features : FilledInAbove<Features> {
    std::function<void(CarManager& car)> ShowDrivingDisplay;
    // A second car drives what the player's does, as other players see it.
    std::function<Task<>(Ref<CarManager> playerCar, CarBuild carBuild, CancelToken ct)> StreamCopy;
};
// What recordings cost to keep.
void LogReplaySize(std::string_view serialiser, std::size_t bytes, double seconds);
}  // namespace TestDriveKit
