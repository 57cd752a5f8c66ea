// Brings a car back that cannot go on by itself: it has fallen below the ground, hangs on something without a wheel on
// the road, or is shut in by what it touches. It goes on where it last drove freely; if that does not help, at the
// place before.
#pragma once
#include <optional>
#include <vector>

#include "cars/simulation/SimulatorStates.h"
#include "foundation/PosAndRot.h"

class RigidBody;

class Rescue {
public:
    void Remember(const PosAndRot& place);
    // After each step. Nothing, as long as the car gets on by itself.
    std::optional<PosAndRot> Watch(const CarSimulatorState& car, const RigidBody& body);

private:
    bool IsLost(const CarSimulatorState& car, const RigidBody& body);

    std::vector<PosAndRot> _places;  // the last one last
    float _sinceWall = 0;            // all three in seconds
    float _hanging = 0, _shutIn = 0;
    Vec3 _shutInAt{0};
};
