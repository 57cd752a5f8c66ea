// Scenes from content. They are written like templates, "garage/Boatshed.scene.json"; the scene holds a copy.
#pragma once
#include "engine/core/Task.h"
#include "engine/scene/Scene.h"

enum class SceneMode {
    Single,   // in place of all others but what is kept; new objects go there from now on
    Additive  // beside them
};

// The scene is awake when the task ends. What it needs stays loaded until it is unloaded.
Task<Ref<Scene>> LoadScene(std::string key, SceneMode mode = SceneMode::Single, CancelToken token = {},
                           int urgency = 0);
// Whether one is on its way that replaces all others. Who enters the active scene meanwhile would go with it.
bool IsSceneOnItsWay();
