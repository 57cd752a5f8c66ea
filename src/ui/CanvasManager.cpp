/*
 * Applies the scaler settings and a sorting order to the canvas; setting or clearing the custom
 * order changes fields and leaves the rest to Apply().
 */
#include "ui/CanvasManager.h"

REGISTER_TYPE(CanvasManager);
REGISTER_TYPE(CanvasSortingOrder);
REGISTER_TYPE(CanvasScalerSettings);

void CanvasManager::SetCustomSortingOrder(int sortingOrder) {
    _customSortingOrder = sortingOrder;
    _hasCustomSortingOrder = true;
    Apply();
}

void CanvasManager::ClearCustomSortingOrder() {
    // Without an order asset the canvas keeps the custom order that it had.
    _hasCustomSortingOrder = false;
    Apply();
}

std::optional<int> CanvasManager::OrderAbove(const SceneObject& object) {
    std::optional<int> order;
    // Goes on up to the root, so the outermost canvas decides: 12 inside 5 gives 6.
    for (const auto* each = &object; each; each = each->Parent())
        if (const auto* canvas = each->GetComponent<Canvas>()) order = canvas->SortingOrder() + 1;
    return order;
}

void CanvasManager::Apply() {
    if (_canvasScalerSettings && _canvasScaler) {
        _canvasScaler->UiScaleMode = CanvasScaler::ScaleMode::ScaleWithScreenSize;
        _canvasScaler->ReferenceResolution = Vec2(_canvasScalerSettings->ReferenceResolution);
        _canvasScaler->ScreenMatchMode = _canvasScalerSettings->ScreenMatchMode;
        _canvasScaler->Apply();
    }
    if (!_canvas) return;
    if (_hasCustomSortingOrder)
        _canvas->SetSortingOrder(_customSortingOrder);
    else if (_canvasSortingOrder)
        _canvas->SetSortingOrder(_canvasSortingOrder->SortingOrder);
}
