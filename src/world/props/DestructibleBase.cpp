/*
 * Breaks a prop at the first touch of a destroyer and makes it whole again. A contact notes what
 * hit, sets Broken and calls the subclass's hook; leaving view or ResetAll leads back. Enabled
 * props stand in one shared list, which ResetAll walks.
 */
#include "world/props/DestructibleBase.h"

#include "engine/physics/Collider.h"
#include "foundation/ListUtility.h"

void DestructibleBase::Awake() {
    RememberPlace();
    _visibilitySubscription = VisibilityGrid::RegisterForVisibilityChanges(
        Owner().Position(), [this] { Owner().SetActive(true); },
        [this] {
            Owner().SetActive(false);
            ResetDestructible();
        });
}

void DestructibleBase::OnEnable() { DestructibleUtility::Register(*this); }
void DestructibleBase::OnDisable() { DestructibleUtility::Unregister(*this); }
void DestructibleBase::OnDestroy() { _visibilitySubscription = {}; }

void DestructibleBase::OnTriggerEnter(Collider&, Collider& other) {
    // Broken shuts out further contacts until the reset, so a car with several colliders pushes
    // the prop once.
    if (other.Owner().GetLayer() != DestructibleUtility::DestroyerLayer || Broken) return;
    _destroyingEntityInfo = DestroyingEntityInfo::TryDetermineFromCollider(other);
    BreakDestructible();
}

void DestructibleBase::BreakDestructible() {
    Broken = true;
    OnDestructibleBroken();
}

void DestructibleBase::ResetDestructible() {
    Broken = false;
    OnDestructibleReset();
    // BreakDestructible can also be called without a contact; it must not push with the data of an
    // earlier hit.
    _destroyingEntityInfo = {};
}

void DestructibleBase::ResetAllDestructibles() { DestructibleUtility::ResetAll(); }

std::vector<Ref<DestructibleBase>>& DestructibleUtility::AllActiveDestructibles() {
    static auto& all = *new std::vector<Ref<DestructibleBase>>;
    return all;
}

void DestructibleUtility::Register(DestructibleBase& destructible) {
    AllActiveDestructibles().push_back(&destructible);
}

void DestructibleUtility::Unregister(DestructibleBase& destructible) {
    std::erase(AllActiveDestructibles(), Ref(&destructible));
}

void DestructibleUtility::ResetAll() {
    ListUtility::ClearNullEngineObjects(AllActiveDestructibles());
    // Walks a copy, since a reset may switch objects on or off and so change the list.
    for (const auto& destructible : std::vector(AllActiveDestructibles())) destructible->ResetDestructible();
}
