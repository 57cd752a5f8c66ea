/*
 * Turns the touches of the last step into a push that swings the nose free. Touch gathers them,
 * Update chooses a side and holds on to it, and Steering weakens steering towards a side touched
 * just now. Push comes after Update, because it empties what Touch has gathered.
 */
#include "cars/simulation/ObstacleRelease.h"

#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "foundation/MathUtility.h"

void ObstacleRelease::Touch(const ContactPoint& point, const RigidBody& car, Vec3 half,
                            const ObstacleReleaseTuning& tuning) {
    const Quat toCar = glm::conjugate(car.Rotation());
    const Vec3 place = toCar * (point.position - car.Position()), normal = toCar * point.normal;
    const float aside = std::clamp(place.x / half.x, -1.0f, 1.0f);
    // Index 0 is left and 1 is right; a touch near the middle counts for neither side.
    if (std::abs(aside) > tuning.MiddleOfNose) _sinceTouch[aside > 0] = 0;
    // Forward is positive z here, so a wall straight ahead, with a normal of z = -1, gives 1, and
    // one alongside gives 0 and is no obstacle.
    const float headOn = -normal.z;
    if (place.z <= 0 || headOn <= 0) return;
    _share = std::max(_share, tuning.ShareOverHeadOn.Evaluate(headOn));
    _weights += headOn;
    _aside += headOn * aside;
}

void ObstacleRelease::Update(const ObstacleReleaseTuning& tuning, float speed, float steering, float yawRate) {
    const float step = Time::DeltaTime();
    for (auto& since : _sinceTouch) since += step;
    const bool isBlocked = _weights > 0;
    _free = isBlocked ? 0 : _free + step;
    // The chosen way outlasts short gaps between touches, so that a car bouncing against an
    // obstacle does not choose anew each time.
    if (_free > tuning.TimeToForget || speed > tuning.FreeSpeed) _way = 0;
    if (!isBlocked) return;
    if (_way == 0) {
        const float aside = _aside / _weights;
        // An obstacle at 0.5, outside the middle, gives -0.5 and so a turn to the left. In the
        // middle the present rotation decides, then the steering; with neither, the result is 0
        // and the way is left.
        const float away = std::abs(aside) > tuning.MiddleOfNose ? -aside : yawRate != 0 ? yawRate : steering;
        _way = away > 0 ? 1 : -1;
        _blocked = 0;
    }
    // Turning the chosen way at less than a tenth of the wanted rate counts as stuck; a single
    // faster step starts the time again.
    _blocked = yawRate * float(_way) < tuning.TurnRate * 0.1f ? _blocked + step : 0;
    if (_blocked > tuning.TimeToTryOtherWay) _way = -_way, _blocked = 0;
}

float ObstacleRelease::Steering(const ObstacleReleaseTuning& tuning, float steering, float speed) const {
    const bool isIntoTouched = steering != 0 && _sinceTouch[steering > 0] < tuning.TimeOfSteeringLoss;
    return isIntoTouched ? steering * tuning.SteeringIntoTouchedOverSpeed.Evaluate(std::abs(speed)) : steering;
}

void ObstacleRelease::Push(const ObstacleReleaseTuning& tuning, RigidBody& car, float speed, float throttle) {
    // The share is taken out even when no push follows, so that old touches do not act in a later
    // step.
    const float share = std::exchange(_share, 0.0f) * tuning.ForceOverSpeed.Evaluate(std::abs(speed)) * throttle;
    _weights = _aside = 0;
    if (share <= 0) return;
    const Vec3 up = car.Rotation() * Up, right = car.Rotation() * Right;
    // Both pushes aim at a target rate: with 2 wanted and 1.5 reached only 0.5 is left, and beyond
    // the target the sign turns and slows the car down.
    const float turn = tuning.TurnRate * float(_way) - glm::dot(car.AngularVelocity(), up);
    const float slide = tuning.SlideSpeed * float(_way) - glm::dot(car.Velocity(), right);
    car.AddTorque(up * (turn * tuning.TurnGain * share), ForceMode::Acceleration);
    car.AddForce(right * (slide * tuning.SlideGain * share), ForceMode::Acceleration);
}
