// Arrows lead from icon to icon, also to those beyond the edge of the screen: the map follows.
#include "engine/controls/Focus.h"
#include "engine/controls/Selectable.h"
#include "engine/ui/Graphic.h"
#include "map/WorldMapScreen.h"

namespace {

// While a district is chosen, what lies elsewhere has shrunk to nothing. Of an open district's lock nothing is left.
bool IsSeen(const Selectable& icon) {
    const auto* shown = icon.Owner().GetInChildren<Graphic>();
    return shown && shown->Owner().WorldScale().x > 0;
}

// On the parent of the icons.
class MapIconSteps final : public FocusSteps {
public:
    bool Take(const Selectable& from, Vec2 direction) override {
        if (from.Owner().Parent() != &Owner()) return false;
        const Vec2 start(from.Owner().Position());
        Selectable* next = nullptr;
        float best = 0;
        for (auto* icon : Owner().GetAllInChildren<Selectable>()) {
            const Vec2 way = Vec2(icon->Owner().Position()) - start;
            const float distance = glm::length(way), along = glm::dot(way, direction);
            if (icon == &from || along < 0.2f * distance || !IsSeen(*icon)) continue;
            const float nearness = along / std::max(1.0f, distance * distance);
            if (nearness > best) best = nearness, next = icon;
        }
        if (!next || Focus::Reaches(*next)) return false;
        WorldMapScreen::Instance()->JumpTo(next->Owner().Position());
        Focus::LeadTo(*next);
        return true;
    }
    FIELDS(MapIconSteps)
};

}  // namespace

REGISTER_TYPE(MapIconSteps);
