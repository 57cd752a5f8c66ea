// Picks a colour by its hue, saturation and value, and what a paint has besides.
#pragma once
#include "foundation/ColorHsv.h"
#include "gamedata/carbuild/Paint.h"
#include "ui/SliderPicker.h"

// Describes a colour as eight plain numbers and lets the player change each with a slider of its
// own. The data struct converts from colours and paints and back, the driver writes one number as
// a percentage, and the picker lists its drivers and numbers for the base template, which works
// with them by position. Selection and visibility are kept as integer bits and given typed names
// here.
struct QvrColorPickerData {
    // FromColorHsv fills these by position, so hue, saturation, value and alpha must stay the
    // first four, in this order.
    float Hue = 0, Saturation = 0, Value = 0, Alpha = 0, Metalness = 0, Smoothness = 0, Pearlescence = 0,
          ColorShift = 0;  // 0 to 1, as the sliders

    Colour GetColor() const;
    Paint GetPaint(const Ref<PaintFinishDefinition>& finish) const;
    static QvrColorPickerData FromColor(const Colour& color) { return FromColorHsv(ColorHsv::FromColor(color)); }
    // The four numbers after alpha are not given and so stay 0; FromPaint relies on this only
    // until it sets them itself.
    static QvrColorPickerData FromColorHsv(const ColorHsv& color) { return {color.h, color.s, color.v, color.a}; }
    static QvrColorPickerData FromPaint(const Paint& paint);  // without its finish
    bool ApproxEqual(const QvrColorPickerData& other) const;
};

class QvrColorPickerDriver final : public PickerDriver {
public:
    std::vector<Ref<Label>> ValuePercentTargets;
    // Adds this driver's own labels to the call, so that callers pass just the number and whether
    // the tab shows it.
    void Write(float value, bool showsOnTab) { PickerDriver::Write(value, showsOnTab, ValuePercentTargets); }
    FIELDS_OF_DERIVED(QvrColorPickerDriver, PickerDriver, ValuePercentTargets)

protected:
    std::string ValueText(float value) const override;
    std::string TabText(float value) const override;
};

class QvrColorPicker final : public SliderPicker<QvrColorPickerData, QvrColorPickerDriver, 8> {
public:
    using ComponentDriver = QvrColorPickerDriver;
    // Each value is a single bit and equals its namesake in ComponentMask, so a component can be
    // tested against a mask with a plain "and".
    enum class Component {
        Hue = 1,
        Saturation = 2,
        Value = 4,
        Alpha = 8,
        Metalness = 16,
        Smoothness = 32,
        Pearlescence = 64,
        ColorShift = 128
    };
    enum class ComponentMask : int {
        None = 0,
        Hue = 1,
        Saturation = 2,
        Value = 4,
        Alpha = 8,
        Metalness = 16,
        Smoothness = 32,
        Pearlescence = 64,
        ColorShift = 128,
        // Sets every bit, also those beyond the eight components, so counting its bits does not
        // give the number of tabs.
        All = -1
    };
    // An enum class has no such operator of its own. Hue | Value gives 1 | 4 = 5.
    friend constexpr ComponentMask operator|(ComponentMask a, ComponentMask b) {
        return ComponentMask(int(a) | int(b));
    }

    Component SelectedComponent() const { return Component(_selectedComponent); }
    void SetSelectedComponent(Component component) { Select(int(component)); }
    ComponentMask VisibleComponents() const { return ComponentMask(_visibleComponents); }
    void SetVisibleComponents(ComponentMask components) { SetVisible(int(components)); }
    bool ShowPercentagesOnTabs() const { return _showValuesOnTabs; }
    void SetShowPercentagesOnTabs(bool shows) { ShowOnTabs(shows); }
    FIELDS(QvrColorPicker, _hueSlider, _saturationSlider, _valueSlider, _alphaSlider, _metalnessSlider,
           _smoothnessSlider, _pearlescenceSlider, _colorShiftSlider, _hueColorTargets, _saturationColorTargets,
           _valueColorTargets, _finalRgbColorTargets)

protected:
    std::array<ComponentDriver*, 8> Drivers() const override;
    std::array<float QvrColorPickerData::*, 8> Numbers() const override;
    void Adjust(QvrColorPickerData& value, int changed) const override;
    void WriteToControls(const QvrColorPickerData& value) override;

private:
    // Mutable because Drivers() is const and yet hands out pointers through which the drivers can
    // be changed.
    mutable ComponentDriver _hueSlider, _saturationSlider, _valueSlider, _alphaSlider, _metalnessSlider,
        _smoothnessSlider, _pearlescenceSlider, _colorShiftSlider;
    std::vector<Ref<Graphic>> _hueColorTargets, _saturationColorTargets, _valueColorTargets, _finalRgbColorTargets;
};
