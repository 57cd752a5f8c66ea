// Things that no bake covers borrow the light of one that it does. Each copies when it is created or enabled; a scene
// that was prepared for the pack carries the copies and no longer these components.
#pragma once
#include "engine/render/MeshRenderer.h"
#include "engine/render/ReflectionProbe.h"
#include "foundation/ISceneBuildBakeable.h"

// Coarser levels of detail take the light of the finest, each renderer that of the one in its place there.
class LightmappedLod final : public Component, public ISceneBuildBakeable {
public:
    void RendererInfoTransfer();
    void BakeForBuild() override;
    void Awake() override;
    FIELDS(LightmappedLod)

private:
    Ref<MeshRenderer> _renderer;
};

class TransferLightmapData final : public Component, public ISceneBuildBakeable {
public:
    std::vector<Ref<MeshRenderer>> Targets;
    void RendererInfoTransfer();
    void BakeForBuild() override;
    void OnEnable() override { RendererInfoTransfer(); }
    FIELDS(TransferLightmapData, Targets)
};

class TransferReflectionProbeData final : public Component, public ISceneBuildBakeable {
public:
    std::vector<Ref<ReflectionProbe>> Targets;
    void RendererInfoTransfer();
    void BakeForBuild() override;
    void OnEnable() override { RendererInfoTransfer(); }
    FIELDS(TransferReflectionProbeData, Targets)
};

// A combined mesh has a page to itself.
class CombinerLightmapSetter final : public Component, public ISceneBuildBakeable {
public:
    int LightmapIndex = 0;
    void RendererInfoTransfer();
    void BakeForBuild() override;
    void Awake() override;
    FIELDS(CombinerLightmapSetter, LightmapIndex)

private:
    Ref<MeshRenderer> _renderer;
};
