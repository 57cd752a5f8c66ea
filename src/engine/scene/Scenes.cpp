/*
 * Empties scenes root by root, from the back; the kept-alive scene alone is not removed after it
 * is emptied.
 */
#include "engine/scene/Scenes.h"

void Scenes::Unload(Scene& scene) {
    while (!scene.Roots().empty()) Destroy(scene.Roots().back());
    if (&scene != &Scene::KeptAlive()) Scene::Remove(scene);
}

void Scenes::UnloadAll() {
    while (Scene::Loaded().size() > 1) Unload(*Scene::Loaded().front());
}

void Scenes::Reset() {
    UnloadAll();
    Unload(Scene::KeptAlive());
}
