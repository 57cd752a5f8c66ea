/*
 * Turns drags, arrow steps and scrolling into the position, rotation and scale of the decal, and
 * keeps the frame on screen in step with it. Setup measures the frame once; Update then runs each
 * step in a fixed order: move, arrows, turn, scale, depth, handles. Turning and scaling by drag
 * work from values stored when the gesture began, not from the previous frame, so snapping does
 * not add up. The plane given to Update supplies the axes for moving and the zero for angles.
 */
#include "customisation/livery/DecalFrame.h"

#include <cmath>

#include "engine/core/Time.h"
#include "foundation/VectorUtility.h"

namespace {

constexpr float CutThroughDepth = 20;

Vec2 OnScreen(const Ref<SceneObject>& object) { return object->Position(); }

float AspectRatioOf(const DecalProjector& projector) {
    const auto& decal = projector.DecalDefinition();
    // A missing decal or a ratio that is not positive counts as square, which also keeps later
    // divisions by the ratio valid.
    return decal && decal->AspectRatio > 0 ? decal->AspectRatio : 1;
}

// The longer side is 1.
Vec2 NaturalSize(const DecalProjector& projector) {
    // A ratio of 2 gives 1 by 0.5, and a ratio of 0.5 gives 0.5 by 1.
    const float ratio = AspectRatioOf(projector);
    return {std::min(ratio, 1.0f), ratio > 1 ? 1 / ratio : 1};
}

float AngleFromUp(Vec2 direction) { return SignedAngle(Up, Vec3(direction, 0), Forward); }

// In the plane, from 0 up to 360.
float AngleIn(const DecalPlacementPlane& plane, Quat rotation) {
    return ToEuler(glm::inverse(plane.Owner().Rotation()) * rotation).z;
}

}  // namespace

void DecalFrame::Setup(const DecalProjector& projector) {
    // The size is kept before SetSize changes it, since each later idle size is derived from the
    // original.
    _scalePreviewUiRootOriginalSize = _scalePreviewUiRoot->Size();
    _scalePreviewUiRootIdleSize = IdleSizeFor(projector);
    _scalePreviewUiRoot->SetSize(_scalePreviewUiRootIdleSize);
}

// Resets the scale to natural proportions, whatever size the decal had. The frame is not resized
// here: Scale eases it to the new idle size while no handle is dragged.
void DecalFrame::FitToDecal(DecalProjector& projector) {
    projector.Owner().SetLocalScale(Vec3(NaturalSize(projector), 1));
    _scalePreviewUiRootIdleSize = IdleSizeFor(projector);
}

Vec2 DecalFrame::IdleSizeFor(const DecalProjector& projector) const {
    // Each side has the minimum on its own: a 400 by 400 frame with ratio 4 would be 400 by 100,
    // and with a minimum of 150 it becomes 400 by 150.
    return glm::max(_scalePreviewUiRootOriginalSize * NaturalSize(projector), Vec2(_minPreviewToolSize));
}

void DecalFrame::Update(DecalProjector& projector, const DecalPlacementPlane& plane) {
    auto& decal = projector.Owner();
    Move(decal, plane);
    TakeArrows(decal, plane);
    const bool isAngleSnapped = Rotate(decal, plane);
    // Read back from the decal after both ways of turning, so the frame shows the snapped angle.
    _rotationAlignedUiRoot->SetRotation(FromEuler({0, 0, AngleIn(plane, decal.Rotation())}));
    const bool isScaleSnapped = Scale(decal, AspectRatioOf(projector));
    // Depth is written after the sizing steps, which carry the old z along. Cutting through
    // replaces the plane's own distance.
    Vec3 scale = decal.LocalScale();
    scale.z = projector.CutThrough() ? CutThroughDepth : plane.ProjectDistance;
    decal.SetLocalScale(scale);
    ShowHandles(projector);
    _snapConfirmationRoot->SetActive(isAngleSnapped || isScaleSnapped);
}

void DecalFrame::Move(SceneObject& decal, const DecalPlacementPlane& plane) const {
    constexpr float step = 0.01f;  // metres
    const Vec2 dragged = _positionDrag->IsDragging() ? _positionDrag->GetDeltaInches() : Vec2{0};
    // TakeSteps empties what it returns, so the keys' steps are used once, and can be added to a
    // drag in the same frame.
    const Vec2 delta = step * _keys->TakeSteps() + dragged;
    if (delta == Vec2{0}) return;
    const auto& axes = plane.Owner();
    // Moves along the plane's right and up axes, then snaps again, so the decal stays placed by
    // the plane.
    decal.SetPosition(decal.Position() + axes.RightAxis() * delta.x + axes.UpAxis() * delta.y);
    plane.SnapToPlane(decal, true, false);
}

bool DecalFrame::Rotate(SceneObject& decal, const DecalPlacementPlane& plane) {
    // Comparing the last frame's state with this one finds the first frame of a gesture. That
    // frame only stores the rotation; turning begins with the next.
    const bool wasRotating = std::exchange(_isRotating, _scaleUniformAndRotateDrag->IsDragging());
    if (!_isRotating) return false;
    if (!wasRotating) {
        _startRotation = decal.Rotation();
        return false;
    }
    const Vec2 pivot = OnScreen(_rotationPivot);
    // The finger's turn around the pivot is added to the angle at the start. From 10 degrees, a
    // turn of 37 gives 47; with an interval of 45 and a distance of 5, that snaps to 45.
    float angle = AngleFromUp(_scaleUniformAndRotateDrag->GetScreenPosition() - pivot) -
                  AngleFromUp(_scaleUniformAndRotateDrag->GetScreenStartPosition() - pivot) +
                  AngleIn(plane, _startRotation);
    bool isSnapped = false;
    // Zero in either setting turns snapping off, and the interval is divided by below.
    if (_angleSnapInterval > 0 && _angleSnapDistance > 0) {
        const float nearest = std::nearbyint(angle / _angleSnapInterval) * _angleSnapInterval;
        isSnapped = std::abs(nearest - angle) < _angleSnapDistance;
        if (isSnapped) angle = nearest;
    }
    decal.SetRotation(plane.Owner().Rotation() * FromEuler({0, 0, angle}));
    return isSnapped;
}

// The corner turns by left and right and sizes by up and down; at the sides, up and right are more.
void DecalFrame::TakeArrows(SceneObject& decal, const DecalPlacementPlane& plane) const {
    constexpr float turn = 5, growth = 1.05f;  // degrees; each time
    const auto stepsOf = [](const Handle& handle) { return handle->Owner().GetComponent<ArrowHandle>()->TakeSteps(); };
    const auto more = [&](const Handle& side) {
        // Two steps give 1.05 squared, or 1.1025; opposite steps cancel out, and none gives 1.
        const Vec2 steps = stepsOf(side);
        return std::pow(growth, steps.x + steps.y);
    };
    const Vec2 corner = stepsOf(_scaleUniformAndRotateDrag);
    if (corner.x != 0) {
        // The result lands on a multiple of 5. From 12 degrees, one step right gives 2.4 - 1 =
        // 1.4, rounded to 1, so 5 degrees; one step left gives 15.
        const float angle = turn * std::nearbyint(AngleIn(plane, decal.Rotation()) / turn - corner.x);
        decal.SetRotation(plane.Owner().Rotation() * FromEuler({0, 0, angle}));
    }
    Grow(decal, std::pow(growth, corner.y), {more(_scaleXDrag), more(_scaleYDrag)});
}

void DecalFrame::Grow(SceneObject& decal, float size, Vec2 sides) const {
    const auto limited = [this](float growth, float smaller, float larger) {
        // Limits the factor, not the size. At 3.9 by 1 with a maximum of 4, a growth of 1.05 is
        // cut to about 1.026 for both sides, so proportions hold. The bounds of 1 mean that a
        // decal already outside the limits is not pulled in by force, but cannot go further out.
        return std::clamp(growth, std::min(_minScale / smaller, 1.0f), std::max(_maxScale / larger, 1.0f));
    };
    Vec2 scale = decal.LocalScale();
    const Vec2 before = scale;
    scale *= limited(size, std::min(scale.x, scale.y), std::max(scale.x, scale.y));
    // Runs on the scale just sized, so the sides' limits take that growth into account.
    scale *= Vec2{limited(sides.x, scale.x, scale.x), limited(sides.y, scale.y, scale.y)};
    if (scale != before) decal.SetLocalScale(Vec3(scale, decal.LocalScale().z));
}

// How far from the pivot the finger is, compared with where it began.
float DecalFrame::ScaleRatio() const {
    const Vec2 pivot = OnScreen(_scalePivot);
    Vec2 start = _activeScaler->GetScreenStartPosition() - pivot, current = _activeScaler->GetScreenPosition() - pivot;
    // A side handle counts only movement along the line from the pivot to the handle. A finger
    // that crosses the pivot gives 0 instead of growing the decal again on the far side.
    if (_activeScaler != _scaleUniformAndRotateDrag) {
        const Vec2 axis = VectorUtility::Normalised(Vec2(_activeScaler->Owner().Position()) - pivot);
        start = axis * glm::dot(start, axis), current = axis * glm::dot(current, axis);
        if (glm::dot(start, current) < 0) current = Vec2{0};
    }
    // Starting 100 from the pivot and now at 150, the ratio is 1.5.
    const float ratio = glm::length(current) / glm::length(start);
    return std::isfinite(ratio) ? ratio : 1;  // taken at the pivot itself, it has no measure
}

// Has two states. Without an active handle it applies scrolling, eases the frame back to idle and
// looks for a drag; with one, it sizes the decal until the drag ends. Both changes of state return
// at once, so sizing starts on the frame after the handle is found.
bool DecalFrame::Scale(SceneObject& decal, float aspectRatio) {
    if (!_activeScaler) {
        Grow(decal, _keys->TakeSize(), Vec2{1});
        _scalePreviewUiRoot->SetSize(VectorUtility::LerpOverTime(
            _scalePreviewUiRoot->Size(), _scalePreviewUiRootIdleSize, _scalePreviewBackToIdleRate, Time::DeltaTime()));
        // If several are dragged at once, the first in this order is taken and kept until it is
        // released.
        for (const auto& handle : {_scaleUniformAndRotateDrag, _scaleXDrag, _scaleYDrag}) {
            if (!handle->IsDragging()) continue;
            _activeScaler = handle;
            _startScale = decal.LocalScale();
            break;
        }
        return false;
    }
    if (!_activeScaler->IsDragging()) {
        _activeScaler = nullptr;
        return false;
    }
    // Sized from the scale at the start, then kept within the limits on each side.
    const Vec2 sized = glm::clamp(_startScale * ScaleRatio(), Vec2(_minScale), Vec2(_maxScale));
    const bool isWidth = _activeScaler == _scaleXDrag, isHeight = _activeScaler == _scaleYDrag;
    // A side handle leaves the other side at its starting value.
    Vec2 scale{isHeight ? _startScale.x : sized.x, isWidth ? _startScale.y : sized.y};
    bool isSnapped = false;
    if (_scaleSnapDistance > 0 && (isWidth || isHeight)) {
        // The side that is not dragged sets the target: at height 1 and ratio 2, a width of 1.95
        // is 0.05 from natural and becomes 2 if the snap distance is larger than that.
        const Vec2 natural = isWidth ? Vec2(scale.y * aspectRatio, scale.y) : Vec2(scale.x, scale.x / aspectRatio);
        isSnapped = glm::distance(natural, scale) < _scaleSnapDistance;
        if (isSnapped) scale = natural;
    }
    decal.SetLocalScale(Vec3(scale, decal.LocalScale().z));
    // The frame grows by the same factors as the decal, and the check avoids dividing by a zero
    // side.
    if (_startScale.x != 0 && _startScale.y != 0)
        _scalePreviewUiRoot->SetSize(_scalePreviewUiRootIdleSize * scale / _startScale);
    return isSnapped;
}

void DecalFrame::ShowHandles(const DecalProjector& projector) const {
    const Vec2 size = _scalePreviewUiRoot->Size();
    const bool isIdle = !_isRotating && !_activeScaler;
    // A frame that gets too small during a gesture hides the handles, except the one in use, which
    // each line below keeps visible.
    const bool showsAll = isIdle || std::min(size.x, size.y) >= _minPreviewToolSize;
    _scaleUniformRotateVisualRoot->SetActive(showsAll || _isRotating || _activeScaler == _scaleUniformAndRotateDrag);
    _scaleXVisualRoot->SetActive(showsAll || _activeScaler == _scaleXDrag);
    _scaleYVisualRoot->SetActive(showsAll || _activeScaler == _scaleYDrag);
    _activeOptionsVisualRoot->SetActive(
        showsAll && (projector.Erase() || projector.CutThrough() || projector.Mirror() || projector.Invert()));
}
