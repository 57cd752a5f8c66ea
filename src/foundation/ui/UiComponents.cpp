/*
 * Registers the small interface components and implements three of them. Skew shears the vertices
 * of a mesh whenever it is asked to modify one. UiParallax and UiSafeArea work anew in every
 * Update: the first moves its root towards a target derived from its place on the screen, the
 * second turns the device's safe area into anchors and remembers the last area to skip needless
 * changes.
 */
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "foundation/ComparisonUtility.h"
#include "foundation/VectorUtility.h"
#include "foundation/ui/DpiBasedDragThreshold.h"
#include "foundation/ui/Skew.h"
#include "foundation/ui/UiParallax.h"
#include "foundation/ui/UiSafeArea.h"
#include "foundation/ui/UiSpinner.h"

REGISTER_TYPE(DpiBasedDragThreshold);
REGISTER_TYPE(Skew);
REGISTER_TYPE(UiParallaxConfig);
REGISTER_TYPE(UiParallax);
REGISTER_TYPE(UiSafeArea);
REGISTER_TYPE(UiSpinner);

void Skew::ModifyMesh(UiMesh& mesh) {
    if (!IsActiveAndEnabled()) return;
    const bool isHorizontal = _direction == SkewDirection::Horizontal;
    if (auto* graphic = Owner().GetComponent<Graphic>(); graphic && _driveRaycastPadding) {
        // The extra padding depends on the strength of the skew, not on its sign. The authored
        // paddings are then subtracted: with 8 wider and authored paddings of 5 and 2, a
        // horizontal skew gives 3 and -2, the same for both corners.
        const float wider = std::abs(_amount) * RaycastPaddingForSkewCorrection;
        const Vec2 sides =
            (isHorizontal ? Vec2{wider, 0} : Vec2{0, wider}) - Vec2{_raycastPaddingHorizontal, _raycastPaddingVertical};
        graphic->SetRaycastPadding({sides, sides});
    }
    // Each vertex moves along one axis in proportion to its other coordinate, which stays as it
    // was. With an amount of 0.2, a vertex at (10, 50) goes to (0, 50) when horizontal.
    for (auto& vertex : mesh.vertices) {
        if (isHorizontal)
            vertex.position.x -= _amount * vertex.position.y;
        else
            vertex.position.y -= _amount * vertex.position.x;
    }
}

void UiParallax::UpdatePositions(bool instant) {
    if (!Settings || !ParallaxRoot || !ParallaxBounds) return;
    const Vec2 screen = Devices::ScreenSize(), place = Vec2(ParallaxRoot->Owner().Position()) / screen;
    // Maps the place from 0..1 to -1..1, so the middle of the screen gives no shift. At three
    // quarters of the width, with Depth 20 and OverallMultiplier -0.5, x becomes 0.5 * 20 * -0.5 =
    // -5, which the factor for each direction then scales.
    const Vec2 fromCentre = (2.0f * place - 1.0f) * Settings->Depth * Settings->OverallMultiplier;
    const Vec2 target = ParallaxBounds->GetRect().Centre() + Settings->ScreenCenterDistanceParallaxFactor * fromCentre;
    // Start jumps to the target so that the root does not glide in from its authored place; later
    // frames approach it.
    ParallaxRoot->SetAnchoredPosition(instant
                                          ? target
                                          : VectorUtility::LerpOverTime(ParallaxRoot->AnchoredPosition(), target,
                                                                        Settings->SmoothingRate, Time::DeltaTime()));
}

void UiSafeArea::ForceRefresh() {
    // Without a remembered area the comparison in Refresh cannot match, so the anchors are set
    // again even if nothing changed.
    _lastSafeArea.reset();
    Refresh();
}

void UiSafeArea::Refresh() {
    auto* rectangle = Owner().GetComponent<RectTransform>();
    if (!rectangle) return;
    const Vec2 screen = Devices::ScreenSize();
    const Rect safe = Devices::SafeArea();
    Vec2 min = safe.Min(), max = safe.Max();
    if (_applyConsumablePadding) {
        const Vec2 scale(Owner().WorldScale());
        // The larger of inset and padding wins; they are not added. At scale 2 a padding of 15 is
        // 30 pixels and vanishes in an inset of 40, while a padding of 50 moves the edge to 100.
        min = glm::max(min, _consumablePadding.Min() * scale);
        max = glm::min(max, screen - _consumablePadding.Max() * scale);
    }
    if (_mirrorHorizontalSafeZone) {
        // Comes after the padding, so that a padded edge is mirrored too. On a screen 2000 wide, a
        // safe range of 100 to 1960 has insets of 100 and 40 and becomes 100 to 1900, which gives
        // anchors of 0.05 and 0.95.
        const float inset = std::max(std::abs(min.x), std::abs(screen.x - max.x));
        min.x = inset;
        max.x = screen.x - inset;
    }
    const Rect area{min.x, min.y, max.x - min.x, max.y - min.y};
    if (_lastSafeArea && ComparisonUtility::IsApproxSame(area, *_lastSafeArea)) return;
    _lastSafeArea = area;
    // A screen without size has no anchors to give.
    if (screen.x > 0 && screen.y > 0) rectangle->SetAnchors(min / screen, max / screen);
}
