// Marks where a scene can be tried from. Only editors spawn testers; in the game it does nothing.
#pragma once
#include "app/SceneTester.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"

class SceneTesterSpawner final : public Component, public ISceneBuildBakeable {
public:
    Ref<Template> _sceneTesterTemplate;
    FIELDS(SceneTesterSpawner, _sceneTesterTemplate)

    bool ShowSpawnButton() const { return App::IsPlaying() && !_sceneTesterSpawned; }
    void PlayWithSceneTester() { PlayWithSceneTesterFrom(Owner().WorldPose()); }
    void PlayWithSceneTesterFrom(const Pose&) {}
    void SpawnSceneTester() {}
    void BakeForBuild() override {}

private:
    bool _sceneTesterSpawned = false;
};
