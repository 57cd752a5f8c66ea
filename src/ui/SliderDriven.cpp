/*
 * Passes a slider's value on to canvas group alphas, gradient colours or colour sets. The base
 * class subscribes in OnEnable and hands each value to OnSliderValueChanged, where the derived
 * classes work out the look from that value and their entries alone.
 */
#include "ui/SliderDriven.h"

#include <algorithm>

REGISTER_TYPE(SliderDrivenCanvasGroups);
REGISTER_TYPE(SliderDrivenColors);
REGISTER_TYPE(SliderDrivenThresholdColorSets);

void SliderDriven::OnEnable() {
    if (!_slider) return;
    _subscription = _slider->OnValueChanged.Subscribe([this](float value) { OnSliderValueChanged(value); });
    // The subscription tells of later changes only, so the present value is applied here.
    OnSliderValueChanged(_slider->Value());
}

void SliderDrivenCanvasGroups::OnSliderValueChanged(float value) {
    for (const auto& entry : _entries) {
        if (!entry.CanvasGroup) continue;
        const bool isVisible = (!entry.LowerBound || value > entry.VisibleMinValue) &&
                               (!entry.UpperBound || value < entry.VisibleMaxValue);
        // Outside the range the alpha falls with the distance from the bound: with a minimum of
        // 0.4 and a fade region of 0.2, a value of 0.3 gives 0.5.
        if (isVisible)
            entry.CanvasGroup->SetAlpha(1);
        else if (entry.FadeRegion <= 0)
            entry.CanvasGroup->SetAlpha(0);
        else if (entry.LowerBound && value < entry.VisibleMinValue)
            entry.CanvasGroup->SetAlpha(1 - std::abs(value - entry.VisibleMinValue) / entry.FadeRegion);
        else if (entry.UpperBound && value > entry.VisibleMaxValue)
            entry.CanvasGroup->SetAlpha(1 - std::abs(value - entry.VisibleMaxValue) / entry.FadeRegion);
    }
}

void SliderDrivenColors::OnSliderValueChanged(float value) {
    for (const auto& entry : _entries)
        if (entry.Image) entry.Image->SetColour(entry.Gradient.Evaluate(value));
}

void SliderDrivenThresholdColorSets::OnSliderValueChanged(float value) {
    // The entries may stand in any order, as the smallest threshold not below the value is
    // searched for. With 0.3, 0.6 and 1, a value of 0.5 takes 0.6. Above them all, nothing is
    // applied.
    const Entry* reached = nullptr;
    for (const auto& entry : _entries)
        if (entry.Threshold >= value && (!reached || entry.Threshold < reached->Threshold)) reached = &entry;
    if (reached && reached->ColorSet) reached->ColorSet->Apply();
}
