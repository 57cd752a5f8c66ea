/*
 * Puts a backdrop behind a group of panels and takes it away with them. Creating a group
 * instantiates the screen, which plays its intro; Dispose or the destructor lets it go.
 */
#include "ui/PanelBackdrop.h"

#include "engine/frame/App.h"
#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(PanelBackdropScreen);

PanelBackdropScreen& PanelBackdropScreen::Instantiate(bool overrideSorting, int overriddenSorting, CancelToken) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().PanelBackdropScreen.Get(),
                                          [=](PanelBackdropScreen& screen) {
                                              screen.PlayIntro();
                                              if (overrideSorting)
                                                  screen._canvasManager->SetCustomSortingOrder(overriddenSorting);
                                          });
}

// The backdrop sorts one below the given order: for panels at 10 it gets 9.
PanelBackdropGroup::PanelBackdropGroup(bool overridesSorting, int sortingOrder)
    : _screenInstance(&PanelBackdropScreen::Instantiate(overridesSorting, sortingOrder - 1)) {}

PanelBackdropGroup PanelBackdropGroup::Create(const CanvasSortingOrder* sortingOrder) {
    // Without an order the 0 is never applied, as the override is off.
    return {sortingOrder != nullptr, sortingOrder ? sortingOrder->SortingOrder : 0};
}
PanelBackdropGroup PanelBackdropGroup::Create(int sortingOrder) { return {true, sortingOrder}; }

void PanelBackdropGroup::Dispose() {
    // Emptied first, so a second Dispose, or the destructor after it, does nothing.
    if (const auto screen = std::exchange(_screenInstance, {}); screen && App::IsPlaying())
        screen->DisposeAsync().Forget();
}
