// One thing in several degrees of detail, of which each view shows one.
#pragma once
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/render/View.h"

struct LodLevel {
    float Reach = 0;  // metres from the eye up to which it is shown, for a view of 60 degrees; 0: as far as there is
    std::vector<Ref<Renderer>> Renderers;
    FIELDS(LodLevel, Reach, Renderers)
};

class LodGroup final : public Component {
public:
    std::vector<LodLevel> Levels;  // from fine to coarse; beyond the last one nothing is shown
    FIELDS(LodGroup, Levels)

    int LevelIn(const View& view) const;  // mirrors show a coarser one; low quality changes levels earlier
    static int LevelOf(const Renderer& renderer, const View& view);  // 0 where it is in no group
    // Whether the renderer belongs to the level that the view shows, or to no group. It may belong to several.
    static bool Shows(const Renderer& renderer, const View& view);

    void OnEnable() override;
    void OnDisable() override;
};
