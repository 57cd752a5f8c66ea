// A prop that a car knocks over. It breaks when something on the layer Destroyer enters one of its triggers, stays
// broken, and is whole again when nobody sees it or a race starts anew.
#pragma once
#include "engine/physics/Contacts.h"
#include "world/VisibilityGrid.h"
#include "world/props/DestroyForceSettings.h"

class DestructibleBase : public Component, public ITriggerReceiver {
public:
    void BreakDestructible();
    void ResetDestructible();
    static void ResetAllDestructibles();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnTriggerEnter(Collider& own, Collider& other) override;

protected:
    bool Broken = false;

    virtual void OnDestructibleBroken() = 0;
    virtual void OnDestructibleReset() = 0;
    virtual void RememberPlace() = 0;  // as it was placed, before anything moves it
    DestroyingEntityInfo _destroyingEntityInfo;

private:
    RuntimeDisposeCallback _visibilitySubscription;
};

class DestructibleUtility {
public:
    static constexpr Layer DestroyerLayer = Layer::Destroyer, DestructibleObjectLayer = Layer::Destructible;

    static void Register(DestructibleBase& destructible);
    static void Unregister(DestructibleBase& destructible);
    static void ResetAll();  // those that are switched off were reset when they left view

private:
    static std::vector<Ref<DestructibleBase>>& AllActiveDestructibles();
};
