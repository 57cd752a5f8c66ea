/*
 * Shows a new complexity at once as a word, while the slider glides to it over the following
 * frames. UpdateComplexity sets the target, and Update moves the current value towards it.
 */
#include "customisation/livery/LiveryComplexityBar.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(LiveryComplexityBar);

void LiveryComplexityBar::UpdateComplexity(Percent complexityValue, bool instant) {
    _targetComplexity = complexityValue;
    if (instant) _currentComplexity = complexityValue;
    // The order has to match the values of the enum that ComplexityValueToComplexity returns, as
    // its number is the index here.
    const Ref<LocalizedString>* texts[] = {&_noComplexity, &_lowComplexity, &_mediumComplexity, &_highComplexity,
                                           &_tooComplex};
    if (_currentComplexityText)
        TextLocalizerUtility::Localize(*_currentComplexityText,
                                       *texts[int(Livery::ComplexityValueToComplexity(complexityValue))]);
    // Moves the slider in this call already; after an instant change current and target are equal.
    Update();
}

void LiveryComplexityBar::Update() {
    if (!_complexitySlider) return;
    _currentComplexity.SetValue0To1(MathUtility::LerpOverTime(
        _currentComplexity.Value0To1(), _targetComplexity.Value0To1(), _sliderChangeRate, Time::DeltaTime()));
    _complexitySlider->SetNormalisedValue(_currentComplexity.Value0To1());
}
