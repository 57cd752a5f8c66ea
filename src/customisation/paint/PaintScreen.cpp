#include "customisation/paint/PaintScreen.h"

#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(PaintScreen);

void PaintScreen::Setup(const Ref<LocalizedString>& title, const Paint& paint,
                        const std::vector<Ref<PaintFinishDefinition>>& finishes, std::optional<bool> ofFrontWheels) {
    TextLocalizerUtility::Localize(*_title, title);
    Frame(ofFrontWheels ? ToAxle(_wheelCameraOffset, *ofFrontWheels) : _cameraOffset);
    _paint = paint;
    ShowItems(AsItems(finishes), _paint.PaintFinishDefinition, ResolverWithCosts());
    CreateInspector();
    Appear();
}

void PaintScreen::OnItemTapped(const Ref<EarnableDefinition>& item) {
    if (!Choose(_paint.PaintFinishDefinition, item)) return;
    CreateInspector();
    OnPaintChange(_paint);
}

void PaintScreen::CreateInspector() {
    using enum QvrColorPicker::ComponentMask;
    auto tabs = Hue | Saturation | Value;
    if (_paint.IsCustom()) tabs = tabs | Metalness | Smoothness | Pearlescence;
    if (_paint.SupportsPearlescence()) tabs = tabs | ColorShift;
    const auto tab = _inspector ? _inspector->SelectedComponent() : QvrColorPicker::Component::Hue;
    const Ref<CarEarnableDefinition> finish = _paint.PaintFinishDefinition;
    _inspector = &ShowInspector(*_inspectorTemplate, [&](ColorPickerInspector& copy) {
        copy.Setup(tab, tabs, QvrColorPickerData::FromPaint(_paint), IsOwned(finish), _queryResolver->GetCost(finish));
        copy.OnPickerDataChange().Add(this, [this](const auto& value) {
            _paint = value.GetPaint(_paint.PaintFinishDefinition);
            OnPaintChange(_paint);
        });
        copy.OnApplyClicked().Add(this, [this] { ApplySelection(); });
    });
    ShowRequirements(finish);
}
