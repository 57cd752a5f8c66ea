// Where light probes belong. The cooker places them; the game keeps the data and the volumes.
#pragma once
#include <set>

#include "engine/scene/SceneObject.h"

class ILightProbePlacementSystemBehaviour {
public:
    virtual ~ILightProbePlacementSystemBehaviour() = default;
};

class LightProbePlacementSystem final : public Component, public ILightProbePlacementSystemBehaviour {
public:
    LayerMask PlacementLayers = 0, OverlapCheckLayers = 0;
    float OverlapCheckRadius = 0;
    float GroundPadding = 0.1f;
    int StackHeight = 2;
    float StackSpacing = 0.1f;
    float GridSize = 1;
    std::vector<Vec3> _lightProbeGroup;  // what was placed
    FIELDS(LightProbePlacementSystem, PlacementLayers, OverlapCheckLayers, OverlapCheckRadius, GroundPadding,
           StackHeight, StackSpacing, GridSize, _lightProbeGroup)

    static inline std::set<LightProbePlacementSystem*> Active;
    void PlaceProbes();  // throws: it is the cooker's work
    void OnEnable() override { Active.insert(this); }
    void OnDisable() override { Active.erase(this); }
};

// The cube of one metre about its object's middle, turned and stretched with it.
template<class Concrete>
class LightProbePlacementSystemVolume : public Component, public ILightProbePlacementSystemBehaviour {
public:
    static inline std::set<Concrete*> Active;

    bool ContainsPoint(Vec3 position) const {
        const Vec3 local = glm::abs(Owner().ToLocal(position));
        return std::max({local.x, local.y, local.z}) <= 0.5f;
    }
    ::Bounds Bounds() const {
        ::Bounds bounds;
        for (int corner = 0; corner < 8; ++corner)
            bounds.Add(Owner().ToWorld(Vec3(corner & 1, corner >> 1 & 1, corner >> 2 & 1) - 0.5f));
        return bounds;
    }
    void OnEnable() override { Active.insert(static_cast<Concrete*>(this)); }
    void OnDisable() override { Active.erase(static_cast<Concrete*>(this)); }
};
class LightProbeInclusionVolume final : public LightProbePlacementSystemVolume<LightProbeInclusionVolume> {
public:
    FIELDS(LightProbeInclusionVolume)
};
class LightProbeExclusionVolume final : public LightProbePlacementSystemVolume<LightProbeExclusionVolume> {
public:
    FIELDS(LightProbeExclusionVolume)
};
