// A stick on the screen, led by a drag surface. While a key holds that, the arrows push the stick.
#pragma once
#include "engine/controls/Focus.h"
#include "engine/data/Curve.h"
#include "engine/ui/RectTransform.h"
#include "ui/UiDragEventGenerator.h"

class UiJoystick final : public FocusSteps {
public:
    Vec2 GetJoystickInput() const { return Vec2(_joystickInput); }
    float GetSingleAxisInput() const;  // of the axis that is free, or how far it is pushed at all
    bool IsDragging() const { return _dragEventGenerator->IsDragging(); }

    bool Take(const Selectable& from, Vec2 direction) override;
    void Update() override;
    void LateUpdate() override;
    FIELDS(UiJoystick, _lockX, _lockY, _snapToFinger, _inputCurve, _dragEventGenerator, _joystickBase, _joystickHandle)

private:
    float Radius() const;      // of the base, in units of its canvas
    Vec2 WayOfFinger() const;  // in shares of the way to the edge
    bool IsHeldByKey() const;
    bool _lockX = false, _lockY = false;
    bool _snapToFinger = true;  // the base jumps to where the finger went down
    Curve _inputCurve = Curve::Line();
    Ref<UiDragEventGenerator> _dragEventGenerator;
    Ref<RectTransform> _joystickBase, _joystickHandle;
    bool _positionsInitialised = false;
    Vec3 _joystickInput{0};
    Vec3 _baseStartPosition{0};
};
