// A second body that goes with a car, on a layer of its own. It breaks props, which cars pass through otherwise.
#pragma once
#include "cars/CarManager.h"

class CarDestroyerCollider final : public Component {
public:
    bool Manages(const RigidBody& body) const { return _managedBody == &body; }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void FixedUpdate() override;
    FIELDS(CarDestroyerCollider, MeshCollider, CarManager)

private:
    void Follow(bool atOnce);

    Ref<CollisionMesh> MeshCollider;  // its shape
    Ref<::CarManager> CarManager;
    Ref<RigidBody> _managedBody;
};
