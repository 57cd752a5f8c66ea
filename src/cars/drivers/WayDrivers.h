// Drivers that follow a way with a gamepad: a stick and two triggers.
#pragma once
#include "cars/CarManager.h"
#include "engine/data/Spline.h"

class WayDriver : public ICarInputGenerator {
public:
    WayDriver(const CarManager& car, Spline way) : _car(car), _way(std::move(way)) {}
    int Priority() const override { return 1; }  // in place of what the player does
    float Along() const { return _along; }       // metres, over all laps
    bool HasArrived() const { return _along > _way.Length() - 8; }

    // What was reached at each metre: speeds, or points. Who has driven well can be told to do only a share of it.
    const std::vector<float>& Reached() const { return _reached; }
    void HoldBack(std::vector<float> best, float share) {
        _best = std::move(best);
        _share = share;
    }

protected:
    // The signed angle in degrees from a direction to the place ahead.
    float AngleTo(float ahead, Vec3 from) const;
    Vec3 At(float along) const;
    void FindPlace();
    void Note(float reached);
    float Limit() const;  // of what it notes
    // As fast as the bends allow, with nitro where the road is free. Turns round where the way does.
    CarInput Race(const CarSimulator::State& state, float limit);
    // Metres per second, by what holds the car in bends and what slows it down.
    float AllowedSpeed(float speed, float grip, float braking) const;
    float BendWithin(float distance) const;                 // how far the way turns, in degrees, positive right
    static float CurvatureTo(float distance, float angle);  // of the bend to a place there, positive right
    static float SpeedFor(float curvature);
    CarInput Hold(float stick, float speed, float allowed, bool handbrake);  // the stick from -1, left, to 1

    const CarManager& _car;

private:
    static constexpr float Grip = 14;  // metres per second squared

    const Spline _way;
    float _along = 0;
    int _stick = 0, _pedals = 0;  // levels: 15 is full right or throttle, -15 full left or brake
    std::vector<float> _reached, _best;
    float _share = 1;
};

class RacingDriver final : public WayDriver {
public:
    using WayDriver::WayDriver;
    CarInput GenerateFrameInput(const CarSimulator& simulator, const CarInput&) override;
};

// Holds one slide all the way, and stops sliding while it has more points than it should.
class SlidingDriver final : public WayDriver {
public:
    using WayDriver::WayDriver;
    std::function<float()> Points = [] { return 0.0f; };
    CarInput GenerateFrameInput(const CarSimulator& simulator, const CarInput&) override;

private:
    CarInput Slide(const BodySimulatorState& body, float speed, float allowed);

    bool _slides = false;
    int _side = 1;  // to which the nose points: 1 right, -1 left
    int _handbrakeFrames = 0;
    float _least = 0;  // degrees that it slides at least
    float _slip = 0;
};
