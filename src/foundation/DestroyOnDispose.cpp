#include "foundation/DestroyOnDispose.h"

#include "engine/controls/EventSystem.h"
#include "engine/frame/App.h"

template<class Interface>
static Component* LiveComponent(Interface& disposable) {
    auto* component = dynamic_cast<Component*>(&disposable);
    return App::IsPlaying() && component && component->IsAlive() ? component : nullptr;
}

void IRuntimeDestroyOnDispose::Dispose() {
    auto* component = LiveComponent(*this);
    if (!component) return;
    struct Destruction {
        Ref<SceneObject> object;
        ~Destruction() {
            if (object) Destroy(object.Get());
        }
    } const destruction{&component->Owner()};
    PreDisposeDestroy();
}

// The component comes first, so that it stays in memory while its outro runs.
static Task<> DestroyAfterOutro(Component& component, IRuntimeDestroyOnDisposeAsync& screen) {
    EventSystem::Close(component.Owner());
    std::exception_ptr failure;
    try {
        co_await screen.PreDisposeDestroyAsync();
    } catch (...) {
        failure = std::current_exception();
    }
    if (component.IsAlive()) Destroy(&component.Owner());
    if (failure) std::rethrow_exception(failure);
    if (!App::IsPlaying()) throw Cancelled{};  // the game was quit meanwhile: whoever waits for it goes no further
}

Task<> IRuntimeDestroyOnDisposeAsync::DisposeAsync() {
    auto* component = LiveComponent(*this);
    return component ? DestroyAfterOutro(*component, *this) : Finished();
}
