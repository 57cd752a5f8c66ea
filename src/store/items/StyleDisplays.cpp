/*
 * Fills the cards of neon layouts, pulse styles, dual colour styles and paint finishes. Each Setup
 * shown here writes the names and icons of its definition and ends with SetupCarItemDisplay for
 * what car items share. The pulse style's card also has an Update, which fades its second icon in
 * and out for as long as it is shown.
 */
#include "store/StyleDisplays.h"

#include <cmath>

#include "engine/core/Time.h"
#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(NeonLayoutDisplay);
REGISTER_TYPE(NeonPulseStyleDisplay);
REGISTER_TYPE(NeonDualColorStyleDisplay);
REGISTER_TYPE(SuspensionDisplay);
REGISTER_TYPE(CamberDisplay);
REGISTER_TYPE(PaintFinishDisplay);

namespace {

// Skips a card that has no label for the name.
void Bind(const Ref<Label>& label, const Ref<LocalizedString>& name) {
    if (label) TextLocalizerUtility::Localize(*label, name);
}

}  // namespace

void NeonLayoutDisplay::Setup(const Ref<NeonLayoutDefinition>& layout, const IItemDisplayQueryResolver& queryResolver) {
    Bind(_layoutName, layout->Name);
    // The three marks are independent, so a layout with front and sides shows two of them.
    ItemMarks::Show(_frontNeonRoot, layout->Front);
    ItemMarks::Show(_rearNeonRoot, layout->Rear);
    ItemMarks::Show(_sideNeonsRoot, layout->Sides);
    _icon.Show(layout->Icon);
    SetupCarItemDisplay(layout, queryResolver);
}

void NeonPulseStyleDisplay::Setup(const Ref<NeonPulseStyleDefinition>& style,
                                  const IItemDisplayQueryResolver& queryResolver) {
    Bind(_pulseStyleName, style->Name);
    _icon.Show(style->Icon);
    _pulseIcon.Show(style->PulseIcon);
    SetupCarItemDisplay(style, queryResolver);
}

void NeonPulseStyleDisplay::Update() {
    if (!_pulseIconCanvasGroup) return;
    // Runs from 0 up to 2 and starts again, one unit for each fade. At a rate of 0.5 a fade takes
    // two seconds, and in and out together take four.
    const double fades = std::fmod(Time::Now() * _pulseIconFadeRate, 2.0);
    // Folds the run into a triangle: 0 gives alpha 0, 0.5 gives 0.5, 1 gives 1, and 1.5 is back at
    // 0.5.
    _pulseIconCanvasGroup->SetAlpha(float(1 - std::abs(fades - 1)));
}

void NeonDualColorStyleDisplay::Setup(const Ref<NeonDualColorStyleDefinition>& style,
                                      const IItemDisplayQueryResolver& queryResolver) {
    Bind(_dualColorStyleName, style->Name);
    _icon.Show(style->Icon);
    SetupCarItemDisplay(style, queryResolver);
}

void PaintFinishDisplay::Setup(const Ref<PaintFinishDefinition>& finish,
                               const IItemDisplayQueryResolver& queryResolver) {
    ItemMarks::ShowText(_applicationType, TextOf(finish->ApplicationType));
    ItemMarks::ShowText(_name, TextOf(finish->Name));
    _icon.Show(finish->Icon);
    SetupCarItemDisplay(finish, queryResolver);
}
