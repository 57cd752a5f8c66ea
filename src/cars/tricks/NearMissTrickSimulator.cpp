#include "cars/tricks/NearMissTrickSimulator.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(NearMissTrickSimulator);

void NearMissTrickSimulator::SchedulePhysicsJobs(CarPhysicsJobRunner& physicsJobRunner) {
    const auto& trick = Trick();
    const auto& sensors = _sensors->Owner();
    const Vec3 right = sensors.RightAxis(), forward = sensors.ForwardAxis();
    const auto box = _sensors->GetBoxColliderOffsetAndSize();
    const float shift =
        trick.DetectionDistance * 2 * MathUtility::Clamp01(trick.DetectionDistanceBackBias) - trick.DetectionDistance;
    const Vec3 base = sensors.Position() + box.Offset + sensors.UpAxis() * (-box.Size.y / 2) + forward * shift;
    _jobTickets.clear();
    for (int i = 0; i < trick.DetectionSteps; ++i) {
        const float share =
            trick.DetectionSteps > 1 ? MathUtility::Clamp01(1 - float(i) / float(trick.DetectionSteps - 1)) : 1;
        const float angle = trick.DetectionRotation * share;
        const float lateral = box.Size.x / 2 + float(i) * (trick.DetectionStepSize - 1);
        for (const float side : {1.0f, -1.0f})
            _jobTickets.push_back(physicsJobRunner.AddRaycastJob(
                {base + right * (lateral * side), FromEuler({0, angle * side, 0}) * forward, trick.DetectionDistance,
                 trick.CollisionCancellationSettings->Layers}));
    }
}

void NearMissTrickSimulator::RetrievePhysicsJobResults(const CarPhysicsJobRunner& physicsJobRunner) {
    const Vec3 forward = _sensors->Owner().ForwardAxis();
    const auto found = std::ranges::find_if(_jobTickets, [&](const CarPhysicsJobTicket ticket) {
        const auto& hit = physicsJobRunner.GetJobResult(ticket);
        // An obstacle begins with a side that faces the car; from then on any side of it counts.
        return hit && (_isHitting || glm::dot(hit.normal, forward) < -0.35f);
    });
    _isHitting = found != _jobTickets.end();
    _hitSide = (found - _jobTickets.begin()) % 2 == 0 ? 1 : -1;
}

void NearMissTrickSimulator::Simulate(const CarSimulatorState& state) {
    _state.Cooldown = std::max(_state.Cooldown - Time::DeltaTime(), 0.0f);
    _state.WasHittingWall = _state.IsHittingWall;
    _state.IsHittingWall = _isHitting;
    const bool counts = _isHitting && _state.Cooldown <= 0 && state.Body.Dynamic.Speed >= Trick().SpeedRequirement;
    _passingSide = counts ? _hitSide : 0;
}

std::optional<NearMissTrickSimulator::Trigger> NearMissTrickSimulator::ShouldTrickTrigger(
    const CarSimulatorState& state) {
    bool hasPassed = !_state.IsHittingWall && _state.WasHittingWall;
    if (hasPassed && (_state.Cooldown > 0 || state.Body.Dynamic.Speed < Trick().SpeedRequirement)) {
        _state.Cooldown = Trick().MinTimeBetween;
        hasPassed = false;
    }
    if (HasCollided(state, *Trick().CollisionCancellationSettings)) {
        _state.Cooldown = Trick().MinTimeBetween;
        return {};
    }
    if (!hasPassed || _state.Cooldown > 0) return {};
    return Trigger{Trick().Score};
}
