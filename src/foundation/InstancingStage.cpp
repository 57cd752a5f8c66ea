/*
 * Makes the inactive root for copies at first use, and anew once it has been destroyed.
 */
#include "foundation/InstancingStage.h"

SceneObject& InstancingStage::GetStageRoot() {
    static Ref<SceneObject> _stageRoot;
    if (!_stageRoot) {
        auto& root = SceneObject::Create("Spawning Stage");
        root.SetActive(false);
        root.KeepAcrossScenes();
        _stageRoot = &root;
    }
    return *_stageRoot;
}
