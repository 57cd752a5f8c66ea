// Turns its object for as long as it is shown.
#pragma once
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

class UiSpinner final : public Component {
public:
    float DegreesPerSecond = 0;

    void Update() override {
        const Quat turn = FromEuler({0, 0, DegreesPerSecond * Time::SmoothDeltaTime()});
        Owner().SetLocalRotation(Owner().LocalRotation() * turn);
    }
    FIELDS(UiSpinner, DegreesPerSecond)
};
