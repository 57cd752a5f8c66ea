/*
 * Lets the player try a calliper colour in a picker. A change is kept in _color and sent through
 * OnColorChange; the apply button sends the kept colour through OnApplyClick.
 */
#include "customisation/wheels/CaliperColorScreen.h"

REGISTER_TYPE(CaliperColorScreen);

void CaliperColorScreen::Setup(bool isFront) {
    using enum QvrColorPicker::ComponentMask;
    Frame(ToAxle(_cameraOffset, isFront));
    _color = Build().Wheels.GetPaint(isFront).CaliperColor();
    ShowInspector(*_inspectorTemplate, [this](ColorPickerInspector& copy) {
        copy.Setup(QvrColorPicker::Component::Hue, Hue | Saturation | Value, QvrColorPickerData::FromColor(_color),
                   false);
        copy.OnPickerDataChange().Add(this, [this, &copy](const auto& value) {
            _color = value.GetColor();
            // Applying is offered again after a change, so that a new colour can be kept.
            copy.SetApplyButtonVisibility(true);
            OnColorChange(_color);
        });
        copy.OnApplyClicked().Add(this, [this] { OnApplyClick(_color); });
    });
    Appear();
}
