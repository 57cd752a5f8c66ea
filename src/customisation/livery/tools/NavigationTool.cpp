/*
 * Offers up to four arrows that make a neighbouring plane the active one. Each button is paired
 * with a pointer to the member that holds its neighbour, and clicks and visibility both go through
 * these pairs.
 */
#include "customisation/livery/tools/NavigationTool.h"

REGISTER_TYPE(NavigationTool);

std::array<std::pair<Ref<QvrButtonBase>, NavigationTool::Connection>, 4> NavigationTool::Ways() const {
    return {{{_navigateUp, &DecalPlacementPlane::TopConnection},
             {_navigateDown, &DecalPlacementPlane::BottomConnection},
             {_navigateLeft, &DecalPlacementPlane::LeftConnection},
             {_navigateRight, &DecalPlacementPlane::RightConnection}}};
}

void NavigationTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    AlwaysOpen = true;
    for (const auto& [button, connection] : Ways())
        button->OnClick().Add([this, connection] {
            // The neighbour is looked up at the click, on the plane that is active then. If up
            // leads from A to B, the next tap on up follows the TopConnection of B.
            if (ScreenState->ActivePlane) ScreenState->SetActivePlane((*ScreenState->ActivePlane).*connection, false);
        });
    screenState.OnActivePlaneChanged.Add([this] { UpdateNavigationButtons(); });
    UpdateNavigationButtons();
}

void NavigationTool::UpdateNavigationButtons() const {
    const auto& plane = ScreenState->ActivePlane;
    // Without an active plane the right side is not evaluated, and all four arrows are hidden.
    for (const auto& [button, connection] : Ways()) button->Owner().SetActive(plane && (*plane).*connection);
}
