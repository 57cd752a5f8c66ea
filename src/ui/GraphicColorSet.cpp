/*
 * Applies stored colours to groups of graphics, either one for each graphic or two shared by
 * lists. Colours that are already about right are not set again.
 */
#include "ui/GraphicColorSet.h"

#include "foundation/ComparisonUtility.h"

REGISTER_TYPE(GraphicColorSet);
REGISTER_TYPE(PrimarySecondaryColorGraphics);

void GraphicColorSet::Apply() const {
    for (const auto& pair : _colors)
        if (pair.Graphic && !ComparisonUtility::IsApproxSame(pair.Graphic->GetColour(), pair.Color))
            pair.Graphic->SetColour(pair.Color);
}

// The reverse of Apply: overwrites the stored colours with those the graphics have now.
void GraphicColorSet::PullValuesFromGraphics() {
    for (auto& pair : _colors)
        if (pair.Graphic) pair.Color = pair.Graphic->GetColour();
}

void PrimarySecondaryColorGraphics::SetPrimary(Colour color) {
    if (ComparisonUtility::IsApproxSame(_primaryColor, color)) return;
    _primaryColor = color;
    Refresh();
}
void PrimarySecondaryColorGraphics::SetSecondary(Colour color) {
    if (ComparisonUtility::IsApproxSame(_secondaryColor, color)) return;
    _secondaryColor = color;
    Refresh();
}
void PrimarySecondaryColorGraphics::SetDriveAlpha(bool drives) {
    if (_driveAlpha == drives) return;
    _driveAlpha = drives;
    Refresh();
}

// The entries of both lists must be set, as they are used unchecked.
void PrimarySecondaryColorGraphics::Refresh() const {
    const auto colour = [this](const std::vector<Ref<Graphic>>& targets, const Colour& wanted) {
        for (const auto& target : targets) {
            const Colour now = target->GetColour();
            // Without _driveAlpha only the RGB part is compared and the alpha stays: opaque red on
            // a graphic with alpha 0.3 gives red at 0.3.
            if (_driveAlpha ? !ComparisonUtility::IsApproxSame(now, wanted)
                            : !ComparisonUtility::IsApproxSameRgb(now, wanted))
                target->SetColour(wanted.WithAlpha(_driveAlpha ? wanted.a : now.a));
        }
    };
    colour(_primaryColorTargets, _primaryColor);
    // Runs second, so a graphic in both lists ends with the secondary colour.
    colour(_secondaryColorTargets, _secondaryColor);
}
