// How much of a car is seen. It fades towards what was asked for, and a car that is not the player's own turns
// see-through while it overlaps another.
#pragma once
#include "cars/CarDriver.h"
#include "cars/visuals/CarLights.h"
#include "engine/physics/Collider.h"
#include "foundation/Scopes.h"

class VisibilityManager final : public Component, public ICarComponentsReceiver, public ICarDriverReceiver {
public:
    enum class VisibilityModes { Visible, SemiTransparent, Invisible };

    // While one is held no car turns see-through.
    static Scope DisableGhostingScope();

    float Visibility() const { return _requestedVisibility; }
    void SetVisibility(float value) { _requestedVisibility = value; }
    VisibilityModes VisibilityMode() const;
    void SetVisibilityMode(VisibilityModes value);
    float TargetVisibility() const { return _requestedVisibility * (_overlapping ? _semiTransparentAlpha : 1); }
    bool AnimatingVisibility() const;
    void SnapToVisibility();
    void DoFadeIn();

    void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) override { _driver = carDriver; }
    void SetCarComponents(const CarComponents& carComponents) override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    FIELDS(VisibilityManager, _requestedVisibility, _animateRateFadeOn, _animateRateFadeOff, _overlapDistanceEnter,
           _overlapDistanceExit, _distanceCheckCollider, _semiTransparentAlpha, _carLights, _shaderMetadata)

private:
    struct VisibilityMpb;
    bool Overlaps(const VisibilityManager& other, float distance) const;
    void UpdateProperty();

    static inline int _disableGhostingRequests = 0;
    static inline std::vector<VisibilityManager*> _visibilityManagers;

    float _requestedVisibility = 1;
    float _animateRateFadeOn = 1, _animateRateFadeOff = 1;      // per second
    float _overlapDistanceEnter = 1, _overlapDistanceExit = 1;  // metres
    Ref<Collider> _distanceCheckCollider;
    float _semiTransparentAlpha = 1;
    Ref<CarLights> _carLights;
    Ref<QvrShaderMetadata> _shaderMetadata;
    bool _forceDirty = true;
    bool _overlapping = false;
    float _assignedVisibility = 1;  // what is shown
    CarPropertyBlock<VisibilityMpb> _visibilityMpb;
    std::shared_ptr<CarDriver> _driver;
};
