#include "engine/render/LodGroup.h"

#include <algorithm>

#include "engine/graphics/RenderQuality.h"

REGISTER_TYPE(LodGroup);

void LodGroup::OnEnable() {
    for (const auto& level : Levels)
        for (const auto& renderer : level.Renderers)
            if (renderer) renderer->_lodGroup = this;
}
void LodGroup::OnDisable() {
    for (const auto& level : Levels)
        for (const auto& renderer : level.Renderers)
            if (renderer && renderer->_lodGroup == this) renderer->_lodGroup = nullptr;
}

int LodGroup::LevelIn(const View& view) const {
    if (Levels.empty()) return 0;
    const float detail = RenderQuality::IsLow() ? 0.42f : RenderQuality::IsSparing() ? 1.0f : 2.0f;
    const float distance = glm::length(Owner().Position() - view.eye) * view.lodScale;
    const auto level = std::ranges::find_if(Levels, [&](const LodLevel& each) {
        // Hardly anybody sees that the next one is coarser, but everybody that there is none.
        const bool isLast = RenderQuality::IsLow() && &each == &Levels.back();
        // The finest shapes are for those who look closely, not for those who drive.
        const bool isFirst = RenderQuality::IsSparing() && &each == &Levels.front() && Levels.size() > 1;
        return each.Reach <= 0 || distance / (isLast ? 0.6f : isFirst ? 0.42f : detail) < each.Reach;
    });
    const int index = int(level - Levels.begin()) + (!view.isMirrored ? 0 : RenderQuality::IsSparing() ? 2 : 1);
    // A group that ends somewhere ends earlier in mirrors, where whatever stands for it there begins earlier too.
    return Levels.back().Reach > 0 ? index : std::min(index, int(Levels.size()) - 1);
}

int LodGroup::LevelOf(const Renderer& renderer, const View& view) {
    return renderer._lodGroup ? renderer._lodGroup->LevelIn(view) : 0;
}

bool LodGroup::Shows(const Renderer& renderer, const View& view) {
    const auto* group = renderer._lodGroup.Get();
    if (!group) return true;
    const auto index = std::size_t(group->LevelIn(view));
    return index < group->Levels.size() &&
           std::ranges::any_of(
               group->Levels[index].Renderers, [&](const auto& other) { return other.Get() == &renderer; });
}
