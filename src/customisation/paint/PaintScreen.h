// Paints the body or a part of the wheels: finishes to choose from, and sliders for the colour. Custom finishes have
// more of them.
#pragma once
#include "customisation/ItemEditorScreen.h"
#include "customisation/PickerInspector.h"

class PaintScreen final : public ItemEditorScreen {
public:
    Event<Paint> OnPaintChange, OnApplyClick;
    void Setup(const Ref<LocalizedString>& title, const Paint& paint,
               const std::vector<Ref<PaintFinishDefinition>>& finishes, std::optional<bool> ofFrontWheels = {});
    FIELDS_OF_DERIVED(PaintScreen, ItemEditorScreen, _title, _inspectorTemplate, _wheelCameraOffset)

private:
    void OnItemTapped(const Ref<EarnableDefinition>& item) override;
    void ApplySelection() override { OnApplyClick(_paint); }
    void CreateInspector();

    Ref<Label> _title;
    Ref<ColorPickerInspector> _inspectorTemplate, _inspector;
    CameraFramingPlacementPair _wheelCameraOffset;
    Paint _paint;
};
