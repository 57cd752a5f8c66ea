#include "customisation/neons/EditNeonsComponentScreen.h"

REGISTER_TYPE(EditNeonLayoutsScreen);
REGISTER_TYPE(EditNeonPulseStyleScreen);
REGISTER_TYPE(EditNeonDualColorStyleScreen);

void EditNeonsComponentScreen::Setup() {
    _garageState->CameraController().OffsetTarget = _cameraOffset;  // glides from the screen before
    _neons = Build().Neons;
    ShowItems(ItemDefinitions(), Selection(), ResolverWithCosts());
    CreateInspector();
    Appear();
}

void EditNeonsComponentScreen::OnItemTapped(const Ref<EarnableDefinition>& item) {
    if (!Select(item)) return;
    OnNeonsChange(_neons);
    CreateInspector();
}

void EditNeonsComponentScreen::CreateInspector() {
    using enum QvrColorPicker::ComponentMask;
    using Component = QvrColorPicker::Component;
    const auto selection = Selection();
    const auto tabs = IsStock() ? None : EditedColor() ? Hue | Saturation | Value : Alpha;
    ShowInspector(*_inspectorTemplate, [&](ColorPickerInspector& copy) {
        copy.Setup(EditedColor() ? Component::Hue : Component::Alpha, tabs, PickerData(),
                   IsOwned(selection) && (!_queryResolver->IsEquipped(selection) || NeonsModified()),
                   _queryResolver->GetCost(selection));
        copy.OnPickerDataChange().Add(this, [this, &copy](const auto& value) {
            Pick(value);
            OnNeonsChange(_neons);
            if (IsOwned(Selection()) && NeonsModified()) copy.SetApplyButtonVisibility(true);
        });
        copy.OnApplyClicked().Add(this, [this] { ApplySelection(); });
    });
    ShowRequirements(selection);
}

QvrColorPickerData EditNeonsComponentScreen::PickerData() {
    const auto* color = EditedColor();
    return color ? QvrColorPickerData::FromColorHsv(*color) : QvrColorPickerData{.Alpha = _neons.PulseIntensity};
}

void EditNeonsComponentScreen::Pick(const QvrColorPickerData& value) {
    if (auto* color = EditedColor())
        *color = {value.Hue, value.Saturation, value.Value, color->a};
    else
        _neons.PulseIntensity = value.Alpha;
}
