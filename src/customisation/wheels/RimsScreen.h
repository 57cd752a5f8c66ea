// The rims of an axle, their size and how far they stand out; spinners turn by themselves, at a speed of their own.
#pragma once
#include "customisation/ItemEditorScreen.h"
#include "customisation/PickerInspector.h"

class RimsScreen final : public ItemEditorScreen {
public:
    Event<CarWheelRims> OnRimsChange, OnApplyClick;
    void Setup(bool isFrontWheels);
    FIELDS_OF_DERIVED(RimsScreen, ItemEditorScreen, _inspectorTemplate)

private:
    void OnItemTapped(const Ref<EarnableDefinition>& item) override;
    void ApplySelection() override { OnApplyClick(_carWheelRims); }
    void CreateInspector();

    Ref<RimsScreenInspector> _inspectorTemplate, _inspector;
    CarWheelRims _carWheelRims;
};
