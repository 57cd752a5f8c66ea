/*
 * Draws a frame around one car on the screen. Each update projects a rough box around the car,
 * decides whether it is in view, and then sizes and places the frame; Covers and DistanceTo answer
 * from that frame, so they are only as fresh as the last update that found the car in view. Hidden
 * has to be set before the update that should heed it.
 */
#include "cameras/photo/AutoFocusVisualiser.h"

#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/HitTest.h"

REGISTER_TYPE(AutoFocusVisualiser);

void AutoFocusVisualiser::UpdateState(bool isPrimary, bool isLocked) {
    PrimaryState.SetState(isPrimary);
    FocusLockRoot->SetActive(isPrimary && isLocked);
}

void AutoFocusVisualiser::UpdateManually() {
    const auto& car = _carManager->Owner();
    Bounds seen;
    // The three bits of the number choose the sides. Corner 5, binary 101, gives (1, -1, 1); with
    // the default size and centre that is the point (0.95, -0.175, 2.2) in the car's space.
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        seen.Add(Camera->WorldToScreen(car.ToWorld(ApproxCarCenter + ApproxCarSize * side * 0.5f)));
    }
    const Vec3 centre = Camera->WorldToScreen(car.ToWorld(ApproxCarCenter));
    const Vec2 screen = Devices::ScreenSize();
    // A negative depth means the centre is behind the eye. A box that is partly past an edge still
    // counts as seen.
    IsOffScreen = centre.z < 0 || seen.max.x < 0 || seen.max.y < 0 || seen.min.x > screen.x || seen.min.y > screen.y;
    HideOffscreenCanvasGroup->SetAlpha(IsOffScreen || Hidden ? 0.0f : 1.0f);
    if (IsOffScreen) return;
    // It hangs on the car's centre, which is not the middle of what is seen: what is near looks larger.
    AutoFocusRect->SetPivot(Vec2(centre - seen.min) / glm::max(Vec2(seen.Size()), Vec2{1}));
    // The box is in pixels, the size in canvas units: 300 pixels at a scale of 1.5 become 200.
    AutoFocusRect->SetSize(Vec2(seen.Size()) / Canvas::Of(*AutoFocusRect)->ScaleFactor());
    AutoFocusRect->Owner().SetPosition({Vec2(centre), 0});
    if (!Hidden) HideBelowControls();
}

void AutoFocusVisualiser::HideBelowControls() const {
    // One covered corner is enough to hide a piece. A fully transparent graphic on top does not
    // count as a control.
    const auto isBelow = [](const SceneObject& piece) {
        const auto corners = RectTransform::On(piece)->WorldCorners();
        return std::ranges::any_of(corners, [](const Vec3& corner) {
            const auto* above = HitTest::Topmost(Vec2(corner));
            const auto* control = above ? above->GetComponent<Graphic>() : nullptr;
            return control && control->GetColour().a > 0;
        });
    };
    for (const auto& set : Corners)
        if (set->ActiveInHierarchy())
            for (auto* piece : set->Children()) piece->SetActive(!isBelow(*piece));
}

bool AutoFocusVisualiser::Covers(Vec2 screenPoint) const {
    const auto corners = AutoFocusRect->WorldCorners();
    // The low edges belong to the frame, the high ones do not.
    return glm::all(glm::greaterThanEqual(screenPoint, Vec2(corners[0]))) &&
           glm::all(glm::lessThan(screenPoint, Vec2(corners[2])));
}

float AutoFocusVisualiser::DistanceTo(Vec2 screenPoint) const {
    return glm::distance(Vec2(AutoFocusRect->Owner().Position()), screenPoint);
}
