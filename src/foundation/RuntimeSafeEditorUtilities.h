// Small questions and operations on scene objects and their effects.
#pragma once
#include "engine/frame/App.h"
#include "engine/render/ParticleEffect.h"
#include "engine/scene/SceneObject.h"

class RuntimeSafeEditorUtilities {
public:
    // A thing in the running game, not a template.
    static bool IsLiveInstance(const SceneObject* target) {
        return App::IsPlaying() && target && target->IsAlive() && target->OwningScene();
    }
    static void DestroySafe(SceneObject* target) {
        if (target) Destroy(target);
    }
};

class InstantiationUtilities {
public:
    // At the world's origin.
    static SceneObject& NewChildSceneObject(SceneObject& target, std::string name) {
        auto& child = SceneObject::Create(std::move(name));
        child.SetParent(&target, true);
        return child;
    }
};

class ParticleSystemUtility {
public:
    static void PlayOneShot(ParticleEffect& ps) {
        ps.Stop();
        ps.Play();
    }
    static void ManagePlayState(ParticleEffect& ps, bool shouldBePlaying) {
        if (ps.IsPlaying() == shouldBePlaying) return;
        shouldBePlaying ? ps.Play() : ps.Stop();
    }
};
