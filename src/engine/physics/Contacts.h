// Implemented by components that want to know what touches them: on the collider's own object or on its body's.
#pragma once
#include <span>

#include "engine/math/Math.h"

class Collider;
class RigidBody;

struct ContactPoint {
    Vec3 position{0};
    Vec3 normal{0};  // towards the one who is told
};

struct Contact {
    Collider& own;
    Collider& other;
    Vec3 relativeVelocity{0};  // of the other as seen from this one, before they met
    std::span<const ContactPoint> points;
};

class IContactReceiver {
public:
    virtual ~IContactReceiver() = default;
    virtual void OnContactEnter(const Contact& contact) {}
    virtual void OnContactStay(const Contact& contact) {}  // in every further step
};

// Told to both sides, the trigger and whatever came into it.
class ITriggerReceiver {
public:
    virtual ~ITriggerReceiver() = default;
    virtual void OnTriggerEnter(Collider& own, Collider& other) {}
};

void TellContacts();  // of the step that has just run
