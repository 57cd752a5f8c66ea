// The record of a mesh combination: what was joined, and what came of it. When the scene is prepared for the pack, the
// joined pieces go, with the objects that held nothing else.
#pragma once
#include <set>

#include "engine/core/PerRun.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/ISceneBuildBakeable.h"

enum class GroupingModes { Grid, CombineZone };
ENUM_NAMES(GroupingModes, Grid, CombineZone)

class Combiner final : public Component, public ISceneBuildBakeable {
public:
    static Combiner* Active();  // the scene's; searched for once
    void BakeForBuild() override;
    FIELDS(Combiner, _groupingMode, _gridSize, _combined, _combinedRoot, _combinedSourceRenderers,
           _combinedOutputAssets)

    GroupingModes _groupingMode = GroupingModes::Grid;
    int _gridSize = 125;  // metres
    bool _combined = false;
    Ref<SceneObject> _combinedRoot;
    std::vector<Ref<MeshRenderer>> _combinedSourceRenderers;
    std::vector<std::string> _combinedOutputAssets;

private:
    static inline PerRun<Ref<Combiner>> _activeCombiner;
    static inline PerRun<bool> _triedToLocate;
};

// Marks what belongs together where the grouping goes by zones.
class CombineZone final : public Component {
public:
    static inline std::set<CombineZone*> ActiveZones;
    void OnEnable() override { ActiveZones.insert(this); }
    void OnDisable() override { ActiveZones.erase(this); }
    FIELDS(CombineZone)
};
