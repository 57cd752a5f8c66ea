/*
 * While enabled, keeps a separate convex body at the car's pose and gives it the car's velocities
 * in each physics step. The body is made in OnEnable and destroyed in OnDisable; between the two,
 * Follow does nothing.
 */
#include "cars/CarDestroyerCollider.h"

#include "engine/physics/Collider.h"

REGISTER_TYPE(CarDestroyerCollider);

void CarDestroyerCollider::Awake() {
    // The manager raises this after it has placed the car, so Follow already reads the new pose.
    CarManager->Teleported.Add(this, [this] { Follow(true); });
}

void CarDestroyerCollider::OnEnable() {
    auto& object = SceneObject::Create("CarDestroyerCollider");
    object.SetLayer(Layer::Destroyer);
    object.SetPose(Owner().WorldPose());
    auto& collider = object.AddComponent<::MeshCollider>();
    collider.IsConvex = true;
    collider.Mesh = MeshCollider;
    collider.Refresh();
    auto& body = object.AddComponent<RigidBody>();
    body.IsContinuous = true;
    body.Mass = 1000;
    _managedBody = &body;
}

void CarDestroyerCollider::OnDisable() {
    if (_managedBody) Destroy(&_managedBody->Owner());
    _managedBody = nullptr;
}

void CarDestroyerCollider::FixedUpdate() { Follow(false); }

void CarDestroyerCollider::Follow(bool atOnce) {
    if (!_managedBody) return;
    const auto& car = CarManager->Rigidbody();
    const Pose pose{car.Position(), car.Rotation()};
    // A teleport sets the pose outright, so that the body does not travel the way between.
    atOnce ? _managedBody->SetPose(pose) : _managedBody->MoveTo(pose);
    _managedBody->SetVelocity(car.Velocity());
    _managedBody->SetAngularVelocity(car.AngularVelocity());
}
