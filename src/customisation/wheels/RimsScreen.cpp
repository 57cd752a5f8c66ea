/*
 * Edits _carWheelRims, a working copy of one axle's rims. A tap on an item swaps the wheel and
 * builds a new inspector for it, whose picker changes the other values of the same copy. Both ways
 * send the whole copy through OnRimsChange.
 */
#include "customisation/wheels/RimsScreen.h"

#include "customisation/wheels/RimsAndTiresQueryResolver.h"
#include "model/CarUtilities.h"

REGISTER_TYPE(RimsScreen);

static constexpr float FirstSpinnerSpeed = 0.5f;

void RimsScreen::Setup(bool isFrontWheels) {
    Frame(ToAxle(_cameraOffset, isFrontWheels));
    _carWheelRims = Build().Wheels.GetRims(isFrontWheels);
    ShowItems(AsItems(CarUtilities::GetAllCompatibleItems<WheelDefinition>(*Build().CarDefinition)),
              _carWheelRims.WheelDefinition,
              std::make_shared<RimsAndTiresQueryResolver>(Session(), _gameServerClient->GameData(), isFrontWheels));
    CreateInspector();
    Appear();
}

void RimsScreen::OnItemTapped(const Ref<EarnableDefinition>& item) {
    // Has to be read before Choose puts the new wheel in place.
    const bool wasSpinner = _carWheelRims.IsWheelSpinner();
    if (!Choose(_carWheelRims.WheelDefinition, item)) return;
    // From a plain rim to a spinner the speed becomes 0.5; from one spinner to another the speed
    // already set is kept.
    if (!wasSpinner && _carWheelRims.IsWheelSpinner()) _carWheelRims.SpinnerSpeed = FirstSpinnerSpeed;
    CreateInspector();
    OnRimsChange(_carWheelRims);
}

void RimsScreen::CreateInspector() {
    using enum QvrRimModifier::ComponentMask;
    auto tabs = RimSize | RimOffset;
    // Only spinners get a tab for speed, which is why a newly chosen wheel needs a new inspector.
    if (_carWheelRims.IsWheelSpinner()) tabs = tabs | SpinnerSpeed;
    const auto tab = _inspector ? _inspector->SelectedComponent() : QvrRimModifier::Component::RimSize;
    const Ref<CarEarnableDefinition> wheel = _carWheelRims.WheelDefinition;
    _inspector = &ShowInspector(*_inspectorTemplate, [&](RimsScreenInspector& copy) {
        copy.Setup(tab, tabs, QvrRimModifierPickerData::FromWheelRims(_carWheelRims), IsOwned(wheel));
        copy.OnPickerDataChange().Add(this, [this](const auto& value) {
            // The picker's values are joined with the wheel chosen at that moment.
            _carWheelRims = value.GetWheelRims(_carWheelRims.WheelDefinition);
            OnRimsChange(_carWheelRims);
        });
        copy.OnApplyClicked().Add(this, [this] { ApplySelection(); });
    });
    ShowRequirements(wheel);
}
