// Arrows to the neighbouring sides of the car.
#pragma once
#include "customisation/livery/DecalLayerEditScreen.h"

// Holds no plane itself: the active one is in ScreenState, and the arrows follow its changes.
class NavigationTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    FIELDS_OF_DERIVED(NavigationTool, DecalLayerEditScreen::Tool, _navigateUp, _navigateDown, _navigateLeft,
                      _navigateRight)

private:
    using Connection = Ref<DecalPlacementPlane> DecalPlacementPlane::*;
    // The one place that pairs buttons with directions. Setup and update both loop over it, so
    // they cannot differ.
    std::array<std::pair<Ref<QvrButtonBase>, Connection>, 4> Ways() const;
    void UpdateNavigationButtons() const;
    Ref<QvrButtonBase> _navigateUp, _navigateDown, _navigateLeft, _navigateRight;
};
