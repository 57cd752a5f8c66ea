// A piece of behaviour or data on a scene object.
//
// Callbacks, in this order: construction, the caller's set-up, Awake (once, when first active in the hierarchy),
// OnEnable, Start (before the first update or fixed step), FixedUpdate, Update, LateUpdate, OnDisable, OnDestroy.
// Set-up runs before Awake, which must not undo it. Ordinary methods work on a component that never woke.
// OnDestroy comes for every component, also for one that never woke. An exception in a callback is logged.
// Overrides are public, so that the engine can tell which callbacks a class has.
#pragma once
#include "engine/data/Fields.h"

class Component;
class Placement;
class SceneObject;
void Destroy(Component* component);

class Component : public Object {
public:
    SceneObject& Owner() const { return *_owner; }
    std::string DisplayName() const override;

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const { return _isRunning; }

    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnParentChanged() {}    // of its object or of one above it
    virtual void OnChildrenChanged() {}  // a child came, went, moved among its sisters or switched its active flag
    virtual void OnApplicationPause(bool isPaused) {}
    virtual void OnApplicationFocus(bool hasFocus) {}

    const TypeTable& Type() const { return *_type; }

    // The same component as another class or interface of it, or none. Cheaper than a dynamic_cast.
    template<class T>
    T* As() const;
    virtual Placement* AsPlacement() { return nullptr; }  // where it decides about the object's place

protected:
    void Free() final;

private:
    friend class SceneObject;
    friend class ComponentLists;
    friend class Cloner;
    friend void Destroy(Component*);
    SceneObject* _owner = nullptr;
    const TypeTable* _type = nullptr;
    int _places[3] = {-1, -1, -1};  // in the lists of fixed, normal and late updates
    bool _isEnabled = true;
    bool _isAwake = false;
    bool _isRunning = false;  // OnEnable came, OnDisable did not yet
    bool _isStarted = false;
};

namespace fields_detail {
// How far the T of each type of component lies from its Component, by the type's number.
inline constexpr std::ptrdiff_t NotAsked = PTRDIFF_MIN, HasNone = PTRDIFF_MIN + 1;
template<class T>
inline constinit std::vector<std::ptrdiff_t> Offsets;
}  // namespace fields_detail

template<class T>
T* Component::As() const {
    using namespace fields_detail;
    auto& offsets = Offsets<T>;
    const std::size_t number = _type->number;
    if (number >= offsets.size()) offsets.resize(number + 1, NotAsked);
    auto* self = const_cast<Component*>(this);
    std::ptrdiff_t& offset = offsets[number];
    if (offset == NotAsked) {
        auto* found = dynamic_cast<T*>(self);
        offset = found ? reinterpret_cast<char*>(found) - reinterpret_cast<char*>(self) : HasNone;
    }
    return offset == HasNone ? nullptr : reinterpret_cast<T*>(reinterpret_cast<char*>(self) + offset);
}

enum : std::uint32_t { HasFixedUpdate = 1, HasUpdate = 2, HasLateUpdate = 4 };

template<class T>
    requires std::is_base_of_v<Component, T>
struct ComponentCallbacks<T> {
    static constexpr std::uint32_t Value =
        (std::is_same_v<decltype(&T::FixedUpdate), decltype(&Component::FixedUpdate)> ? 0 : HasFixedUpdate) |
        (std::is_same_v<decltype(&T::Update), decltype(&Component::Update)> ? 0 : HasUpdate) |
        (std::is_same_v<decltype(&T::LateUpdate), decltype(&Component::LateUpdate)> ? 0 : HasLateUpdate);
};
