// Changes the size, the offset and the spinner speed of a car's rims.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/carbuild/CarWheels.h"
#include "ui/SliderPicker.h"

// Holds the three numbers of a car's rims and lets the player change them with sliders. The data
// struct converts to and from CarWheelRims, the driver can be given its own text and a function
// that corrects its value, and the picker ties three such drivers to the three numbers. The
// numbers themselves carry no inches: the limits in the picker serve only the text of the size
// slider.
struct QvrRimModifierPickerData {
    // A RimSize of -1 reads as the smallest size in inches and 1 as the largest. FromWheelRims
    // fills the fields by position, offset first.
    float RimOffset = 0, RimSize = 0, SpinnerSpeed = 0;

    CarWheelRims GetWheelRims(const Ref<WheelDefinition>& wheel) const {
        // Here the size goes before the offset, the other way round than in this struct. Both are
        // floats, so the compiler would not notice if they were swapped.
        return {wheel, RimSize, RimOffset, SpinnerSpeed};
    }
    static QvrRimModifierPickerData FromWheelRims(const CarWheelRims& rims) {
        return {rims.RimOffset, rims.RimSize, rims.SpinnerSpeed};
    }
    bool ApproxEqual(const QvrRimModifierPickerData& other) const;
};

class QvrRimModifierDriver final : public PickerDriver {
public:
    std::vector<Ref<Label>> ValueStringTargets;
    void SetValueToString(std::function<std::string(float)> valueToString);
    void SetValuePostProcessor(std::function<float(float)> postProcessor);  // replaces the slider's value
    void Write(float value, bool showsOnTab) { PickerDriver::Write(value, showsOnTab, ValueStringTargets); }
    FIELDS_OF_DERIVED(QvrRimModifierDriver, PickerDriver, ValueStringTargets)

protected:
    std::string ValueText(float value) const override;

private:
    // While this is empty, the value is written as a percentage.
    std::function<std::string(float)> _valueToString;
    std::function<float(float)> _valuePostProcessor;
    // Turns true with the first post processor and stays so, which keeps the slider from getting a
    // second listener.
    bool _boundToValueChange = false;
};

class QvrRimModifier final : public SliderPicker<QvrRimModifierPickerData, QvrRimModifierDriver, 3> {
public:
    using ComponentDriver = QvrRimModifierDriver;
    // Single bits, the same as in ComponentMask, so that a component can be tested against a mask.
    enum class Component { RimSize = 1, RimOffset = 2, SpinnerSpeed = 4 };
    enum class ComponentMask : int { None = 0, RimSize = 1, RimOffset = 2, SpinnerSpeed = 4, All = -1 };
    friend constexpr ComponentMask operator|(ComponentMask a, ComponentMask b) {
        return ComponentMask(int(a) | int(b));
    }

    Component SelectedComponent() const { return Component(_selectedComponent); }
    void SetSelectedComponent(Component component) { Select(int(component)); }
    ComponentMask VisibleComponents() const { return ComponentMask(_visibleComponents); }
    void SetVisibleComponents(ComponentMask components) { SetVisible(int(components)); }
    bool ShowValuesOnTabs() const { return _showValuesOnTabs; }
    void SetShowValuesOnTabs(bool shows) { ShowOnTabs(shows); }
    float RimSizeInchesMin() const { return _rimSizeInchesMin; }
    // Changes only what the size slider reads: a RimSize of 1 stays 1 and shows the new limit. A
    // limit that is approximately the same is ignored.
    void SetRimSizeInchesMin(float inches) { SetInches(_rimSizeInchesMin, inches); }
    float RimSizeInchesMax() const { return _rimSizeInchesMax; }
    void SetRimSizeInchesMax(float inches) { SetInches(_rimSizeInchesMax, inches); }

    void Start() override;
    FIELDS(QvrRimModifier, _rimSizeSlider, _rimOffsetSlider, _spinnerSpeedSlider, _spinnerDeadzone, _floaterText,
           _rimSizeInchesMin, _rimSizeInchesMax)

protected:
    // Size, offset, speed is the order of the component bits, not that of the fields in the data
    // struct. Numbers() must list them the same way, or a slider would be paired with another
    // one's number.
    std::array<ComponentDriver*, 3> Drivers() const override {
        return {&_rimSizeSlider, &_rimOffsetSlider, &_spinnerSpeedSlider};
    }
    std::array<float QvrRimModifierPickerData::*, 3> Numbers() const override {
        using Data = QvrRimModifierPickerData;
        return {&Data::RimSize, &Data::RimOffset, &Data::SpinnerSpeed};
    }

private:
    void SetInches(float& limit, float inches);
    std::string InchesText(float value) const;
    // Mutable so that the const Drivers() can hand out pointers for writing.
    mutable ComponentDriver _rimSizeSlider, _rimOffsetSlider, _spinnerSpeedSlider;
    float _spinnerDeadzone = 0;  // speeds this close to 0 count as standing still
    Ref<LocalizedString> _floaterText;
    // With these limits a RimSize of 0 lies halfway and reads 16.00.
    float _rimSizeInchesMin = 14, _rimSizeInchesMax = 18;
};
