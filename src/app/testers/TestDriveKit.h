// What the testers share.
#pragma once
#include "cars/CarManager.h"

namespace TestDriveKit {
// A chase camera and the player's keys, stick or fingers for a car.
void GiveToPlayer(CarManager& car);
// What recordings cost to keep.
void LogReplaySize(std::string_view serialiser, std::size_t bytes, double seconds);
}  // namespace TestDriveKit
