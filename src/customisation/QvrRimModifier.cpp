/*
 * Gives the rim sliders their texts and the spinner its dead zone. Start installs a text function
 * for size and speed before the base starts; the offset keeps the percentage that ValueText falls
 * back on. New inch limits go through SetInches, which has the size text written anew.
 */
#include "customisation/QvrRimModifier.h"

#include <algorithm>

#include "foundation/ComparisonUtility.h"
#include "ui/texts/PercentText.h"

REGISTER_TYPE(QvrRimModifier);

bool QvrRimModifierPickerData::ApproxEqual(const QvrRimModifierPickerData& other) const {
    return ComparisonUtility::IsApproximately(RimOffset, other.RimOffset) &&
           ComparisonUtility::IsApproximately(RimSize, other.RimSize) &&
           ComparisonUtility::IsApproximately(SpinnerSpeed, other.SpinnerSpeed);
}

void QvrRimModifierDriver::SetValueToString(std::function<std::string(float)> valueToString) {
    _valueToString = std::move(valueToString);
    // The same number may read differently with the new function, so the text counts as stale.
    _valueToStringDirty = true;
}

void QvrRimModifierDriver::SetValuePostProcessor(std::function<float(float)> postProcessor) {
    _valuePostProcessor = std::move(postProcessor);
    // The listener is added only once. It reads the member whenever the slider moves, so a later
    // processor takes effect without a second listener.
    if (std::exchange(_boundToValueChange, true)) return;
    Slider->OnValueChanged.Add(Slider.Get(), [this](float value) { Slider->SetValue(_valuePostProcessor(value)); });
}

std::string QvrRimModifierDriver::ValueText(float value) const {
    return _valueToString ? _valueToString(value) : PercentText(value);
}

std::string QvrRimModifier::InchesText(float value) const {
    // Maps -1 to 1 onto 0 to 1 and holds anything beyond at the ends. With limits of 14 and 18, a
    // value of 0.3 gives 0.65, then 16.6 inches, shown as 16.50.
    const float share = std::clamp((value + 1) / 2, 0.0f, 1.0f);
    const float inches = _rimSizeInchesMin + (_rimSizeInchesMax - _rimSizeInchesMin) * share;
    return fmt::format("{:.2f}\"", std::nearbyint(inches * 4) / 4);  // quarters, halves to the even one
}

void QvrRimModifier::Start() {
    _rimSizeSlider.SetValueToString([this](float value) { return InchesText(value); });
    _spinnerSpeedSlider.SetValueToString([this](float value) {
        return std::abs(value) <= _spinnerDeadzone ? TextOf(_floaterText) : PercentText(value);
    });
    // Uses the same limit as the text above, so the slider rests at exactly 0 whenever the floater
    // text shows. Zero gives zero again, so a second pass changes nothing.
    _spinnerSpeedSlider.SetValuePostProcessor(
        [this](float value) { return std::abs(value) <= _spinnerDeadzone ? 0 : value; });
    SliderPicker::Start();
}

void QvrRimModifier::SetInches(float& limit, float inches) {
    if (ComparisonUtility::IsApproximately(limit, inches)) return;
    limit = inches;
    // Sets the same function again just to mark the text stale: the slider's number has not
    // changed, only what it means in inches.
    _rimSizeSlider.SetValueToString([this](float value) { return InchesText(value); });
    WriteToControls(Value());
}
