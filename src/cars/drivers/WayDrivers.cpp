#include "cars/drivers/WayDrivers.h"

#include "foundation/VectorUtility.h"

Vec3 WayDriver::At(float along) const {
    const float share = along / _way.Length();
    return _way.Evaluate(_way.IsClosed() ? share - std::floor(share) : std::clamp(share, 0.0f, 1.0f)).position;
}

float WayDriver::AngleTo(float ahead, Vec3 from) const {
    const Vec3 target = At(_along + ahead) - _car.Rigidbody().Position();
    return SignedAngle(VectorUtility::ZeroY(from), VectorUtility::ZeroY(target), Up);
}

void WayDriver::FindPlace() {
    const Vec3 position = _car.Rigidbody().Position();
    while ((_way.IsClosed() || _along < _way.Length()) &&
           glm::distance(At(_along + 1), position) < glm::distance(At(_along), position))
        ++_along;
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

// So that it can still brake for every bend that it sees.
float WayDriver::AllowedSpeed(float speed) const {
    constexpr float grip = 14, braking = 13;  // metres per second squared
    float allowed = 200;
    for (float ahead = 5; ahead < 20 + speed * speed / 20; ahead += 6) {
        const Vec3 a = At(Along() + ahead), b = At(Along() + ahead + 8), c = At(Along() + ahead + 16);
        const float turn =
            glm::radians(std::abs(SignedAngle(VectorUtility::ZeroY(b - a), VectorUtility::ZeroY(c - b), Up)));
        const float radius = turn > 0.01f ? 8 / turn : 10'000;
        allowed = std::min(allowed, std::sqrt(grip * radius + 2 * braking * ahead));
    }
    return allowed;
}

CarInput WayDriver::Race(const CarSimulator::State& state, float limit) {
    const float speed = std::max(state.Body.Dynamic.Speed / 3.6f, 0.0f);
    const float angle = AngleTo(6 + speed * 0.35f, _car.Rigidbody().Rotation() * Forward);
    const int steer = Late(angle > 1.5f ? 1 : angle < -1.5f ? -1 : 0);
    constexpr float freeRoad = 20;
    const float allowed = std::min(AllowedSpeed(speed), limit);
    CarInput input;
    input.Left = SmoothInput::FromBool(steer < 0);
    input.Right = SmoothInput::FromBool(steer > 0);
    input.Acceleration = SmoothInput::FromBool(speed < allowed);
    input.Brake = SmoothInput::FromBool(speed > allowed + 2);
    input.TriggerNitro = speed + freeRoad < allowed && state.Body.Dynamic.NitroChargeAmount.Is100PercentOrMore();
    return input;
}

CarInput RacingDriver::GenerateFrameInput(const CarSimulator& simulator, const CarInput&) {
    FindPlace();
    const auto state = simulator.GetState();
    Note(state.Body.Dynamic.Speed / 3.6f);
    constexpr float crawl = 5;  // or it would never leave its start
    return Race(state, std::max(Limit(), crawl));
}

CarInput SlidingDriver::GenerateFrameInput(const CarSimulator& simulator, const CarInput&) {
    FindPlace();
    const float points = Points();
    Note(points);
    if (points > Limit()) return Race(simulator.GetState(), Speed / 3.6f);
    const auto& state = simulator.Body().GetState();
    const auto& body = _car.Rigidbody();
    const float speed = std::max(state.Dynamic.Speed / 3.6f, 1.0f);
    const float angle = AngleTo(4 + speed * 0.55f, body.Velocity());
    const float slip = -state.Dynamic.DriftAngle;  // positive: the nose points right of the way it goes
    const float slipAhead = slip + (slip - std::exchange(_slip, slip)) * 60 * 0.2f;
    // The wider the slide, the tighter the bend.
    const float side = std::abs(angle) > 1 ? angle : slip;
    const float wanted = std::clamp(angle * 2.2f + std::copysign(14.0f, side), -48.0f, 48.0f);
    const int steer = Late(slipAhead < wanted - 3 ? 1 : slipAhead > wanted + 3 ? -1 : 0);

    if (!state.Synced.Drifting && _handbrakeFrames == 0 && std::abs(angle) > 2) _handbrakeFrames = 20;
    _handbrakeFrames = std::max(_handbrakeFrames - 1, 0);
    CarInput input;
    input.Handbrake = _handbrakeFrames > 6;
    input.Left = SmoothInput::FromBool(steer < 0);
    input.Right = SmoothInput::FromBool(steer > 0);
    input.Acceleration = SmoothInput::FromBool(state.Dynamic.Speed < Speed);
    return input;
}
