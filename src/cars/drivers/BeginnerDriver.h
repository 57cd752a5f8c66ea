// Drives as many do for the first time: holds the throttle, steers late and too long, and thinks neither of the brakes
// nor of reverse.
#pragma once
#include <deque>
#include <random>

#include "cars/drivers/WayDrivers.h"

class BeginnerDriver final : public WayDriver {
public:
    BeginnerDriver(const CarManager& car, const Spline& way, std::uint32_t seed) : WayDriver(car, way), _chance(seed) {}
    CarInput GenerateFrameInput(const CarSimulator& simulator, const CarInput&) override;

private:
    Vec3 Target(float speed) const;

    std::minstd_rand _chance;
    int _frames = 0;
    float _aside = 0;  // metres that it aims beside its lane
    std::deque<int> _decided = std::deque<int>(20, 0);
};
