// The one canvas of a view: how it scales with the screen, and in which layer it lies. Views that share a sorting order
// share a layer; higher ones lie above.
#pragma once
#include <optional>

#include "engine/assets/DataAsset.h"
#include "engine/ui/Canvas.h"

class CanvasSortingOrder final : public DataAsset {
public:
    int SortingOrder = 0;
    FIELDS(CanvasSortingOrder, SortingOrder)
};

class CanvasScalerSettings final : public DataAsset {
public:
    IVec2 ReferenceResolution{1920, 1080};
    CanvasScaler::MatchMode ScreenMatchMode = CanvasScaler::MatchMode::Expand;
    FIELDS(CanvasScalerSettings, ReferenceResolution, ScreenMatchMode)
};

class CanvasManager final : public Component {
public:
    // Wins over the asset's order until it is cleared.
    void SetCustomSortingOrder(int sortingOrder);
    void ClearCustomSortingOrder();
    int GetSortingOrder() const { return _canvas ? _canvas->SortingOrder() : 0; }
    // The order that lies over the view of an object; none where it stands in no view.
    static std::optional<int> OrderAbove(const SceneObject& object);

    void Awake() override { Apply(); }
    FIELDS(CanvasManager, _canvasSortingOrder, _canvas, _canvasScalerSettings, _canvasScaler)

private:
    void Apply();
    Ref<CanvasSortingOrder> _canvasSortingOrder;
    Ref<Canvas> _canvas;
    Ref<CanvasScalerSettings> _canvasScalerSettings;
    Ref<CanvasScaler> _canvasScaler;
    bool _hasCustomSortingOrder = false;
    int _customSortingOrder = 0;
};
