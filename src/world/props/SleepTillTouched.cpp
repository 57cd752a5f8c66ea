/*
 * Puts a loose body to sleep at the start, switches its object off out of view and restores the
 * first state on return.
 */
#include "world/props/SleepTillTouched.h"

REGISTER_TYPE(SleepTillTouched);

void SleepTillTouched::Awake() {
    _rigidbody = Owner().GetComponent<RigidBody>();
    if (_rigidbody) {
        _rigidbodyState = RigidbodyState(*_rigidbody);
        _rigidbody->Sleep();
    }
    _visibilitySubscription = VisibilityGrid::RegisterForVisibilityChanges(
        Owner().Position(),
        [this] {
            Owner().SetActive(true);
            if (!_rigidbody) return;
            _rigidbodyState.Restore(*_rigidbody);
            // Comes after Restore, so that the body sleeps even if that woke it.
            _rigidbody->Sleep();
        },
        [this] { Owner().SetActive(false); });
}

void SleepTillTouched::OnDestroy() { _visibilitySubscription = {}; }
