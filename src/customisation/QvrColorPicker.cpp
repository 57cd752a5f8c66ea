/*
 * Converts the eight numbers of the colour picker to colours and paints and back, and supplies
 * what the general slider picker leaves open. Drivers and Numbers pair each slider with its
 * number, Adjust corrects a value after a change, and WriteToControls tints the pictures before
 * the base writes the sliders.
 */
#include "customisation/QvrColorPicker.h"

#include "foundation/ComparisonUtility.h"
#include "ui/texts/PercentText.h"

REGISTER_TYPE(QvrColorPicker);

// The conversion is given hue, saturation and value only, so alpha is put on afterwards.
Colour QvrColorPickerData::GetColor() const { return ColorHsv(Hue, Saturation, Value).ToColor().WithAlpha(Alpha); }

QvrColorPickerData QvrColorPickerData::FromPaint(const Paint& paint) {
    // Sets hue, saturation, value and alpha and leaves the other four at 0; the lines below fill
    // those from the paint.
    auto data = FromColor(paint.Color);
    data.Metalness = paint.Metalness;
    data.Smoothness = paint.Smoothness;
    data.Pearlescence = paint.Pearlescence;
    data.ColorShift = paint.PearlescenceColorShift;
    return data;
}

Paint QvrColorPickerData::GetPaint(const Ref<PaintFinishDefinition>& finish) const {
    return {finish, GetColor(), Metalness, Smoothness, Pearlescence, ColorShift};
}

bool QvrColorPickerData::ApproxEqual(const QvrColorPickerData& other) const {
    return ComparisonUtility::IsApproximately(Hue, other.Hue) &&
           ComparisonUtility::IsApproximately(Saturation, other.Saturation) &&
           ComparisonUtility::IsApproximately(Value, other.Value) &&
           ComparisonUtility::IsApproximately(Alpha, other.Alpha) &&
           ComparisonUtility::IsApproximately(Metalness, other.Metalness) &&
           ComparisonUtility::IsApproximately(Smoothness, other.Smoothness) &&
           ComparisonUtility::IsApproximately(Pearlescence, other.Pearlescence) &&
           ComparisonUtility::IsApproximately(ColorShift, other.ColorShift);
}

std::string QvrColorPickerDriver::ValueText(float value) const { return PercentText(value); }
std::string QvrColorPickerDriver::TabText(float value) const {
    // Gives all characters the same width, so that the text on a tab does not shift as its digits
    // change.
    return PercentText(value, "<mspace=0.7em>{} %</mspace>");
}

// The order is that of the component bits, from Hue = 1 to ColorShift = 128. Numbers() has to keep
// the same one: entry 3 is alpha in both.
std::array<QvrColorPickerDriver*, 8> QvrColorPicker::Drivers() const {
    return {&_hueSlider,       &_saturationSlider, &_valueSlider,        &_alphaSlider,
            &_metalnessSlider, &_smoothnessSlider, &_pearlescenceSlider, &_colorShiftSlider};
}
std::array<float QvrColorPickerData::*, 8> QvrColorPicker::Numbers() const {
    using Data = QvrColorPickerData;
    return {&Data::Hue,       &Data::Saturation, &Data::Value,        &Data::Alpha,
            &Data::Metalness, &Data::Smoothness, &Data::Pearlescence, &Data::ColorShift};
}

// A hue picked on black, grey or white shows at once.
void QvrColorPicker::Adjust(QvrColorPickerData& value, int changed) const {
    // The change arrives as bits of Component, so one call can stand for several numbers.
    const bool isHue = changed & int(Component::Hue), isSaturation = changed & int(Component::Saturation);
    // At value 0 every hue is black, and at saturation 0 it is grey. Picking a hue on black lifts
    // both from 0 to 0.25; picking a saturation lifts only the value. Numbers already above 0.25
    // stay as they are.
    if (isHue || isSaturation) value.Value = std::max(value.Value, 0.25f);
    if (isHue) value.Saturation = std::max(value.Saturation, 0.25f);
}

void QvrColorPicker::WriteToControls(const QvrColorPickerData& value) {
    const auto tint = [](const std::vector<Ref<Graphic>>& targets, const Colour& colour) {
        for (const auto& target : targets) target->SetColour(colour);
    };
    tint(_finalRgbColorTargets, value.GetColor());
    // The three pictures below put the numbers they are not about at full, so a dark or pale
    // colour still gets a clear hue picture. Only the final colour above carries the chosen alpha.
    tint(_hueColorTargets, ColorHsv(value.Hue, 1, 1));
    tint(_saturationColorTargets, ColorHsv(value.Hue, value.Saturation, 1));
    tint(_valueColorTargets, ColorHsv(value.Hue, 1, value.Value));
    SliderPicker::WriteToControls(value);
}
