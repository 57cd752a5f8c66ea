// The four wheels of a car, as its parts ask for them.
#pragma once
#include <array>
#include <stdexcept>

#include "cars/simulation/SimulatorStates.h"

// In the order of WheelIdentifier.
using WheelStates = std::array<WheelSimulatorState, 4>;

class WheelStateUtility {
public:
    static int GetGroundedWheelCount(const WheelStates& wheels) {
        int count = 0;
        for (const auto& wheel : wheels) count += wheel.Synced.Grounded;
        return count;
    }
    // The other one on the same axle.
    static const WheelSimulatorState& GetOppositeWheelState(WheelIdentifier identifier, const WheelStates& wheels) {
        if (identifier < WheelIdentifier::FrontLeft || identifier > WheelIdentifier::RearRight)
            throw std::out_of_range("identifier");
        return wheels[std::size_t(identifier) ^ 1];
    }
};
