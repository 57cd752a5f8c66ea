// Takes away what lies beneath instead of painting; paints all but the decal.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"

class EffectsTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    FIELDS_OF_DERIVED(EffectsTool, DecalLayerEditScreen::Tool, _erase, _invert, _eraseActiveIndicators,
                      _invertActiveIndicators)

private:
    void ShowIndicators() const;
    Ref<QvrToggle> _erase, _invert;
    std::vector<Ref<SceneObject>> _eraseActiveIndicators, _invertActiveIndicators;
};
