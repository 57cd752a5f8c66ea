/*
 * Lets a picker set the colour of the projector directly and repeats that colour in a preview.
 */
#include "customisation/livery/tools/ColorTool.h"

REGISTER_TYPE(ColorTool);

void ColorTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    using enum QvrColorPicker::ComponentMask;
    _colorPicker->SetVisibleComponents(Hue | Saturation | Value | Alpha);
    // The picker gets the present colour before the listener is added, so this step cannot write
    // back to the projector.
    _colorPicker->SetValue(QvrColorPickerData::FromColor(Projector().Color()));
    _colorPicker->OnPickerDataChange.Add([this](const QvrColorPickerData& data) {
        Projector().SetColor(data.GetColor());
        ShowPreview();
    });
    ShowPreview();
}
