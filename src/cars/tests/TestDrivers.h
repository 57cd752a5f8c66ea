// Drivers that follow a way with the keys of a keyboard. They react 0.12 s late, as people do.
#pragma once
#include <deque>

#include "cars/tests/TestDrive.h"
#include "engine/data/Spline.h"

class WayDriver : public ICarInputGenerator {
public:
    WayDriver(const CarManager& car, const Spline& way) : _car(car), _way(way) {}
    int Priority() const override { return 0; }
    float Along() const { return _along; }  // metres
    bool HasArrived() const { return _along > _way.Length() - 8; }

protected:
    // The signed angle in degrees from a direction to the place ahead.
    float AngleTo(float ahead, Vec3 from) const;
    Vec3 At(float along) const;
    void FindPlace();
    int Late(int decision);  // what was decided a moment ago

    const CarManager& _car;
    const Spline& _way;

private:
    float _along = 0;
    std::deque<int> _decided = std::deque<int>(7, 0);
};

// As fast as the bends allow.
class RacingDriver final : public WayDriver {
public:
    using WayDriver::WayDriver;
    CarInput GenerateFrameInput(const CarSimulator& simulator, const CarInput&) override;

private:
    float AllowedSpeed(float speed) const;
};

// Sideways all the way.
class SlidingDriver final : public WayDriver {
public:
    using WayDriver::WayDriver;
    CarInput GenerateFrameInput(const CarSimulator& simulator, const CarInput&) override;

private:
    static constexpr float Speed = 70;  // km/h
    float _slip = 0;
    int _handbrakeFrames = 0;
};
