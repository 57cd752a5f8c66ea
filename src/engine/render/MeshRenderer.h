// Draws a mesh where its object is.
#pragma once
#include "engine/render/Renderer.h"

// Where a renderer's baked light lies on the pages of its scene, for shaders that read them.
struct LightmapPlacement {
    int LightProbeUsage = 0;
    int Index = -1;  // the page; none where it is not baked
    Vec4 ScaleOffset{1, 1, 0, 0};
    int RealtimeIndex = -1;
    Vec4 RealtimeScaleOffset{1, 1, 0, 0};
    friend bool operator==(const LightmapPlacement&, const LightmapPlacement&) = default;
    FIELDS(LightmapPlacement, LightProbeUsage, Index, ScaleOffset, RealtimeIndex, RealtimeScaleOffset)
};

class MeshRenderer final : public Renderer {
public:
    Ref<Mesh> Shape;
    std::vector<Ref<Mesh>> CoarserShapes;  // for the further levels of its LodGroup; the last one stays
    LightmapPlacement Lightmap;
    FIELDS_OF_DERIVED(MeshRenderer, Renderer, Shape, CoarserShapes, Lightmap)

    Bounds WorldBounds() const override;
    void AddTo(DrawList& list) override;
};
