#include "cameras/photo/AutoFocusVisualiser.h"

#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"

REGISTER_TYPE(AutoFocusVisualiser);

void AutoFocusVisualiser::UpdateState(bool isPrimary, bool isLocked) {
    PrimaryState.SetState(isPrimary);
    FocusLockRoot->SetActive(isPrimary && isLocked);
}

void AutoFocusVisualiser::UpdateManually() {
    const auto& car = _carManager->Owner();
    Bounds seen;
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        seen.Add(Camera->WorldToScreen(car.ToWorld(ApproxCarCenter + ApproxCarSize * side * 0.5f)));
    }
    const Vec3 centre = Camera->WorldToScreen(car.ToWorld(ApproxCarCenter));
    const Vec2 screen = Devices::ScreenSize();
    IsOffScreen = centre.z < 0 || seen.max.x < 0 || seen.max.y < 0 || seen.min.x > screen.x || seen.min.y > screen.y;
    HideOffscreenCanvasGroup->SetAlpha(IsOffScreen || Hidden ? 0.0f : 1.0f);
    if (IsOffScreen) return;
    AutoFocusRect->Owner().SetPosition({Vec2(centre), 0});
    AutoFocusRect->SetSize(Vec2(seen.Size()) / Canvas::Of(*AutoFocusRect)->ScaleFactor());
}

bool AutoFocusVisualiser::Covers(Vec2 screenPoint) const {
    const auto corners = AutoFocusRect->WorldCorners();
    return glm::all(glm::greaterThanEqual(screenPoint, Vec2(corners[0]))) &&
           glm::all(glm::lessThan(screenPoint, Vec2(corners[2])));
}

float AutoFocusVisualiser::DistanceTo(Vec2 screenPoint) const {
    return glm::distance(Vec2(AutoFocusRect->Owner().Position()), screenPoint);
}
