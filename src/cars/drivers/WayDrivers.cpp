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
float WayDriver::AllowedSpeed(float speed, float grip, float braking) const {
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
    constexpr float grip = 14, braking = 11, pivot = 9, freeRoad = 20;
    const float sight = 6 + speed * 0.35f;
    const float angle = AngleTo(sight, _car.Rigidbody().Rotation() * Forward);
    const float calm = state.Body.Synced.Drifting ? 18 : 1.5f;  // a slide ends when its driver lets go
    const int steer = Late(angle > calm ? 1 : angle < -calm ? -1 : 0);
    const bool isBehind = std::abs(angle) > 80;
    const float radius = sight / 2 / std::sin(glm::radians(isBehind ? 90 : std::max(std::abs(angle), 1.0f)));
    const float allowed = std::min({AllowedSpeed(speed, grip, braking), std::sqrt(grip * radius), limit});
    CarInput input;
    input.Handbrake = isBehind && speed > pivot;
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
    const auto state = simulator.GetState();
    const auto& [synced, dynamic] = state.Body;
    const float speed = std::max(dynamic.Speed / 3.6f, 0.0f);
    constexpr float grip = 11, braking = 6, top = 36, enough = 14;
    const float allowed = std::min(AllowedSpeed(speed, grip, braking), top);
    const bool isSliding = synced.Drifting || _handbrakeFrames > 0;
    if (points > Limit() || (!isSliding && speed < std::min(enough, allowed - 1))) return Race(state, allowed);
    if (!isSliding) _handbrakeFrames = 20;
    _handbrakeFrames = std::max(_handbrakeFrames - 1, 0);

    const float ahead = 4 + speed * 0.55f;
    const float angle = AngleTo(ahead, _car.Rigidbody().Velocity());
    if (std::abs(angle) > 2) _side = angle > 0 ? 1 : -1;
    const float slip = -dynamic.DriftAngle;  // positive: the nose points right of the way it goes
    const float slipAhead = slip + (slip - std::exchange(_slip, slip)) * 60 * 0.2f;
    // What turns a sliding car is that it stands across its way.
    const float across = speed * speed * 2 * std::sin(glm::radians(angle)) / ahead / (speed + 8);
    const float bend = glm::degrees(std::asin(std::clamp(across * float(_side), 0.0f, 0.75f)));
    const float wanted = std::max(bend, 16.0f) * float(_side);
    const int steer = Late(slipAhead < wanted - 3 ? 1 : slipAhead > wanted + 3 ? -1 : 0);

    CarInput input;
    input.Handbrake = _handbrakeFrames > 6;
    input.Left = SmoothInput::FromBool(steer < 0);
    input.Right = SmoothInput::FromBool(steer > 0);
    input.Acceleration = SmoothInput::FromBool(speed < allowed);
    input.Brake = SmoothInput::FromBool(speed > allowed + 2);
    return input;
}
