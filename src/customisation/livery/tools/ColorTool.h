/*
 * Declares the tool for a decal's colour, which it does not store but reads from the projector.
 */
#pragma once
#include "customisation/QvrColorPicker.h"
#include "customisation/livery/DecalLayerEditScreen.h"

class ColorTool final : public DecalLayerEditScreen::Tool {
public:
    void SetupTool(DecalLayerEditScreen::ScreenState& screenState) override;
    FIELDS_OF_DERIVED(ColorTool, DecalLayerEditScreen::Tool, _colorPicker, _colorPreviewRgb)

private:
    /* Alpha is forced to 1, so that a decal with alpha 0 still shows its colour here. */
    void ShowPreview() const { _colorPreviewRgb->SetColour(Projector().Color().WithAlpha(1)); }
    Ref<QvrColorPicker> _colorPicker;
    Ref<Graphic> _colorPreviewRgb;
};
