#include "cars/drivers/WayDrivers.h"

#include <numeric>

#include "foundation/RangeCurve.h"
#include "foundation/VectorUtility.h"

int HeldKey::Press(int wanted) {
    if (wanted != _pressed && _frames >= _moment) _pressed = wanted, _frames = 0;
    ++_frames;
    return _pressed;
}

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
    const Vec3 position = _car.Rigidbody().Position();
    const auto isNearer = [&](float step) {
        return glm::distance(At(_along + step), position) < glm::distance(At(_along), position);
    };
    while ((_way.IsClosed() || _along < _way.Length()) && (isNearer(1) || isNearer(8))) ++_along;
}

void WayDriver::Note(float reached) {
    while (float(_reached.size()) <= _along) _reached.push_back(reached);
}

float WayDriver::Limit() const {
    if (_best.empty()) return std::numeric_limits<float>::max();
    return _share * _best[std::min(std::size_t(_along), _best.size() - 1)];
}

int WayDriver::Late(int decision) {
    _decided.push_back(decision);
    const int earlier = _decided.front();
    _decided.pop_front();
    return earlier;
}

// Degrees a second, over km/h.
static float TurnedByKey(float speed) {
    static const RangeCurve turned(Curve::Straight({{0, 0}, {30, 75}, {55, 80}, {90, 53}, {120, 35}, {200, 19}}));
    return turned.Evaluate(std::abs(speed));
}

// By the keys that were decided on and do not press yet, and by its swing. Who steers for the whole angle until it is
// gone swings from side to side on every straight.
float WayDriver::StillToTurn(float speed) const {
    constexpr float swing = 0.04f;  // seconds
    const auto pressed = float(std::accumulate(_decided.begin(), _decided.end(), 0)) / 60;
    return pressed * TurnedByKey(speed) + glm::degrees(_car.Rigidbody().AngularVelocity().y) * swing;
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

// Who has begun to turn goes on until nothing is left, and who drives straight on waits until it is worth a tap.
int WayDriver::Steer(float left, float calm) {
    const float least = left * float(_steering.Pressed()) > 0 ? 0 : calm;
    return Late(_steering.Press(left > least ? 1 : left < -least ? -1 : 0));
}

// Who is on the throttle stays there until the car is too fast, and who has let go until it is too slow.
CarInput WayDriver::Keys(int steer, float speed, float allowed, bool handbrake) {
    constexpr float tooSlow = -0.5f, tooFast = 1.5f, farTooFast = 1.7f;  // metres per second
    const float excess = speed - allowed;
    const bool accelerates = excess < (_pedals.Pressed() > 0 ? tooFast : tooSlow);
    const int pedal = _pedals.Press(excess > farTooFast ? -1 : accelerates ? 1 : 0);
    CarInput input;
    input.Left = SmoothInput::FromBool(steer < 0);
    input.Right = SmoothInput::FromBool(steer > 0);
    input.Acceleration = SmoothInput::FromBool(pedal > 0);
    input.Brake = SmoothInput::FromBool(pedal < 0);
    input.Handbrake = handbrake;
    return input;
}

CarInput WayDriver::Race(const CarSimulator::State& state, float limit) {
    const auto& [synced, dynamic] = state.Body;
    const float speed = std::max(dynamic.Speed / 3.6f, 0.0f);
    const float sight = 6 + speed * 0.35f;
    const float angle = AngleTo(sight, _car.Rigidbody().Rotation() * Forward);
    int steer = 0;
    if (synced.Drifting) {
        constexpr float lost = 18;  // a slide ends when its driver lets go
        steer = Steer(std::abs(angle) > lost ? angle : 0, 0);
    } else {
        constexpr float worthATap = 0.8f;
        const float tap = TurnedByKey(dynamic.Speed) * ShortestTap / 60;
        steer = Steer(angle - StillToTurn(dynamic.Speed), std::max(tap * worthATap, 1.5f));
    }
    constexpr float pivot = 9, freeRoad = 20;
    // Brakes late, but not again for the same bend.
    const float braking = _pedals.Pressed() > 0 ? 12 : 10;
    const float allowed = std::min({AllowedSpeed(speed, Grip, braking), SpeedFor(RadiusTo(sight, angle)), limit});
    auto input = Keys(steer, speed, allowed, std::abs(angle) > 80 && speed > pivot);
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
    const int decided = Steer(wanted - slipAhead, 1);
    _handbrakeFrames = std::max(_handbrakeFrames - 1, 0);
    return Keys(_handbrakeFrames > 0 ? _side : decided, speed, std::min(allowed, SpeedFor(RadiusTo(sight, angle))),
                _handbrakeFrames > 6);
}
