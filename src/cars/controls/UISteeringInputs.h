// Steering on the left half of a touch screen: by two buttons, or by a wheel that comes to the finger.
#pragma once
#include "cars/controls/GameplayPointers.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Graphic.h"

class UISteeringButtonsInput final : public GameplayPointerReceiver {
public:
    Ref<Graphic> LeftGraphic, RightGraphic;
    Colour ActiveColor, InactiveColor;
    FIELDS(UISteeringButtonsInput, LeftGraphic, RightGraphic, ActiveColor, InactiveColor)

    bool LeftDown = false, RightDown = false;
    bool AnyInput() const { return !_trackedPointers.empty(); }

    Rect PointerArea() const override { return LeftHalf(); }
    void OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) override;
    void OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) override;
    void Update() override { Recompute(); }

private:
    void Recompute();
    std::vector<std::shared_ptr<GameplayPointer>> _trackedPointers;
};

class UISteeringWheelInput final : public GameplayPointerReceiver {
public:
    Ref<::Graphic> Graphic;
    Ref<RectTransform> SteeringWheelArea;
    Ref<SceneObject> RotateRoot;
    Colour ActiveColor, InactiveColor;
    Ref<AnimationSequence> DeselectAnim;
    float YBuffer = 125;  // pixels that the finger may go up and down before the wheel follows
    float MinSensitivity = 3, MaxSensitivity = 0.5f;
    float MaxVisualAngle = 80;  // degrees at full steering
    FIELDS(UISteeringWheelInput, Graphic, SteeringWheelArea, RotateRoot, ActiveColor, InactiveColor, DeselectAnim,
           YBuffer, MinSensitivity, MaxSensitivity, MaxVisualAngle)

    float Steering = 0;  // -1 left, 1 right
    bool AnyInput() const { return !_trackedPointers.empty(); }

    Rect PointerArea() const override { return LeftHalf(); }
    void OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) override;
    void OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) override;
    void OnEnable() override;
    void Update() override;

private:
    void MoveWheelTo(Vec2 screenPosition);
    std::vector<std::shared_ptr<GameplayPointer>> _trackedPointers;
    Vec2 _steeringWheelAreaStartPos{0};
};
