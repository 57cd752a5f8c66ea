// The scenes that are loaded. Objects that are kept across scenes live in one of their own, which is never unloaded.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

class Scene final : public Object {
public:
    explicit Scene(std::string name) : _name(std::move(name)) {}
    const std::string& Name() const { return _name; }
    std::string DisplayName() const override { return _name; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }

private:
    friend class SceneObject;
    friend class Scenes;
    std::string _name;
    std::vector<SceneObject*> _roots;
};

class Scenes {
public:
    static Scene& Active();  // where new objects go
    static void SetActive(Scene& scene);
    static Scene& KeptAlive();
    static const std::vector<Scene*>& Loaded();  // the kept one last
    static Scene& Add(std::string name);         // a new, empty scene
    static void Unload(Scene& scene);            // destroys everything in it
    static void UnloadAll();                     // all but what is kept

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
    for (const auto* scene : Loaded()) {
        for (const auto* root : scene->Roots()) {
            for (auto* match : root->GetAllInChildren<T>(includeInactive)) found.push_back(match);
        }
    }
    return found;
}

template<class T>
T* Scenes::FindFirst(bool includeInactive) {
    for (const auto* scene : Loaded()) {
        for (const auto* root : scene->Roots()) {
            if (auto* match = root->GetInChildren<T>(includeInactive)) return match;
        }
    }
    return nullptr;
}
