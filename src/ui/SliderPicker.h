// What pickers with several numbers have in common: one tab for each number, and the slider of the selected one below.
//
// The sliders hold the value. What changed, by hand or from code, is reported once a frame. A value written before the
// picker starts is not reported.
#pragma once
#include <array>

#include "engine/controls/Slider.h"
#include "engine/core/Event.h"
#include "ui/QvrControls.h"

class PickerDriver {
public:
    Ref<QvrTab> Tab;
    Ref<SceneObject> SliderRoot;
    Ref<::Slider> Slider;

    void SetSelected(bool isSelected) const;
    // Where neither the value nor the rest has changed since the last time, nothing is written.
    void Write(float value, bool showsOnTab, const std::vector<Ref<Label>>& targets);
    FIELDS(PickerDriver, Tab, SliderRoot, Slider)

protected:
    virtual ~PickerDriver() = default;
    virtual std::string ValueText(float value) const = 0;
    virtual std::string TabText(float value) const { return ValueText(value); }
    bool _valueToStringDirty = false;

private:
    float _setValue = -1;
    bool _setShowOnTabs = false;
};

// Data is a list of floats that knows ApproxEqual. Each number has one bit, in the drivers' order.
template<class Data, class Driver, std::size_t Count>
class SliderPicker : public Component {
public:
    Event<Data> OnPickerDataChange;

    Data Value() const {
        Data data;
        for (std::size_t i = 0; i < Count; ++i) data.*Numbers()[i] = Drivers()[i]->Slider->Value();
        return data;
    }
    void SetValue(const Data& value) {
        if (!Value().ApproxEqual(value)) WriteToControls(value);
    }

    void ShowOnTabs(bool shows) {  // their values
        if (std::exchange(_showValuesOnTabs, shows) != shows) WriteToControls(Value());
    }

    void Start() override {
        for (std::size_t i = 0; i < Count; ++i) {
            Drivers()[i]->Tab->OnClick.Add(this, [this, i] { Select(1 << i); });
            Drivers()[i]->Slider->OnValueChanged.Add(this, [this, i](float) { _dirtySliders |= 1 << i; });
        }
        LateUpdate();
    }

    void LateUpdate() override {
        Data value = Value();
        if (_dirtySliders != 0) Adjust(value, _dirtySliders);
        ShowSelection();
        WriteToControls(value);
        if (std::exchange(_dirtySliders, 0) != 0) OnPickerDataChange.Raise(Value());
    }

protected:
    virtual std::array<Driver*, Count> Drivers() const = 0;
    virtual std::array<float Data::*, Count> Numbers() const = 0;
    virtual void Adjust(Data& value, int changed) const {}  // by what the player changed
    virtual void WriteToControls(const Data& value) {
        for (std::size_t i = 0; i < Count; ++i) Drivers()[i]->Write(value.*Numbers()[i], _showValuesOnTabs);
    }

    void Select(int component) {
        if (std::exchange(_selectedComponent, component) != component) ShowSelection();
    }
    void SetVisible(int components) { _visibleComponents = components, ShowSelection(); }

    bool _showValuesOnTabs = true;
    int _visibleComponents = -1;
    int _selectedComponent = 1;

private:
    void ShowSelection() {
        for (std::size_t i = 0; i < Count; ++i) {
            Drivers()[i]->Tab->Owner().SetActive((_visibleComponents & 1 << i) != 0);
            Drivers()[i]->SetSelected((_selectedComponent & _visibleComponents & 1 << i) != 0);
        }
    }
    int _dirtySliders = 0;
};
