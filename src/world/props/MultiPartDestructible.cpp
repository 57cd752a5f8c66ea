/*
 * Swaps whole objects for loose ones when hit and puts both back on reset. RememberPlace notes
 * poses and bodies once; breaking and resetting work from these lists, so it has to run while
 * everything is still in place.
 */
#include "world/props/MultiPartDestructible.h"

#include <unordered_set>

REGISTER_TYPE(MultiPartDestructible);

void MultiPartDestructible::RememberPlace() {
    std::unordered_set<SceneObject*> seen;
    for (const auto* objects : {&UndestroyedObjects, &DestroyedObjects})
        for (const auto& object : *objects) {
            // An object named in both lists is noted once. Only the listed objects are compared,
            // not their children.
            if (!object || !seen.insert(object.Get()).second) continue;
            object->EachInHierarchy([&](SceneObject& part) {
                _restorePoses.push_back({&part, part.GetComponent<RigidBody>(), part.Position(), part.Rotation()});
            });
        }
    for (const auto& object : DestroyedObjects)
        if (object)
            for (auto* body : object->GetAllInChildren<RigidBody>(true)) _destroyedRigidbodies.push_back(body);
    // So that this object hears what its triggers touch.
    Owner().GetOrAddComponent<RigidBody>().IsKinematic = true;
}

void MultiPartDestructible::Show(bool isWhole) {
    for (const auto& object : UndestroyedObjects)
        if (object) object->SetActive(isWhole);
    for (const auto& object : DestroyedObjects)
        if (object) object->SetActive(!isWhole);
}

void MultiPartDestructible::OnDestructibleBroken() {
    // The loose parts are switched on before the push, so that the impulses meet active bodies.
    Show(false);
    for (const auto& body : _destroyedRigidbodies)
        if (body) DestroyForceSettings->ApplyForces(*body, _destroyingEntityInfo);
    if (DestroySound) DestroySound->TriggerSound(1);
}

void MultiPartDestructible::OnDestructibleReset() {
    Show(true);
    for (const auto& [target, body, position, rotation] : _restorePoses) {
        if (!target) continue;
        target->SetPose({position, rotation});
        if (!body) continue;
        // Without this a piece would fly on from its old place with the speed of the last hit.
        body->SetVelocity(Vec3{0});
        body->SetAngularVelocity(Vec3{0});
        body->Sleep();
    }
}
