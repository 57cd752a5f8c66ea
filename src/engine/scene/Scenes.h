// The scenes that are loaded, as a whole.
#pragma once
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

class Scenes {
public:
    static void Unload(Scene& scene);  // destroys everything in it
    static void UnloadAll();           // all but what is kept

    // In hierarchy order, over all loaded scenes.
    template<class T>
    static std::vector<T*> FindAll(bool includeInactive = false);
    template<class T>
    static T* FindFirst(bool includeInactive = false);

private:
    friend class App;
    static void Reset();  // the kept ones too
};

template<class T>
std::vector<T*> Scenes::FindAll(bool includeInactive) {
    std::vector<T*> found;
    for (const auto* scene : Scene::Loaded()) {
        for (const auto* root : scene->Roots()) {
            for (auto* match : root->GetAllInChildren<T>(includeInactive)) found.push_back(match);
        }
    }
    return found;
}

template<class T>
T* Scenes::FindFirst(bool includeInactive) {
    for (const auto* scene : Scene::Loaded()) {
        for (const auto* root : scene->Roots()) {
            if (auto* match = root->GetInChildren<T>(includeInactive)) return match;
        }
    }
    return nullptr;
}
