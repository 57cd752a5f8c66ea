// A full-screen backdrop one layer below a set of panels.
#pragma once
#include "ui/AnimatedScreen.h"
#include "ui/CanvasManager.h"

class PanelBackdropScreen final : public AnimatedScreen {
public:
    static PanelBackdropScreen& Instantiate(bool overrideSorting, int overriddenSorting, CancelToken ct = {});
    FIELDS_OF_DERIVED(PanelBackdropScreen, AnimatedScreen, _canvasManager)

private:
    Ref<CanvasManager> _canvasManager;
};

// Holds one for as long as the panels are there.
class PanelBackdropGroup {
public:
    static PanelBackdropGroup Create(const CanvasSortingOrder* sortingOrder = nullptr);
    static PanelBackdropGroup Create(int sortingOrder);
    PanelBackdropGroup(PanelBackdropGroup&& other) noexcept
        : _screenInstance(std::exchange(other._screenInstance, {})) {}
    PanelBackdropGroup& operator=(PanelBackdropGroup&& other) noexcept {
        std::swap(_screenInstance, other._screenInstance);
        return *this;
    }
    ~PanelBackdropGroup() { Dispose(); }
    void Dispose();  // it plays its outro by itself

private:
    PanelBackdropGroup(bool overridesSorting, int sortingOrder);
    Ref<PanelBackdropScreen> _screenInstance;
};
