// The label of a place on the car that takes parts. It hangs on its point and follows the camera: smaller with the
// distance, on the side of the screen on which the point lies, and gone where that faces away.
#pragma once
#include "cars/visuals/SlotAnchors.h"
#include "engine/controls/Pointer.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

class Camera;

class SlotLabel final : public Component, public IPointerClickHandler {
public:
    Event<Ref<SlotDefinition>> OnClick;
    bool IsOnlyOne = false;  // of its place: keys do not turn the car, so it stays for them where that faces away

    void Setup(const Ref<SlotDefinition>& slotDefinition, const Ref<SlotLabelAnchor>& labelAnchor, bool anyNew,
               bool slotChanged, int ownedItems, int totalItems);
    const Ref<SlotDefinition>& Place() const { return _slotDefinition; }
    float GetDepth() const { return _depth; }
    float GetAngle() const;  // degrees between the way that the point faces and the one to the camera
    bool IsRightSide() const { return SideOfMiddle() > 0; }
    bool ExceededShowThreshold() const { return GetAngle() < _visibleAngle; }
    bool ExceededHideThreshold() const { return GetAngle() > _visibleAngle + _debounceAngleThreshold; }
    bool ExceededSideChangeUnlockThreshold() const { return std::abs(SideOfMiddle()) > _sideChangeUnlockThreshold; }

    void OnPointerClick(PointerEvent&) override { OnClick(_slotDefinition); }
    void LateUpdate() override;
    FIELDS(SlotLabel, _visibleAngle, _debounceAngleThreshold, _smallHintShowAngle, _smallHintHideAngle,
           _scaleDepthStart, _scaleDepthEnd, _maxScale, _minScale, _sideChangeUnlockThreshold, _rootGroup, _labels,
           _ownedItemCount, _rectTransform, _scaleTarget, _smallHintAlphaGroup, _showAnimation, _hideAnimation,
           _leftToRightAnimation, _rightToLeftAnimation, _newIndicators, _changeIndicators, _plate, _rise, _line,
           _margin, _header)

private:
    float SideOfMiddle() const;  // in shares of the screen's width, to the right
    void Follow();
    void KeepInView();
    void ShowOrHide();
    void ChangeSide();
    AnimationSequence& SideAnimation() const {
        return *(_isRightSideActive ? _leftToRightAnimation : _rightToLeftAnimation);
    }

    float _visibleAngle = 70, _debounceAngleThreshold = 5;
    float _smallHintShowAngle = 75, _smallHintHideAngle = 95;  // there entirely, and not at all
    float _scaleDepthStart = 3, _scaleDepthEnd = 8, _maxScale = 1, _minScale = 0.8f;
    float _sideChangeUnlockThreshold = 0.05f;
    Ref<CanvasGroup> _rootGroup, _smallHintAlphaGroup;
    std::vector<Ref<Label>> _labels, _ownedItemCount;
    Ref<RectTransform> _rectTransform, _scaleTarget;
    Ref<AnimationSequence> _showAnimation, _hideAnimation, _leftToRightAnimation, _rightToLeftAnimation;
    std::vector<Ref<SceneObject>> _newIndicators, _changeIndicators;
    // The rise leads from the point up to the line, and that to the plate. They grow shorter where the plate would
    // leave its room.
    Ref<RectTransform> _plate, _rise, _line;
    float _margin = 48, _header = 136;

    Ref<SlotDefinition> _slotDefinition;
    Ref<SlotLabelAnchor> _labelAnchor;
    Ref<Camera> _camera;
    bool _showing = false, _isRightSideActive = false, _sideChangeLocked = false;
    float _depth = 0, _plateDistance = 0, _plateHeight = 0, _lineLength = 0;
};
