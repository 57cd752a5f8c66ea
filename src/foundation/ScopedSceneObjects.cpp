/*
 * Collects what a flow makes and tears it down in three passes, holding back the first exception
 * until the passes are over.
 */
#include "foundation/ScopedSceneObjects.h"

#include <ranges>

#include "engine/frame/App.h"
#include "foundation/D.h"

SceneObject& ScopedSceneObjects::Add(SceneObject& sceneObject) {
    _sceneObjects.push_back(&sceneObject);
    return sceneObject;
}

void ScopedSceneObjects::Dispose() {
    // Outside play nothing runs, and the lists stay as they are.
    if (!App::IsPlaying()) return;
    std::exception_ptr failure;
    const auto run = [&](const std::function<void()>& action) {
        try {
            action();
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    };
    // Each list is emptied before its entries run, so a second call does not repeat them.
    for (const auto& cleanup : std::exchange(_cleanups, {}) | std::views::reverse) run(cleanup);
    for (const auto& disposable : std::exchange(_disposables, {})) run(disposable);
    for (const auto& object : std::exchange(_sceneObjects, {}) | std::views::reverse)
        if (object) Destroy(object.Get());
    if (failure) std::rethrow_exception(failure);
}

ScopedSceneObjects::~ScopedSceneObjects() {
    try {
        // An exception leaving a destructor would end the program.
        Dispose();
    } catch (...) {
        D::Exception();
    }
}
