// How a map is seen: what lies in its middle, how near, how it is turned and tilted. The artwork follows in every
// frame.
//
// The focus is by how much the artwork is moved before it is turned and scaled: minus the place in the middle. Zoom
// goes from 0, the farthest, to 1; equal steps of it look equally large.
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"

// What somebody adds to the view for a while, without a trace in it.
struct WorldMapTransformPostModification {
    Vec2 FocusOffset{0};
    float ZoomOffset = 0, RotationOffset = 0;
};

class WorldMapTransform final : public Component {
public:
    using PostModification = std::shared_ptr<const WorldMapTransformPostModification>;
    struct Framing {
        Vec2 Focus;
        float Zoom;  // may lie beyond 0 and 1
    };

    Vec2 Focus() const { return _focus; }
    void SetFocus(Vec2 focus) { _focus = focus, SyncMapWithState(); }
    float Zoom() const { return _zoom; }
    void SetZoom(float zoom) { _zoom = std::clamp(zoom, 0.0f, 1.0f), SyncMapWithState(); }
    float Rotation() const { return _rotation; }  // degrees
    void SetRotation(float rotation) { _rotation = rotation, SyncMapWithState(); }
    float Tilt() const { return _tilt; }
    void SetTilt(float tilt) { _tilt = tilt, SyncMapWithState(); }
    void Set(Vec2 focus, float zoom, float rotation);
    float ScaleForZoom() const { return _scaleForZoom; }

    void SyncMapWithState();
    void Update() override { SyncMapWithState(); }
    void AddPostModifier(const PostModification& modification) { _postModifications.push_back(modification); }
    void RemovePostModifier(const PostModification& modification) { std::erase(_postModifications, modification); }

    // Those that bring points of the world into the middle, once nothing is added to the view any more.
    Vec2 GetFocusPositionForTarget(const RectTransform& target) const {
        return GetFocusPositionForTarget(target.Owner().Position());
    }
    Vec2 GetFocusPositionForTarget(Vec3 worldPosition) const;
    Framing GetFramingFocusForTarget(Vec3 worldPosMin, Vec3 worldPosMax) const;

    void TweenToFocusPosition(Vec2 focusPosition, float duration, const Easing& ease,
                              std::optional<float> targetZoom = {});
    Sequence GenerateTweenSequence(Vec2 targetFocusPosition, float targetZoom, float duration, const Easing& ease);
    void KillTweens();

    float CalcScaleForZoom(float zoom) const;
    float CalcZoomForScale(float scale) const;
    FIELDS(WorldMapTransform, _zoom, _focus, _rotation, _tilt, _zoomActualMin, _zoomActualMax, _framingPadding,
           _focusBounds, _visualsContainer, _panTargets, _tiltTargets)

private:
    Vec2 KeptInBounds(Vec2 focus) const;

    float _zoom = 1;
    Vec2 _focus{0};
    float _rotation = 0, _tilt = 0;
    float _zoomActualMin = 1, _zoomActualMax = 1;
    float _framingPadding = 1;
    Ref<RectTransform> _focusBounds;  // none: the map has no end
    Ref<RectTransform> _visualsContainer;
    std::vector<Ref<RectTransform>> _panTargets, _tiltTargets;

    float _scaleForZoom = 1;
    Vec2 _shownFocus{0};  // with what is added to it
    Tween _activeTween;
    std::vector<PostModification> _postModifications;
};
