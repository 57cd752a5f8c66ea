/*
 * Tells components which colliders touch. TellContacts gathers Bullet's contact points by pair of
 * colliders, compares the pairs with those of the call before and calls the receivers on both
 * sides. New pairs enter and lasting solid ones stay; triggers are told of the start only, and no
 * end is told. A receiver may remove a collider, so pairs are looked up by id again between calls.
 */
#include "engine/physics/Contacts.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"

namespace {

std::vector<std::uint64_t> touching;  // pairs of colliders after the last step, sorted

struct Touch {
    std::uint64_t pair;  // their ids, the smaller one first
    Collider* a;
    Collider* b;
    bool isTrigger;
    std::vector<ContactPoint> points;  // normals towards a

    // Goes by the ids, not the pointers, which may dangle by now.
    bool IsOver() const { return !Collider::Find(std::uint32_t(pair >> 32)) || !Collider::Find(std::uint32_t(pair)); }
};

std::vector<Touch> FindTouches() {
    std::vector<Touch> touches;
    auto& dispatcher = *PhysicsWorld::Bullet().getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const auto& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const auto *objectA = manifold.getBody0(), *objectB = manifold.getBody1();
        for (int p = 0; p < manifold.getNumContacts(); ++p) {
            const auto& point = manifold.getContactPoint(p);
            // Bullet also keeps points that are close but still apart.
            if (point.getDistance() > 0) continue;
            auto *a = Collider::Of(*objectA, point.m_index0), *b = Collider::Of(*objectB, point.m_index1);
            if (!a || !b) continue;
            ContactPoint told{FromBullet(point.getPositionWorldOnB()), FromBullet(point.m_normalWorldOnB)};
            // Bullet's normal points from B to A, so a swap has to turn it to keep it towards a.
            // Ids 7 and 3 become 3 in the upper half and 7 in the lower, whichever way round
            // Bullet names them.
            if (a->Id() > b->Id()) std::swap(a, b), told.normal = -told.normal;
            const auto pair = std::uint64_t(a->Id()) << 32 | b->Id();
            auto found = std::ranges::find(touches, pair, &Touch::pair);
            if (found == touches.end()) {
                const bool isTrigger = !objectA->hasContactResponse() || !objectB->hasContactResponse();
                found = touches.insert(found, {pair, a, b, isTrigger, {}});
            }
            found->points.push_back(told);
        }
    }
    // The next call searches these pairs by bisection, which needs them in order.
    std::ranges::sort(touches, {}, &Touch::pair);
    return touches;
}

Vec3 VelocityBeforeStep(const Collider& collider) {
    const auto* body = collider.Body();
    return body ? body->VelocityBeforeStep() : Vec3{0};
}

// Tells one side: the components on the collider's own object and on its body's.
void TellSide(const Touch& touch, Collider& own, Collider& other, std::span<const ContactPoint> points, bool isNew) {
    // Collected before the first call, because a receiver may add or remove components. One that
    // is gone by its turn is skipped.
    std::vector<Ref<Component>> told;
    for (auto* component : own.Owner().Components()) told.push_back(component);
    // A collider on the body's own object would otherwise tell its components twice.
    if (auto* body = own.Body(); body && &body->Owner() != &own.Owner())
        for (auto* component : body->Owner().Components()) told.push_back(component);
    // The step has already changed the speeds by the impact. If own moved at 20 and other stood
    // still, this gives -20 along that direction.
    const Contact contact{own, other, VelocityBeforeStep(other) - VelocityBeforeStep(own), points};
    for (const auto& component : told) {
        if (!component || !component->IsActiveAndEnabled()) continue;
        if (touch.IsOver()) return;  // by what a call before did
        try {
            if (touch.isTrigger) {
                if (auto* receiver = dynamic_cast<ITriggerReceiver*>(component.Get()))
                    receiver->OnTriggerEnter(own, other);
            } else if (auto* receiver = dynamic_cast<IContactReceiver*>(component.Get())) {
                isNew ? receiver->OnContactEnter(contact) : receiver->OnContactStay(contact);
            }
        } catch (...) {
            // Caught for each receiver, so that one that throws does not silence the rest.
            Log::Exception(std::current_exception(), component.Get());
        }
    }
}

void Tell(const Touch& touch, bool isNew) {
    if (touch.isTrigger && !isNew) return;
    if (touch.IsOver()) return;
    TellSide(touch, *touch.a, *touch.b, touch.points, isNew);
    if (touch.IsOver()) return;
    // Each side gets normals that point towards itself.
    auto turned = touch.points;
    for (auto& point : turned) point.normal = -point.normal;
    TellSide(touch, *touch.b, *touch.a, turned, isNew);
}

}  // namespace

void TellContacts() {
    const auto touches = FindTouches();
    const auto before = std::exchange(touching, {});
    // Complete before anyone is told. A collider keeps its id through Refresh, so a pair that
    // still touches after one does not enter anew.
    for (const auto& touch : touches) touching.push_back(touch.pair);
    for (const auto& touch : touches) Tell(touch, !std::ranges::binary_search(before, touch.pair));
}
