// How complex the livery is, in a word and as a bar.
#pragma once
#include "engine/controls/Slider.h"
#include "engine/ui/Label.h"
#include "model/Livery.h"

class LiveryComplexityBar final : public Component {
public:
    void UpdateComplexity(Percent complexityValue, bool instant);
    void Update() override;
    FIELDS(LiveryComplexityBar, _currentComplexityText, _complexitySlider, _sliderChangeRate, _noComplexity,
           _lowComplexity, _mediumComplexity, _highComplexity, _tooComplex)

private:
    Ref<Label> _currentComplexityText;
    Ref<Slider> _complexitySlider;
    float _sliderChangeRate = 8;  // per second
    Ref<LocalizedString> _noComplexity, _lowComplexity, _mediumComplexity, _highComplexity, _tooComplex;
    Percent _currentComplexity, _targetComplexity;
};
