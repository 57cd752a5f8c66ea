#include "driving/light/StretchToFitFlareConnector.h"

#include "engine/core/Time.h"

REGISTER_TYPE(StretchToFitFlareConnector);

void StretchToFitFlareConnector::Setup(Vec3 left, Vec3 right) {
    Owner().SetPose({(left + right) * 0.5f, LookRotation(right - left) * FromEuler({0, 90, 0})});
    const Vec3 scale = Owner().LocalScale();
    Owner().SetLocalScale({glm::distance(left, right), scale.y, scale.z});
}

void StretchToFitFlareConnector::SetPassed(bool isPassed) {
    _isPassed = isPassed;
    if (!isPassed) _share = 0;
    if (auto* light = Owner().GetComponent<WayLight>()) light->SetPassed(_share);
}

void StretchToFitFlareConnector::Update() {
    constexpr float duration = 0.2f;
    if (!_isPassed || _share >= 1) return;
    _share = std::min(_share + Time::DeltaTime() / duration, 1.0f);
    Owner().GetComponent<WayLight>()->SetPassed(_share);
}
