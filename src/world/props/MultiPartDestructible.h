// A prop that falls to pieces: whole objects make room for loose ones when it is hit.
#pragma once
#include "cars/sound/AudioSourceRandomizer.h"
#include "engine/physics/RigidBody.h"
#include "world/props/DestructibleBase.h"

class MultiPartDestructible final : public DestructibleBase {
public:
    Ref<::DestroyForceSettings> DestroyForceSettings;
    Ref<AudioSourceRandomizer> DestroySound;  // may be absent
    std::vector<Ref<SceneObject>> UndestroyedObjects, DestroyedObjects;
    FIELDS(MultiPartDestructible, DestroyForceSettings, DestroySound, UndestroyedObjects, DestroyedObjects)

protected:
    void RememberPlace() override;
    void OnDestructibleBroken() override;
    void OnDestructibleReset() override;

private:
    struct RestorePose {
        Ref<SceneObject> Target;
        Ref<RigidBody> Rigidbody;
        Vec3 Position;
        Quat Rotation;
    };
    void Show(bool isWhole);

    std::vector<RestorePose> _restorePoses;
    std::vector<Ref<RigidBody>> _destroyedRigidbodies;
};
