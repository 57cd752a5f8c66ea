// One of the maker's badges on a car. It is shown where the build has badges of its place switched on, and can come in
// with a flourish when it is switched on again: from the camera onto the car, over the roof if need be, or growing.
#pragma once
#include "cars/CarReceivers.h"
#include "engine/assets/Asset.h"
#include "engine/scene/SceneObject.h"
#include "foundation/EasingFunctions.h"
#include "foundation/PosAndRot.h"
#include "gamedata/carbuild/CarBadges.h"

class CarBadgeAnimationConfig final : public Asset {
public:
    struct TweenVars {
        float Offset = 0;  // a distance, or the scale to begin with
        float Duration = 0.5f;
        EasingFunction Ease = EasingFunction::OutCubic;
        float Delay = 0;
        FIELDS(TweenVars, Offset, Duration, Ease, Delay)

        float ProgressAt(float time, float additionalDuration = 0) const;
        float End(float additionalDuration = 0) const { return Delay + Duration + additionalDuration; }
    };
    struct FlyOverVars {
        float YPosition = 2.2f;   // of the point above the car
        float ForwardOffset = 1;  // how far ahead of the badge it lies
        float AdditionalDuration = 0.4f;
        float ExitRangeMin = 0.4f, ExitRangeMax = 1;  // when the badge leaves that point
        float ForwardFacingThreshold = 0.2f;
        FIELDS(FlyOverVars, YPosition, ForwardOffset, AdditionalDuration, ExitRangeMin, ExitRangeMax,
               ForwardFacingThreshold)
    };
    float RandomPlacementOffset = 0.1f;
    TweenVars FlyFromCameraPosRotTween{0.6f, 0.9f}, FlyFromCameraScaleTween{0.4f, 0.4f};
    FlyOverVars FlyFromCameraFlyOverVars;
    TweenVars ScaleInTween{0, 0.4f, EasingFunction::OutBack};
    FIELDS(CarBadgeAnimationConfig, RandomPlacementOffset, FlyFromCameraPosRotTween, FlyFromCameraScaleTween,
           FlyFromCameraFlyOverVars, ScaleInTween)
};

class CarBadgeAnchor final : public Component, public ICarBuildReceiver {
public:
    enum class Type { Body, Engine };
    enum class AnimationType { FlyFromCamera, ScaleIn, None };

    Type BadgeType = Type::Body;
    CarBadgeLocation EvaluatedLocation() const;
    void SetCarBuild(const CarBuild& carBuild) override;
    void RevealAnimation();

    void Update() override;
    FIELDS(CarBadgeAnchor, BadgeType, _animate, _animationConfig)

private:
    // Where the badge flies to, as seen from its parent: the car may move meanwhile.
    struct Flight {
        Vec3 position{0}, up{0}, forward{0};
        Vec2 offset{0};
        bool isOver = false;
    };
    CarBadgeLocation EvaluateLocation() const;
    void BeginFlight();
    void ShowFlight(float progress);
    void ShowAnimation(float time);
    float AnimationEnd() const;
    void CompleteAnimation();
    const CarBadgeAnimationConfig& Config() const;

    AnimationType _animate = AnimationType::FlyFromCamera;
    Ref<CarBadgeAnimationConfig> _animationConfig;
    bool _isInitialised = false;
    Pose _initialLocalPose;
    Vec3 _initialScale{1};
    mutable bool _locationEvaluated = false;
    mutable CarBadgeLocation _evaluatedLocation = CarBadgeLocation::Front;
    float _animationTime = -1;  // below 0 none runs
    Flight _flight;
};
ENUM_NAMES(CarBadgeAnchor::Type, Body, Engine)
ENUM_NAMES(CarBadgeAnchor::AnimationType, FlyFromCamera, ScaleIn, None)
