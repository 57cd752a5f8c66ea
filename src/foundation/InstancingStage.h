// Copies of templates that are set up before any of their components wakes.
//
//   auto& row = InstancingStage::InstantiateUiTemplate(*_row, [&](MailRow& row) { row.Show(mail); });
//
// The copy of an active template is made under a hidden, inactive root and moves under its parent after the set-up.
// The copy of an inactive one stays inactive for the caller to activate.
#pragma once
#include "foundation/Scopes.h"

// Something that is destroyed at the end, and the scope that does it.
template<class T>
class Scoped : public Scope {
public:
    Scoped() = default;
    explicit Scoped(T& instance) : Scope(Destruction(instance)), _instance(&instance) {}
    T* Get() const { return _instance.Get(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }

private:
    static Action Destruction(T& instance) {
        return [instance = Ref<T>(&instance)] {
            if (!instance) return;
            if constexpr (std::is_same_v<T, SceneObject>)
                Destroy(instance.Get());
            else
                Destroy(&instance->Owner());
        };
    }
    Ref<T> _instance;
};

class InstancingStage {
public:
    template<class T>
    using Setup = std::function<void(std::type_identity_t<T>&)>;

    static SceneObject& GetStageRoot();

    // T is a component or a scene object.
    template<class T>
    static T& Instantiate(const T& original, const Setup<T>& additionalSetup = {}) {
        return Instantiate(original, nullptr, true, additionalSetup);
    }
    template<class T>
    static T& Instantiate(const T& original, SceneObject* parent, bool worldPositionStays,
                          const Setup<T>& additionalSetup = {});

    // For interfaces, whose places are those within their parent.
    template<class T>
    static T& InstantiateUi(const T& original, const Setup<T>& additionalSetup = {}) {
        return Instantiate(original, nullptr, false, additionalSetup);
    }
    template<class T>
    static T& InstantiateUi(const T& original, SceneObject* parent, const Setup<T>& additionalSetup = {}) {
        return Instantiate(original, parent, false, additionalSetup);
    }
    // For rows and the like: the template lies inactive beside its copies, which are activated after the set-up.
    template<class T>
    static T& InstantiateUiTemplate(const T& original, const Setup<T>& additionalSetup = {}) {
        return InstantiateUi<T>(original, ObjectOf(original).Parent(), [&](T& copy) {
            if (additionalSetup) additionalSetup(copy);
            ObjectOf(copy).SetActive(true);
        });
    }

    // The copy is destroyed with the scope.
    template<class T>
    static Scoped<T> InstantiateScoped(const T& original, const Setup<T>& additionalSetup = {}) {
        return Scoped<T>(Instantiate(original, additionalSetup));
    }
    template<class T>
    static Scoped<T> InstantiateScoped(const T& original, SceneObject* parent, bool worldPositionStays,
                                       const Setup<T>& additionalSetup = {}) {
        return Scoped<T>(Instantiate(original, parent, worldPositionStays, additionalSetup));
    }

private:
    static const SceneObject& ObjectOf(const SceneObject& object) { return object; }
    static const SceneObject& ObjectOf(const Component& component) { return component.Owner(); }
    static SceneObject& ObjectOf(SceneObject& object) { return object; }
    static SceneObject& ObjectOf(Component& component) { return component.Owner(); }
};

template<class T>
T& InstancingStage::Instantiate(const T& original, SceneObject* parent, bool worldPositionStays,
                                const Setup<T>& additionalSetup) {
    const bool isActive = ObjectOf(original).ActiveSelf();
    auto& stage = GetStageRoot();
    T& copy = ::Instantiate(original, isActive ? &stage : parent, worldPositionStays);
    SceneObject& object = ObjectOf(copy);
    if (additionalSetup) {
        Scoped<SceneObject> unlessItFails(object);
        additionalSetup(copy);
        unlessItFails.Release();
    }
    // A set-up that has moved the copy elsewhere is left alone.
    if (isActive && (parent || object.Parent() == &stage)) object.SetParent(parent, worldPositionStays);
    return copy;
}
