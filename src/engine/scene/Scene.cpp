/*
 * Keeps the list of loaded scenes and which of them is active. The kept scene is made with the
 * list and stays its last entry.
 */
#include "engine/scene/Scene.h"

namespace {
struct LoadedScenes {
    std::vector<Scene*> all;  // the kept one last
    Scene* active = nullptr;
};
}  // namespace

static LoadedScenes& Now() {
    static auto& scenes = *new LoadedScenes{{&Scene::KeptAlive()}};
    return scenes;
}

Scene& Scene::KeptAlive() {
    static auto& kept = *Object::New<Scene>("Kept across scenes");
    return kept;
}

Scene& Scene::Add(std::string name) {
    auto& all = Now().all;
    // Goes in just before the kept scene.
    return **all.insert(all.end() - 1, Object::New<Scene>(std::move(name)));
}

void Scene::Remove(Scene& scene) {
    auto& [all, active] = Now();
    std::erase(all, &scene);
    // The next call of Active chooses another.
    if (active == &scene) active = nullptr;
    scene.Retire();
}

Scene& Scene::Active() {
    auto& [all, active] = Now();
    // A size of 1 means that only the kept scene is there.
    if (!active) active = all.size() > 1 ? all.front() : &Add("Empty");
    return *active;
}

void Scene::SetActive(Scene& scene) { Now().active = &scene; }
const std::vector<Scene*>& Scene::Loaded() { return Now().all; }
