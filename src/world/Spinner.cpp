#include "world/Spinner.h"

#include "engine/core/Time.h"

REGISTER_TYPE(Spinner);

void Spinner::Update() {
    if (glm::length(SpinAxis) <= 1e-5f) return;
    const float angle = glm::radians(SpinRate * Time::DeltaTime());
    Owner().SetLocalRotation(glm::normalize(Owner().LocalRotation() * glm::angleAxis(angle, glm::normalize(SpinAxis))));
}
