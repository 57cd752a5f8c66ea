/*
 * Runs the undo actions that scopes hold. Dispose passes failures on, while End, which destruction
 * and move assignment use, logs them and always leaves the scope empty.
 */
#include "foundation/Scopes.h"

#include "engine/frame/App.h"
#include "foundation/D.h"

void Scope::Dispose() {
    if (!_undo || !(App::IsPlaying() || _evenWhenQuitting)) return;
    // Emptied before the call, so an undo that throws or disposes of its own scope does not run
    // twice.
    std::exchange(_undo, nullptr)();
}

void Scope::End() noexcept {
    try {
        Dispose();
    } catch (...) {
        D::Exception();
    }
    // Dispose keeps the action when the game is not playing; it is dropped here unrun.
    _undo = nullptr;
}

RuntimeSetupCleanUpScope::RuntimeSetupCleanUpScope(Action setup, Action cleanUp) : Scope(std::move(cleanUp)) {
    // The base already holds the clean-up, so it still runs if the setup throws.
    if (App::IsPlaying() && setup) setup();
}

template<class Target>
static Scope::Action Switch(Target& target, void (Target::*set)(bool), bool isOn) {
    (target.*set)(isOn);
    return [target = Ref(&target), set, isOn] {
        // The target may be gone before the scope is.
        if (target) (target.Get()->*set)(!isOn);
    };
}
RuntimeEnableComponentScope::RuntimeEnableComponentScope(Component& component)
    : Scope(Switch(component, &Component::SetEnabled, true)) {}
RuntimeDisableComponentScope::RuntimeDisableComponentScope(Component& component)
    : Scope(Switch(component, &Component::SetEnabled, false)) {}
RuntimeEnableSceneObjectScope::RuntimeEnableSceneObjectScope(SceneObject& sceneObject)
    : Scope(Switch(sceneObject, &SceneObject::SetActive, true)) {}
RuntimeDisableSceneObjectScope::RuntimeDisableSceneObjectScope(SceneObject& sceneObject)
    : Scope(Switch(sceneObject, &SceneObject::SetActive, false)) {}

Task<> RuntimeAsyncDisposeCallback::DisposeAsync() const {
    return App::IsPlaying() && _callback ? _callback() : Finished();
}
