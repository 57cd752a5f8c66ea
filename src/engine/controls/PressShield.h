// Keeps presses from all that lies below it: for a moment after it came, where hands may still drive, or for good while
// its view leaves. What is under it stays covered all the same, and looks as if it could be pressed.
#pragma once
#include "engine/scene/Component.h"

class PressShield final : public Component {
public:
    float Seconds = 0.7f;
    static float TimeLeft(const SceneObject& object);  // until presses count there; infinite while its view leaves
    void OnEnable() override;
    FIELDS(PressShield, Seconds)

private:
    double _since = 0;
};
