// Temporary changes: whoever makes one holds a scope, and the change is undone when the scope goes.
//
//   const auto muted = mixer.MuteScope();        undone at the end of the block, on every path out of it
//   _muted = mixer.MuteScope();                  kept for longer: undone with its owner, or by _muted.Dispose()
//
// Scopes pass on by move and undo their change once. They do nothing when the game is quitting, so that tearing down
// scenes runs no game code. What must be awaited goes through WithScopes (engine/core/Task.h).
#pragma once
#include <functional>

#include "engine/core/Task.h"
#include "engine/scene/SceneObject.h"

class [[nodiscard]] Scope {
public:
    using Action = std::move_only_function<void()>;

    Scope() = default;
    explicit Scope(Action undo) : Scope(std::move(undo), false) {}
    Scope(Scope&& other) noexcept
        : _undo(std::exchange(other._undo, nullptr)), _evenWhenQuitting(other._evenWhenQuitting) {}
    Scope& operator=(Scope&& other) noexcept {
        std::swap(_undo, other._undo);
        std::swap(_evenWhenQuitting, other._evenWhenQuitting);
        other.End();
        return *this;
    }
    ~Scope() { End(); }

    // Undoes the change now; a failure goes on to the caller.
    void Dispose();
    // The change stays.
    void Release() { _undo = nullptr; }
    explicit operator bool() const { return _undo != nullptr; }

protected:
    Scope(Action undo, bool evenWhenQuitting) : _undo(std::move(undo)), _evenWhenQuitting(evenWhenQuitting) {}

private:
    void End() noexcept;  // a failure is logged
    Action _undo;
    bool _evenWhenQuitting = false;
};

// What most operations return that make a temporary change.
using RuntimeDisposeCallback = Scope;
using SubscriptionCleaner = Scope;

// Undoes its change while the game is quitting, too: for the state of drivers and devices.
class DisposeCallback : public Scope {
public:
    explicit DisposeCallback(Action callback) : Scope(std::move(callback), true) {}
};

// Does something at once and undoes it at the end; neither when the game is quitting.
class RuntimeSetupCleanUpScope : public Scope {
public:
    RuntimeSetupCleanUpScope(Action setup, Action cleanUp);
};

// These set the opposite at the end, whatever was set before.
class RuntimeEnableComponentScope : public Scope {
public:
    explicit RuntimeEnableComponentScope(Component& component);
};
class RuntimeDisableComponentScope : public Scope {
public:
    explicit RuntimeDisableComponentScope(Component& component);
};
class RuntimeEnableSceneObjectScope : public Scope {
public:
    explicit RuntimeEnableSceneObjectScope(SceneObject& sceneObject);
    explicit RuntimeEnableSceneObjectScope(Component& component) : RuntimeEnableSceneObjectScope(component.Owner()) {}
};
class RuntimeDisableSceneObjectScope : public Scope {
public:
    explicit RuntimeDisableSceneObjectScope(SceneObject& sceneObject);
    explicit RuntimeDisableSceneObjectScope(Component& component) : RuntimeDisableSceneObjectScope(component.Owner()) {}
};

// An end that must be awaited. It can be given to AsyncScopes::Add as it stands.
class RuntimeAsyncDisposeCallback {
public:
    explicit RuntimeAsyncDisposeCallback(std::function<Task<>()> callback) : _callback(std::move(callback)) {}
    Task<> DisposeAsync() const;
    Task<> operator()() const { return DisposeAsync(); }

private:
    std::function<Task<>()> _callback;
};
