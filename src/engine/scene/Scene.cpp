#include "engine/scene/Scene.h"

#include <algorithm>

namespace {
struct LoadedScenes {
    std::vector<Scene*> all;  // the kept one last
    Scene* kept = Object::New<Scene>("Kept across scenes");
    Scene* active = nullptr;
    LoadedScenes() { all.push_back(kept); }
};
LoadedScenes& Loaded_() {
    static auto& scenes = *new LoadedScenes;
    return scenes;
}
}  // namespace

Scene& Scenes::Active() {
    auto& scenes = Loaded_();
    if (!scenes.active) scenes.active = scenes.all.size() > 1 ? scenes.all.front() : &Add("Empty");
    return *scenes.active;
}

void Scenes::SetActive(Scene& scene) { Loaded_().active = &scene; }
Scene& Scenes::KeptAlive() { return *Loaded_().kept; }
const std::vector<Scene*>& Scenes::Loaded() { return Loaded_().all; }

Scene& Scenes::Add(std::string name) {
    auto& scenes = Loaded_();
    auto* scene = Object::New<Scene>(std::move(name));
    scenes.all.insert(scenes.all.end() - 1, scene);
    return *scene;
}

void Scenes::Unload(Scene& scene) {
    auto& scenes = Loaded_();
    while (!scene._roots.empty()) Destroy(scene._roots.back());
    if (&scene == scenes.kept) return;
    std::erase(scenes.all, &scene);
    if (scenes.active == &scene) scenes.active = nullptr;
    scene.Retire();
}

void Scenes::UnloadAll() {
    auto& scenes = Loaded_();
    while (scenes.all.size() > 1) Unload(*scenes.all.front());
}

void Scenes::Reset() {
    UnloadAll();
    Unload(*Loaded_().kept);
}
