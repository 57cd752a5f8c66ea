/*
 * Tints a label through its own colour and other graphics through their mesh: Update sets the
 * label's colour or marks the vertices dirty, and ModifyMesh colours the corners.
 */
#include "ui/effects/PulseColor.h"

#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(PulseColor);

Colour PulseColor::Tint(const Colour& base) const {
    return base * Color.Evaluate(float(std::fmod(double(Rate) * Time::UnscaledNow(), 1.0)));
}

void PulseColor::Update() {
    auto* graphic = Owner().GetComponent<Graphic>();
    auto* label = dynamic_cast<Label*>(graphic);
    if (label) {
        // Kept from the first time on, since the label's colour is a tinted one afterwards and the
        // tints would pile up.
        if (!std::exchange(_hasBaseColor, true)) _tmpBaseColor = label->GetColour();
        label->SetColour(Tint(_tmpBaseColor));
    } else if (graphic) {
        graphic->SetVerticesDirty();
    }
}

void PulseColor::ModifyMesh(UiMesh& mesh) {
    if (!App::IsPlaying() || Owner().GetComponent<Label>()) return;
    auto corners = mesh.TriangleStream();
    for (auto& corner : corners) corner.colour = Tint(corner.colour);
    mesh.SetTriangleStream(std::move(corners));
}
