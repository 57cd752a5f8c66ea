// Owns what one flow creates. At the end the clean-ups run, newest first, then the disposables are disposed of in the
// order in which they came, then the objects are destroyed, newest first. One that fails does not stop the others.
#pragma once
#include "foundation/InstancingStage.h"

class ScopedSceneObjects {
public:
    ScopedSceneObjects() = default;
    ScopedSceneObjects(const ScopedSceneObjects&) = delete;
    ~ScopedSceneObjects();

    SceneObject& Add(SceneObject& sceneObject);
    template<class T>
        requires std::is_base_of_v<Component, T>
    T& Add(T& component) {
        if constexpr (requires { component.Dispose(); })
            _disposables.push_back([component = Ref<T>(&component)] {
                if (component) component->Dispose();
            });
        Add(component.Owner());
        return component;
    }
    void Add(Scope scope) { _disposables.push_back(Keep(std::move(scope))); }

    // What the factory makes, or nothing where it makes none.
    template<class Factory, class T = std::remove_pointer_t<std::invoke_result_t<Factory>>>
    T* Create(Factory factory, std::function<void(T&)> cleanup = {}) {
        T* made = factory();
        if (!made) return nullptr;
        Add(*made);
        if (cleanup)
            _cleanups.push_back([made = Ref<T>(made), cleanup = std::move(cleanup)] {
                if (made) cleanup(*made);
            });
        return made;
    }
    // A plain copy at the top level, awake at once.
    template<class T>
    T& Instantiate(const T& original, std::type_identity_t<std::function<void(T&)>> cleanup = {}) {
        return *Create([&] { return &::Instantiate(original); }, std::move(cleanup));
    }

    // Hands on the first failure when all is done.
    void Dispose();

private:
    static std::function<void()> Keep(Scope scope) {
        return [kept = std::make_shared<Scope>(std::move(scope))] { kept->Dispose(); };
    }
    std::vector<Ref<SceneObject>> _sceneObjects;
    std::vector<std::function<void()>> _disposables, _cleanups;
};
