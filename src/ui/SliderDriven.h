// Parts of a view that follow a slider's value.
#pragma once
#include "engine/controls/Slider.h"
#include "engine/data/Curve.h"
#include "ui/GraphicColorSet.h"

class SliderDriven : public Component {
public:
    void OnEnable() override;  // follows from here on, also while inactive
    FIELDS(SliderDriven, _slider)

protected:
    virtual void OnSliderValueChanged(float value) = 0;

private:
    Ref<Slider> _slider;
    Subscription _subscription;
};

// Groups that fade in and out over ranges of the value.
class SliderDrivenCanvasGroups final : public SliderDriven {
public:
    struct Entry {
        Ref<::CanvasGroup> CanvasGroup;
        bool LowerBound = false;
        float VisibleMinValue = 0;
        bool UpperBound = false;
        float VisibleMaxValue = 1;
        float FadeRegion = 0;
        FIELDS(Entry, CanvasGroup, LowerBound, VisibleMinValue, UpperBound, VisibleMaxValue, FadeRegion)
    };
    FIELDS_OF_DERIVED(SliderDrivenCanvasGroups, SliderDriven, _entries)

protected:
    void OnSliderValueChanged(float value) override;

private:
    std::vector<Entry> _entries;
};

class SliderDrivenColors final : public SliderDriven {
public:
    struct Entry {
        Ref<Graphic> Image;
        ::Gradient Gradient;
        FIELDS(Entry, Image, Gradient)
    };
    FIELDS_OF_DERIVED(SliderDrivenColors, SliderDriven, _entries)

protected:
    void OnSliderValueChanged(float value) override;

private:
    std::vector<Entry> _entries;
};

// The set of the first threshold that the value does not exceed.
class SliderDrivenThresholdColorSets final : public SliderDriven {
public:
    struct Entry {
        Ref<GraphicColorSet> ColorSet;
        float Threshold = 0;
        FIELDS(Entry, ColorSet, Threshold)
    };
    FIELDS_OF_DERIVED(SliderDrivenThresholdColorSets, SliderDriven, _entries)

protected:
    void OnSliderValueChanged(float value) override;

private:
    std::vector<Entry> _entries;
};
