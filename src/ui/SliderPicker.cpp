/*
 * Shows one number of a picker on its tab, slider and labels, and remembers what it last wrote, so
 * that repeated calls with the same value build no text.
 */
#include "ui/SliderPicker.h"
#include "foundation/ComparisonUtility.h"

void PickerDriver::SetSelected(bool isSelected) const {
    Tab->SetSelected(isSelected);
    SliderRoot->SetActive(isSelected);
}

void PickerDriver::Write(float value, bool showsOnTab, const std::vector<Ref<Label>>& targets) {
    // Setting _valueToStringDirty forces one write, for a number that is the same but reads
    // differently.
    if (!_valueToStringDirty && ComparisonUtility::IsApproximately(value, _setValue) && showsOnTab == _setShowOnTabs)
        return;
    _valueToStringDirty = false;
    _setValue = value;
    _setShowOnTabs = showsOnTab;
    Slider->SetValue(value);
    for (const auto& label : targets) label->SetText(ValueText(value));
    Tab->SetSecondaryText(showsOnTab ? TabText(value) : std::string());
}
