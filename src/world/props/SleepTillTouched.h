// A loose thing that lies still until something bumps into it. It is back in its place when somebody comes again.
#pragma once
#include "cars/simulation/RigidbodyState.h"
#include "engine/physics/RigidBody.h"
#include "world/VisibilityGrid.h"

class SleepTillTouched final : public Component {
public:
    FIELDS(SleepTillTouched)

    void Awake() override;
    void OnDestroy() override;

private:
    Ref<RigidBody> _rigidbody;
    RigidbodyState _rigidbodyState;
    RuntimeDisposeCallback _visibilitySubscription;
};
