// The panel of an editor with sliders: tabs, the slider of one of them, and the button that applies it all.
#pragma once
#include <bit>

#include "customisation/QvrColorPicker.h"
#include "customisation/QvrRimModifier.h"
#include "foundation/EnumUtility.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrCurrencyButton.h"

// Joins a slider picker, an apply button with its cost and a plate into one panel, for whichever
// picker type the derived class names. Setup hands the picker its value, its visible tabs and its
// selected tab, then settles the button and the plate and plays the intro. After that, slider
// changes and clicks reach listeners directly through the events of the picker and the button.
template<class Picker>
class PickerInspector : public AnimatedScreen {
public:
    using Component = typename Picker::Component;
    using ComponentMask = typename Picker::ComponentMask;
    using Data = decltype(std::declval<Picker&>().Value());

    Event<>& OnApplyClicked() const { return _applyButton->Button->OnClick(); }
    Event<Data>& OnPickerDataChange() const { return _picker->OnPickerDataChange; }
    Component SelectedComponent() const { return _picker->SelectedComponent(); }

    // The first of the visible tabs stands in for one that is not among them.
    void Setup(Component selectedComponent, ComponentMask visibleComponents, const Data& value, bool applyButtonVisible,
               const CurrencyBundle& costToApply = {}) {
        // Components are single bits of the mask: tab 4 against visible tabs 1 and 2 gives 4 & 3 =
        // 0, so the first flag of the mask is selected instead.
        const bool isVisible = (int(selectedComponent) & int(visibleComponents)) != 0;
        _picker->SetValue(value);
        _picker->SetVisibleComponents(visibleComponents);
        _picker->SetSelectedComponent(isVisible ? selectedComponent
                                                : Component(EnumUtility::GetFirstFlag(visibleComponents)));
        // Four visible tabs show their values, five do not. A mask of All is -1 and counts as 32
        // bits, so it hides them too.
        _picker->ShowOnTabs(std::popcount(unsigned(visibleComponents)) < ManyTabs);
        _picker->Owner().SetActive(visibleComponents != ComponentMask::None);
        _applyButton->CurrencyDisplay->SetCurrencyBundle(costToApply);
        _applyButton->CurrencyDisplay->Owner().SetActive(!costToApply.IsEmptyOrZero());
        // Comes after the picker was switched on or off above, because the plate's state is worked
        // out from it.
        SetApplyButtonVisibility(applyButtonVisible);
        PlayIntro();
    }
    void SetApplyButtonVisibility(bool isVisible) {
        _applyButton->Owner().SetActive(isVisible);
        // The plate stays while either the button or the picker is there, and goes only when both
        // are hidden.
        _plate->SetEnabled(isVisible || _picker->Owner().ActiveSelf());
    }
    FIELDS_OF_DERIVED(PickerInspector, AnimatedScreen, _applyButton, _picker, _plate)

private:
    static constexpr int ManyTabs = 5;  // leave no room for their values
    Ref<QvrCurrencyButton> _applyButton;
    Ref<Picker> _picker;
    Ref<Graphic> _plate;
};

class ColorPickerInspector final : public PickerInspector<QvrColorPicker> {
public:
    FIELDS_OF_DERIVED(ColorPickerInspector, PickerInspector<QvrColorPicker>)
};

class RimsScreenInspector final : public PickerInspector<QvrRimModifier> {
public:
    FIELDS_OF_DERIVED(RimsScreenInspector, PickerInspector<QvrRimModifier>)
};
