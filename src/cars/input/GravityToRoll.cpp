#include "cars/input/GravityToRoll.h"

#include "cars/input/DrivingControls.h"
#include "engine/input/InputAction.h"
#include "foundation/MathUtility.h"

void GravityToRoll::Init() {
    InputActionMap::RegisterComposite("GravityToRoll", [] { return std::make_unique<GravityToRoll>(); });
}

float GravityToRoll::MaxAngle() { return 50 - 40 * MathUtility::Clamp01(DrivingControls::GyroSensitivity); }

float GravityToRoll::ReadValue(const InputParts& parts) {
    const Vec3 gravity = parts.Vector("gravity");
    if (gravity == Vec3{0}) return CurrentRoll = 0;  // nothing was felt yet
    const float roll = glm::degrees(std::atan2(-gravity.x, -gravity.y));
    const float most = MaxAngle();
    float steering = 1 - 2 * MathUtility::Clamp01((roll + most) / (2 * most));
    constexpr float deadZone = 0.015f;
    steering = std::abs(steering) <= deadZone ? 0 : (steering - std::copysign(deadZone, steering)) / (1 - deadZone);
    return CurrentRoll = std::clamp(steering, -1.0f, 1.0f);
}
