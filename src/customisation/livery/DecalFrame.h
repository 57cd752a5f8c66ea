// The frame around the decal that is edited. Fingers move the decal inside it, and turn and size it by its three
// handles; the decal on the car follows in the same frame. The arrows move what a key has taken hold of.
#pragma once
#include "cars/visuals/livery/DecalPlacementPlanes.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "customisation/livery/DecalKeys.h"
#include "engine/ui/RectTransform.h"
#include "ui/UiDragEventGenerator.h"

class DecalFrame {
public:
    void Setup(const DecalProjector& projector);
    void FitToDecal(DecalProjector& projector);  // another one: it gets its own proportions
    void Update(DecalProjector& projector, const DecalPlacementPlane& plane);
    FIELDS(DecalFrame, _rotationAlignedUiRoot, _scalePreviewUiRoot, _rotationPivot, _scalePivot, _positionDrag, _keys,
           _scaleUniformAndRotateDrag, _scaleXDrag, _scaleYDrag, _activeOptionsVisualRoot,
           _scaleUniformRotateVisualRoot, _scaleXVisualRoot, _scaleYVisualRoot, _snapConfirmationRoot,
           _angleSnapDistance, _angleSnapInterval, _minScale, _maxScale, _scaleSnapDistance, _minPreviewToolSize,
           _scalePreviewBackToIdleRate)

private:
    using Handle = Ref<UiDragEventGenerator>;
    void Move(SceneObject& decal, const DecalPlacementPlane& plane) const;
    bool Rotate(SceneObject& decal, const DecalPlacementPlane& plane);  // whether it snapped
    bool Scale(SceneObject& decal, float aspectRatio);
    void TakeArrows(SceneObject& decal, const DecalPlacementPlane& plane) const;
    void Grow(SceneObject& decal, float size, Vec2 sides) const;  // as far as it may
    float ScaleRatio() const;
    void ShowHandles(const DecalProjector& projector) const;
    Vec2 IdleSizeFor(const DecalProjector& projector) const;

    Ref<SceneObject> _rotationAlignedUiRoot;
    Ref<RectTransform> _scalePreviewUiRoot;  // as large as the decal
    Ref<SceneObject> _rotationPivot, _scalePivot;
    Handle _positionDrag, _scaleUniformAndRotateDrag, _scaleXDrag, _scaleYDrag;
    Ref<DecalKeys> _keys;
    Ref<SceneObject> _activeOptionsVisualRoot;
    Ref<SceneObject> _scaleUniformRotateVisualRoot, _scaleXVisualRoot, _scaleYVisualRoot;
    Ref<SceneObject> _snapConfirmationRoot;
    float _angleSnapDistance = 0, _angleSnapInterval = 0;  // degrees
    float _minScale = 0.05f, _maxScale = 4;                // metres
    float _scaleSnapDistance = 0;
    float _minPreviewToolSize = 0;  // smaller ones show only the handle in use
    float _scalePreviewBackToIdleRate = 8;

    bool _isRotating = false;
    Quat _startRotation = NoRotation;  // when the gesture began
    Handle _activeScaler;
    Vec2 _startScale{1};
    Vec2 _scalePreviewUiRootOriginalSize{0}, _scalePreviewUiRootIdleSize{0};
};
