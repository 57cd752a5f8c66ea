// A prop of one piece: a still trigger until it is hit, then a body that flies.
#pragma once
#include "cars/sound/AudioSourceRandomizer.h"
#include "engine/physics/RigidBody.h"
#include "world/props/DestructibleBase.h"

class SinglePartDestructible final : public DestructibleBase {
public:
    Ref<::DestroyForceSettings> DestroyForceSettings;
    Ref<AudioSourceRandomizer> DestroySound;  // may be absent
    FIELDS(SinglePartDestructible, DestroyForceSettings, DestroySound)

protected:
    void RememberPlace() override;
    void OnDestructibleBroken() override;
    void OnDestructibleReset() override;

private:
    Vec3 _startPosition{0};
    Quat _startRotation{1, 0, 0, 0};
    Ref<RigidBody> _rigidbody;
    std::vector<Ref<Collider>> _colliders;
};
