/*
 * Decides whether a badge shows for a build and plays its entrance by overwriting the object's
 * pose and scale. RevealAnimation puts the badge at rest, fixes the flight's target and starts the
 * clock; Update moves the clock on and either draws the next step or restores the resting pose. A
 * flight is redrawn between the camera and the parent as they stand in that frame, so both may
 * move meanwhile.
 */
#include "cars/visuals/CarBadgeAnchor.h"

#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/VectorUtility.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(CarBadgeAnchor);

static Vec3 Flat(Vec3 direction) { return VectorUtility::Normalised(VectorUtility::ZeroY(direction)); }

float CarBadgeAnimationConfig::TweenVars::ProgressAt(float time, float additionalDuration) const {
    // The floor keeps a zero duration from dividing by zero. Duration 0.9 with 0.4 added and no
    // delay gives a share of 0.5 at time 0.65.
    const float share = MathUtility::Clamp01((time - Delay) / std::max(Duration + additionalDuration, 0.0001f));
    return EasingFunctions::Ease(Ease, share);
}

CarBadgeLocation CarBadgeAnchor::EvaluateLocation() const {
    if (BadgeType == Type::Engine) return CarBadgeLocation::Engine;
    const Vec3 facing = Flat(Owner().ForwardAxis());
    const float along = facing.z, across = std::abs(facing.x);
    // The larger horizontal part wins: facing (0.6, 0, 0.8) is Front, (0.8, 0, -0.6) is Side, and
    // so is a tie.
    if (along > across) return CarBadgeLocation::Front;
    return -along > across ? CarBadgeLocation::Rear : CarBadgeLocation::Side;
}

// Cars are put together facing forward: later the world's axes say nothing about them.
CarBadgeLocation CarBadgeAnchor::EvaluatedLocation() const {
    if (_locationEvaluated) return _evaluatedLocation;
    _evaluatedLocation = EvaluateLocation();
    _locationEvaluated = App::IsPlaying() && Owner().OwningScene();
    return _evaluatedLocation;
}

void CarBadgeAnchor::SetCarBuild(const CarBuild& carBuild) {
    Owner().SetActive(carBuild.Badges.IsEnabled(EvaluatedLocation()));
}

const CarBadgeAnimationConfig& CarBadgeAnchor::Config() const {
    static const auto standard = MakeOwned<CarBadgeAnimationConfig>();
    return _animationConfig ? *_animationConfig : *standard;
}

void CarBadgeAnchor::RevealAnimation() {
    if (_animate == AnimationType::None) return;
    // Taken once, while the badge is still at rest: a second reveal may interrupt a running one
    // and would store a pose in mid-flight.
    if (!std::exchange(_isInitialised, true))
        _initialLocalPose = Owner().LocalPose(), _initialScale = Owner().LocalScale();
    // Comes before BeginFlight, which reads its target from where the badge stands now.
    CompleteAnimation();
    if (_animate == AnimationType::FlyFromCamera) BeginFlight();
    _animationTime = 0;
    ShowAnimation(0);
}

void CarBadgeAnchor::CompleteAnimation() {
    _animationTime = -1;
    Owner().SetLocalPose(_initialLocalPose);
    Owner().SetLocalScale(_initialScale);
}

float CarBadgeAnchor::AnimationEnd() const {
    const auto& config = Config();
    if (_animate == AnimationType::ScaleIn) return config.ScaleInTween.End();
    const float additional = _flight.isOver ? config.FlyFromCameraFlyOverVars.AdditionalDuration : 0;
    return std::max(config.FlyFromCameraPosRotTween.End(additional), config.FlyFromCameraScaleTween.End());
}

void CarBadgeAnchor::Update() {
    if (_animationTime < 0) return;
    _animationTime += Time::DeltaTime();
    // The end restores the stored pose instead of drawing progress 1, so rounding from the
    // world-space flight does not stay behind.
    if (_animationTime >= AnimationEnd())
        CompleteAnimation();
    else
        ShowAnimation(_animationTime);
}

void CarBadgeAnchor::ShowAnimation(float time) {
    const auto& config = Config();
    const auto scaleBy = [&](const CarBadgeAnimationConfig::TweenVars& tween) {
        Owner().SetLocalScale(_initialScale * glm::mix(tween.Offset, 1.0f, tween.ProgressAt(time)));
    };
    if (_animate == AnimationType::ScaleIn) return scaleBy(config.ScaleInTween);
    scaleBy(config.FlyFromCameraScaleTween);
    const float additional = _flight.isOver ? config.FlyFromCameraFlyOverVars.AdditionalDuration : 0;
    ShowFlight(config.FlyFromCameraPosRotTween.ProgressAt(time, additional));
}

void CarBadgeAnchor::BeginFlight() {
    const SceneObject& badge = Owner();
    const Mat4 toParent = badge.Parent() ? badge.Parent()->WorldToLocal() : Mat4{1};
    const auto direction = [&](Vec3 axis) { return Vec3(toParent * Vec4{axis, 0}); };
    _flight = {Vec3(toParent * Vec4{badge.Position(), 1}), direction(badge.UpAxis()), direction(badge.ForwardAxis())};
    const Vec2 side = VectorUtility::Normalised(Random::InsideCircle());
    // RandomPlacementOffset bounds the square of the distance: 0.1 allows about 0.32. The root
    // spreads the starts evenly over the disc.
    _flight.offset = side * std::sqrt(Random::Range(0, Config().RandomPlacementOffset));
    const auto* camera = Camera::Main();
    // A camera looking the way the badge faces sees it from behind: the dot is then near 1, above
    // the default 0.2, and the flight goes over the car.
    _flight.isOver = camera && Config().FlyFromCameraFlyOverVars.ForwardFacingThreshold <
                                   glm::dot(Flat(camera->Owner().ForwardAxis()), Flat(badge.ForwardAxis()));
}

void CarBadgeAnchor::ShowFlight(float progress) {
    const auto* camera = Camera::Main();
    if (!camera) return;
    const SceneObject& eye = camera->Owner();
    const auto& config = Config();
    Pose start;
    start.position = eye.Position() + eye.ForwardAxis() * config.FlyFromCameraPosRotTween.Offset +
                     eye.RightAxis() * _flight.offset.x + eye.UpAxis() * _flight.offset.y;
    start.rotation = LookRotation(VectorUtility::DirectionTo(Owner().Position(), eye.Position()), eye.UpAxis());

    const Mat4 toWorld = Owner().Parent() ? Owner().Parent()->LocalToWorld() : Mat4{1};
    const Vec3 forward = toWorld * Vec4{_flight.forward, 0}, up = toWorld * Vec4{_flight.up, 0};
    Pose end{Vec3(toWorld * Vec4{_flight.position, 1}), LookRotation(forward, up)};
    if (_flight.isOver) {
        const auto& over = config.FlyFromCameraFlyOverVars;
        // Until ExitRangeMin the target is the point above the car. With 0.4 and 1, progress 0.7
        // gives exit 0.5, halfway from there to the resting place.
        const float exit =
            MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(over.ExitRangeMin, over.ExitRangeMax, progress));
        const Vec3 above = VectorUtility::WithY(end.position, over.YPosition) + forward * over.ForwardOffset;
        end = {glm::mix(above, end.position, exit), glm::slerp(start.rotation, end.rotation, exit)};
    }
    // Eases such as OutBack pass 1, which would carry the badge beyond its target.
    const float along = MathUtility::Clamp01(progress);
    Owner().SetPose({glm::mix(start.position, end.position, along), glm::slerp(start.rotation, end.rotation, along)});
}
