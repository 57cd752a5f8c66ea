// A part of the map that is no district: it steps back while a district is chosen.
#pragma once
#include "map/layout/GraphicAlpha.h"

class WorldMapMetagameZone final : public Component {
public:
    bool Visible() const { return _isVisible; }
    void SetVisible(bool visible) {
        if (std::exchange(_isVisible, visible) != visible) RefreshUi();
    }
    bool Defocus() const { return _defocus; }
    void SetDefocus(bool defocus) {
        if (std::exchange(_defocus, defocus) != defocus) RefreshUi();
    }
    FIELDS(WorldMapMetagameZone, _visibilityRoots, _defocusAlphaTargets)

private:
    void RefreshUi() const {
        for (const auto& root : _visibilityRoots) root->SetActive(_isVisible);
        for (const auto& target : _defocusAlphaTargets) target.Apply(_defocus);
    }
    std::vector<Ref<SceneObject>> _visibilityRoots;
    std::vector<GraphicAlpha> _defocusAlphaTargets;
    bool _isVisible = true, _defocus = false;
};
