// Turns its object steadily.
#pragma once
#include "engine/scene/SceneObject.h"

class Spinner final : public Component {
public:
    Vec3 SpinAxis{0, 1, 0};  // the object's own
    float SpinRate = 0;      // degrees a second
    void Update() override;
    FIELDS(Spinner, SpinAxis, SpinRate)
};
