/*
 * Keeps a trail of up to sixteen places and names the latest one when the car is lost. Watch has
 * to run once per step, since its timers grow by the length of a step. It only returns the place;
 * moving the car there is up to the caller.
 */
#include "cars/simulation/Rescue.h"

#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"

void Rescue::Remember(const PosAndRot& place) {
    constexpr std::size_t most = 16;
    constexpr float near = 100;  // metres; who is put somewhere else does not come back from there
    if (!_places.empty() && glm::distance(_places.back().Position, place.Position) > near) _places.clear();
    if (_places.size() == most) _places.erase(_places.begin());
    _places.push_back(place);
}

static bool IsOnGround(const CarSimulatorState& car) {
    return car.FrontLeftWheel.Synced.Grounded && car.FrontRightWheel.Synced.Grounded &&
           car.RearLeftWheel.Synced.Grounded && car.RearRightWheel.Synced.Grounded;
}

bool Rescue::IsLost(const CarSimulatorState& car, const RigidBody& body) {
    constexpr float deepestFall = 35, still = 1;      // metres per second; no jump is so high
    constexpr float room = 2.5f;                      // metres
    constexpr float longestHang = 2, longestTry = 6;  // seconds
    const float step = Time::DeltaTime();
    const auto& input = car.Body.Dynamic.Input;
    // Only a car that wants to move and has touched a wall within the last second can be shut in;
    // one parked at a wall is not lost.
    const bool tries = _sinceWall < 1 && (input.IsAccelerating() || input.IsReversing());
    _hanging = !car.Body.Synced.Grounded && glm::length(body.Velocity()) < still ? _hanging + step : 0;
    // Getting more than 2.5 metres away from where the attempt began starts it anew. Rocking to
    // and fro within that distance does not, so it still adds up to the six seconds.
    if (!tries || glm::distance(body.Position(), _shutInAt) > room) {
        _shutIn = 0;
        _shutInAt = body.Position();
    }
    _shutIn += step;
    return body.Velocity().y < -deepestFall || _hanging > longestHang || _shutIn > longestTry;
}

std::optional<PosAndRot> Rescue::Watch(const CarSimulatorState& car, const RigidBody& body) {
    constexpr float speed = 20, spacing = 10;  // km/h, metres
    const bool touchesWall = (LayerMask(car.Body.Synced.CollisionLayers) & MaskOf(Layer::Wall)) != 0;
    _sinceWall = touchesWall ? 0 : _sinceWall + Time::DeltaTime();
    if (IsLost(car, body) && !_places.empty()) {
        // Without this the times already reached could make the car count as lost again in the
        // next step.
        _hanging = _shutIn = 0;
        const PosAndRot place = _places.back();
        // The place is used up, so that another loss soon after leads to the one before it. The
        // last one stays, so that there is always somewhere to go.
        if (_places.size() > 1) _places.pop_back();
        return place;
    }
    const bool isFree = _sinceWall > 1 && std::abs(car.Body.Dynamic.Speed) > speed;
    // The first place needs no more than four wheels on the ground, so that even a car that has
    // hardly moved has one. Later ones also need a second without a wall, more than 20 km/h in
    // either direction and 10 metres from the last place.
    if (IsOnGround(car) &&
        (_places.empty() || (isFree && glm::distance(body.Position(), _places.back().Position) > spacing)))
        Remember({body.Position(), body.Rotation()});
    return std::nullopt;
}
