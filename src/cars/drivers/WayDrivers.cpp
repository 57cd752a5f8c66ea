#include "cars/drivers/WayDrivers.h"

#include <numeric>

#include "foundation/RangeCurve.h"
#include "foundation/VectorUtility.h"

Vec3 WayDriver::At(float along) const {
    const float share = along / _way.Length();
    return _way.Evaluate(_way.IsClosed() ? share - std::floor(share) : std::clamp(share, 0.0f, 1.0f)).position;
}

float WayDriver::AngleTo(float ahead, Vec3 from) const {
    const Vec3 target = At(_along + ahead) - _car.Rigidbody().Position();
    return SignedAngle(VectorUtility::ZeroY(from), VectorUtility::ZeroY(target), Up);
}

// Looks a little ahead: where the way turns back on itself, its next metres lead away from the car.
void WayDriver::FindPlace() {
    constexpr float little = 0.25f;  // whole metres would shake the stick
    const Vec3 position = _car.Rigidbody().Position();
    const auto isNearer = [&](float step) {
        return glm::distance(At(_along + step), position) < glm::distance(At(_along), position);
    };
    while ((_way.IsClosed() || _along < _way.Length()) && (isNearer(little) || isNearer(8))) _along += little;
}

void WayDriver::Note(float reached) {
    while (float(_reached.size()) <= _along) _reached.push_back(reached);
}

float WayDriver::Limit() const {
    if (_best.empty()) return std::numeric_limits<float>::max();
    return _share * _best[std::min(std::size_t(_along), _best.size() - 1)];
}

float WayDriver::Late(float decision) {
    _decided.push_back(decision);
    const float earlier = _decided.front();
    _decided.pop_front();
    return earlier;
}

// Degrees a second with the stick all the way, over km/h. Never none: what is left to turn is divided by it.
static float TurnedByStick(float speed) {
    static const RangeCurve turned(Curve::Straight({{0, 5}, {30, 75}, {55, 80}, {90, 53}, {120, 35}, {200, 19}}));
    return turned.Evaluate(std::abs(speed));
}

// By what was decided and is not steered yet, and by its swing. Who steers for the whole angle until it is gone swings
// from side to side on every straight.
float WayDriver::StillToTurn(float speed) const {
    constexpr float swing = 0.04f;  // seconds
    const float steered = std::accumulate(_decided.begin(), _decided.end(), 0.0f) / 60;
    return steered * TurnedByStick(speed) + glm::degrees(_car.Rigidbody().AngularVelocity().y) * swing;
}

// So that it can still brake for every bend that it sees.
float WayDriver::AllowedSpeed(float speed, float grip, float braking) const {
    constexpr float gravity = 9.81f;
    const float height = At(_along).y;
    float allowed = 200;
    for (float ahead = 5; ahead < 20 + speed * speed / 20; ahead += 6) {
        const Vec3 a = At(_along + ahead), b = At(_along + ahead + 8), c = At(_along + ahead + 16);
        const float turn =
            glm::radians(std::abs(SignedAngle(VectorUtility::ZeroY(b - a), VectorUtility::ZeroY(c - b), Up)));
        const float radius = turn > 0.01f ? 8 / turn : 10'000;
        // Twice the slope: where the road falls away, the wheels are light as well.
        const float slope = 2 * gravity * (a.y - height) / ahead;
        allowed = std::min(allowed, std::sqrt(grip * radius + 2 * std::max(braking + slope, 0.0f) * ahead));
    }
    return allowed;
}

float WayDriver::RadiusTo(float distance, float angle) {
    return distance / 2 / std::sin(glm::radians(std::clamp(std::abs(angle), 1.0f, 90.0f)));
}

float WayDriver::SpeedFor(float radius) { return std::sqrt(Grip * radius); }

float WayDriver::BendWithin(float distance) const {
    const auto heading = [this](float ahead) {
        return VectorUtility::ZeroY(At(_along + ahead + 4) - At(_along + ahead));
    };
    float widest = 0;
    for (float ahead = 8; ahead <= distance; ahead += 8)
        if (const float turn = SignedAngle(heading(0), heading(ahead), Up); std::abs(turn) > std::abs(widest))
            widest = turn;
    return widest;
}

static SmoothInput Level(float share) {
    return SmoothInput::FromNybble(int(std::lround(std::clamp(share, 0.0f, 1.0f) * 15)));
}

// Full throttle up to the allowed speed, and above it what holds the car there. Who has begun to brake goes on until
// the throttle is needed, or the lamps would flicker.
CarInput WayDriver::Hold(float stick, float speed, float allowed, bool handbrake) {
    constexpr float near = 2;  // metres per second
    constexpr float calm = 0.15f, worthBraking = 0.2f, touch = 0.07f;
    _trigger += (std::clamp(1 - (speed - allowed) / near, -1.0f, 1.0f) - _trigger) * calm;
    _brakes = _trigger < (_brakes ? 0 : -worthBraking);
    CarInput input;
    input.Left = Level(-stick);
    input.Right = Level(stick);
    input.Acceleration = Level(_trigger);
    input.Brake = Level(_brakes ? std::max(-_trigger, touch) : 0);
    input.Handbrake = handbrake;
    return input;
}

CarInput WayDriver::Race(const CarSimulator::State& state, float limit) {
    const auto& [synced, dynamic] = state.Body;
    const float speed = std::max(dynamic.Speed / 3.6f, 0.0f);
    const float sight = 6 + speed * 0.35f;
    const float angle = AngleTo(sight, _car.Rigidbody().Rotation() * Forward);
    constexpr float lost = 18;       // a slide ends when its driver lets go
    constexpr float moment = 0.08f;  // in which it would turn by all that is left
    const float left = !synced.Drifting ? angle - StillToTurn(dynamic.Speed) : std::abs(angle) > lost ? angle : 0;
    const float stick = Late(std::clamp(left / (TurnedByStick(dynamic.Speed) * moment), -1.0f, 1.0f));
    constexpr float braking = 9, pivot = 9, freeRoad = 20;
    const float allowed = std::min({AllowedSpeed(speed, Grip, braking), SpeedFor(RadiusTo(sight, angle)), limit});
    auto input = Hold(stick, speed, allowed, std::abs(angle) > 80 && speed > pivot);
    input.TriggerNitro = speed + freeRoad < allowed && dynamic.NitroChargeAmount.Is100PercentOrMore();
    return input;
}

CarInput RacingDriver::GenerateFrameInput(const CarSimulator& simulator, const CarInput&) {
    FindPlace();
    const auto state = simulator.GetState();
    Note(state.Body.Dynamic.Speed / 3.6f);
    // All leave the line alike, and come down to their own speed on the way: weak ones would crawl off it.
    constexpr float crawl = 8, launch = 14;
    const float least = std::clamp(launch * (1.5f - Along() / 100), crawl, launch);
    return Race(state, std::max(Limit(), least));
}

CarInput SlidingDriver::GenerateFrameInput(const CarSimulator& simulator, const CarInput&) {
    FindPlace();
    const float points = Points();
    Note(points);
    const auto state = simulator.GetState();
    const bool isDrifting = state.Body.Synced.Drifting, hasEnough = points > Limit();
    const float speed = std::max(state.Body.Dynamic.Speed / 3.6f, 0.0f);
    constexpr float grip = 11, braking = 6, fastest = 31, fastEnough = 14;
    const float allowed = std::min(AllowedSpeed(speed, grip, braking), fastest);
    if (_slides) {
        _slides = (isDrifting || _handbrakeFrames > 0) && !hasEnough;
    } else if (!isDrifting && !hasEnough && speed > std::min(fastEnough, allowed - 1)) {
        _side = BendWithin(speed * 2) > 0 ? 1 : -1;
        _slides = true;
        _handbrakeFrames = 20;
    }
    return _slides ? Slide(state.Body, speed, allowed) : Race(state, allowed);
}

CarInput SlidingDriver::Slide(const BodySimulatorState& body, float speed, float allowed) {
    const float sight = 4 + speed * 0.64f;
    const float angle = AngleTo(sight, _car.Rigidbody().Velocity());
    if (std::abs(angle) > 2 && _handbrakeFrames == 0) _side = angle > 0 ? 1 : -1;
    // What turns a sliding car is that it stands across its way.
    const float across = speed * speed / RadiusTo(sight, angle) / (speed + 8);
    const float needed = angle * float(_side) > 0 ? glm::degrees(std::asin(std::min(across, 0.75f))) : 0;
    const float wanted = std::max(needed, 16.0f) * float(_side);
    const float slip = -body.Dynamic.DriftAngle;  // positive: the nose points right of the way it goes
    const float slipAhead = slip + (slip - std::exchange(_slip, slip)) * 12;
    constexpr float allTheWay = 12;  // degrees
    const float decided = Late(std::clamp((wanted - slipAhead) / allTheWay, -1.0f, 1.0f));
    _handbrakeFrames = std::max(_handbrakeFrames - 1, 0);
    return Hold(_handbrakeFrames > 0 ? float(_side) : decided, speed,
                std::min(allowed, SpeedFor(RadiusTo(sight, angle))), _handbrakeFrames > 6);
}
