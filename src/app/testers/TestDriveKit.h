// What the testers share.
#pragma once
#include <functional>

#include "cars/CarManager.h"

namespace TestDriveKit {
// A chase camera, the driving display and the player's keys, stick or fingers for a car.
void GiveToPlayer(CarManager& car);
// The display comes with a feature above, which fills this in before the game begins.
inline std::function<void(CarManager& car)> ShowDrivingDisplay;
// Likewise: a second car that drives what the player's does, as other players see it.
inline std::function<Task<>(Ref<CarManager> playerCar, CarBuild carBuild, CancelToken ct)> StreamCopy;
// What recordings cost to keep.
void LogReplaySize(std::string_view serialiser, std::size_t bytes, double seconds);
}  // namespace TestDriveKit
