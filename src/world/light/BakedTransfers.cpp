/*
 * Copies lightmap placements and baked reflections from one component to others, or sets a fixed
 * placement. The work sits in each RendererInfoTransfer, which runs from Awake or OnEnable in a
 * live scene and from BakeForBuild when the scene is prepared. BakeForBuild destroys the component
 * after the copy, so that order must stay.
 */
#include "world/light/BakedTransfers.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/render/LodGroup.h"

REGISTER_TYPE(LightmappedLod);
REGISTER_TYPE(TransferLightmapData);
REGISTER_TYPE(TransferReflectionProbeData);
REGISTER_TYPE(CombinerLightmapSetter);

static void LogFailure(const Component& component) {
    Log::Error("Lightmapped Lod : Error setting lightmap settings on " + component.Owner().Name(), &component);
}

void LightmappedLod::Awake() {
    _renderer = Owner().GetComponent<MeshRenderer>();
    RendererInfoTransfer();
}

// Finds the level that lists this object's renderer, then gives every mesh renderer of that level
// the lightmap found at the same index in the first level. The order of renderers within the
// levels therefore matters.
void LightmappedLod::RendererInfoTransfer() {
    const auto* group = Owner().GetInParents<LodGroup>();
    if (!group || !_renderer) return;
    const LodLevel* own = nullptr;
    // The search does not stop at a match, so a renderer listed in several levels counts for the
    // last of them.
    for (const auto& level : group->Levels)
        if (std::ranges::find(level.Renderers, Ref<Renderer>(_renderer)) != level.Renderers.end()) own = &level;
    if (!own) {
        Log::Error("Lightmapped Lod : lod index not found on " + Owner().Name(), this);
        return;
    }
    // There is a first level, since own was found in the list. If own is that level, each renderer
    // just copies from itself.
    const auto& finest = group->Levels.front().Renderers;
    for (std::size_t k = 0; k < own->Renderers.size(); ++k) {
        auto* target = dynamic_cast<MeshRenderer*>(own->Renderers[k].Get());
        if (!target) continue;
        // With three renderers here and two in the finest level, the third has no source: it keeps
        // its lightmap, the failure is logged and the loop goes on.
        if (const auto* source = k < finest.size() ? dynamic_cast<MeshRenderer*>(finest[k].Get()) : nullptr)
            target->Lightmap = source->Lightmap;
        else
            LogFailure(*this);
    }
}

void TransferLightmapData::RendererInfoTransfer() {
    const auto* source = Owner().GetComponent<MeshRenderer>();
    // An index of -1 means the source has no lightmap, so the targets keep what they have.
    if (!source || source->Lightmap.Index == -1) return;
    for (const auto& target : Targets)
        if (target) target->Lightmap = source->Lightmap;
}

void TransferReflectionProbeData::RendererInfoTransfer() {
    const auto* source = Owner().GetComponent<ReflectionProbe>();
    if (!source) return;
    for (const auto& target : Targets)
        if (target) target->Baked = target->Custom = source->Baked;
}

void CombinerLightmapSetter::Awake() {
    _renderer = Owner().GetComponent<MeshRenderer>();
    RendererInfoTransfer();
}

void CombinerLightmapSetter::RendererInfoTransfer() {
    if (!_renderer) return;
    auto& placement = _renderer->Lightmap;
    placement.Index = placement.RealtimeIndex = LightmapIndex;
    // Scale 1 and offset 0 use the whole page.
    placement.ScaleOffset = placement.RealtimeScaleOffset = {1, 1, 0, 0};
}

// Fetches the renderer itself, so it does not depend on Awake having run.
void LightmappedLod::BakeForBuild() {
    _renderer = Owner().GetComponent<MeshRenderer>();
    RendererInfoTransfer();
    Destroy(this);
}
void TransferLightmapData::BakeForBuild() { RendererInfoTransfer(), Destroy(this); }
void TransferReflectionProbeData::BakeForBuild() { RendererInfoTransfer(), Destroy(this); }
void CombinerLightmapSetter::BakeForBuild() {
    _renderer = Owner().GetComponent<MeshRenderer>();
    RendererInfoTransfer();
    Destroy(this);
}
