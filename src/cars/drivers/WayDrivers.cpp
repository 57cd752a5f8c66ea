#include "cars/drivers/WayDrivers.h"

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

// Degrees a second with the stick all the way.
static float TurnedByStick(float speed) {
    static const RangeCurve overKmh(Curve::Straight({{0, 0}, {30, 75}, {55, 80}, {90, 53}, {120, 35}, {200, 19}}));
    return overKmh.Evaluate(speed * 3.6f);
}

// So that it can still brake for every bend that it sees.
float WayDriver::AllowedSpeed(float speed, float grip, float braking) const {
    constexpr float gravity = 9.81f;
    const float height = At(_along).y;
    float allowed = 200;
    for (float ahead = 5; ahead < 20 + speed * speed / 20; ahead += 2) {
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

float WayDriver::CurvatureTo(float distance, float angle) {
    return 2 * std::sin(glm::radians(std::clamp(angle, -90.0f, 90.0f))) / distance;
}

float WayDriver::SpeedFor(float curvature) { return std::sqrt(Grip / std::abs(curvature)); }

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

// The stick, or both triggers, in levels from -15 to 15. They stay where they are until another level is clearly
// nearer, or they would tremble between two.
static int Move(int level, float share) {
    constexpr float clearly = 0.8f;
    const float wanted = std::clamp(share, -1.0f, 1.0f) * 15;
    return std::abs(wanted - float(level)) > clearly ? int(std::lround(wanted)) : level;
}

// Full throttle up to the allowed speed, and above it what holds the car there. Who only rolls begins to brake where it
// is worth it, or the lamps would flicker.
CarInput WayDriver::Hold(float stick, float speed, float allowed, bool handbrake) {
    constexpr float near = 3;  // metres per second
    constexpr float worthBraking = 0.3f;
    const float pedals = 1 - (speed - allowed) / near;
    _stick = Move(_stick, stick);
    _pedals = Move(_pedals, _pedals < 0 || pedals < -worthBraking ? pedals : std::max(pedals, 0.0f));
    CarInput input;
    input.Left = SmoothInput::FromNybble(std::max(-_stick, 0));
    input.Right = SmoothInput::FromNybble(std::max(_stick, 0));
    input.Acceleration = SmoothInput::FromNybble(std::max(_pedals, 0));
    input.Brake = SmoothInput::FromNybble(std::max(-_pedals, 0));
    input.Handbrake = handbrake;
    return input;
}

CarInput WayDriver::Race(const CarSimulator::State& state, float limit) {
    const auto& [synced, dynamic] = state.Body;
    const float speed = std::max(dynamic.Speed / 3.6f, 1.0f);  // who stands steers, too
    const float sight = 6 + speed * 0.35f;
    const float angle = AngleTo(sight, _car.Rigidbody().Rotation() * Forward);
    const float curvature = CurvatureTo(sight, angle);
    constexpr float lost = 18;  // a slide ends when its driver lets go
    const float stick =
        synced.Drifting && std::abs(angle) < lost ? 0 : glm::degrees(speed * curvature) / TurnedByStick(speed);
    constexpr float braking = 9, pivot = 9, freeRoad = 20;
    const float allowed = std::min({AllowedSpeed(speed, Grip, braking), SpeedFor(curvature), limit});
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
        _slides = isDrifting || _handbrakeFrames > 0;
        if (hasEnough) _least = 0;  // slides on only as far as the bend needs it, and soon no more
    } else if (!isDrifting && !hasEnough && speed > std::min(fastEnough, allowed - 1)) {
        _side = BendWithin(speed * 2) > 0 ? 1 : -1;
        _slides = true;
        _handbrakeFrames = 16;
        _least = 16;
    }
    return _slides ? Slide(state.Body, speed, allowed) : Race(state, allowed);
}

CarInput SlidingDriver::Slide(const BodySimulatorState& body, float speed, float allowed) {
    const float sight = 4 + speed * 0.64f;
    const float angle = AngleTo(sight, _car.Rigidbody().Velocity());
    if (std::abs(angle) > 2 && _handbrakeFrames == 0) _side = angle > 0 ? 1 : -1;
    // What turns a sliding car is that it stands across its way.
    const float curvature = CurvatureTo(sight, angle);
    const float across = speed * speed * curvature * float(_side) / (speed + 8);
    const float needed = glm::degrees(std::asin(std::clamp(across, 0.0f, 0.75f)));
    const float wanted = std::max(needed, _least) * float(_side);
    const float slip = -body.Dynamic.DriftAngle;  // positive: the nose points right of the way it goes
    const float slipAhead = slip + (slip - std::exchange(_slip, slip)) * 8;
    constexpr float allTheWay = 12;  // degrees
    const float stick = _handbrakeFrames > 0 ? float(_side) : (wanted - slipAhead) / allTheWay;
    _handbrakeFrames = std::max(_handbrakeFrames - 1, 0);
    return Hold(stick, speed, std::min(allowed, SpeedFor(curvature)), _handbrakeFrames > 6);
}
