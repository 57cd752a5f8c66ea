/*
 * Ties two toggles to the erase and invert flags of the projector. The flags are held there alone,
 * and the indicators are read back from it after each change.
 */
#include "customisation/livery/tools/EffectsTool.h"

REGISTER_TYPE(EffectsTool);

void EffectsTool::SetupTool(DecalLayerEditScreen::ScreenState& screenState) {
    Tool::SetupTool(screenState);
    // set points to a setter of the projector and is kept in the listener, so one lambda serves
    // both toggles.
    const auto setUp = [this](QvrToggle& toggle, bool isOn, void (DecalProjector::*set)(bool)) {
        toggle.SetIfWillBeDrivenByCode(false);
        // The state is set before the listener is added, so setup writes nothing to the projector.
        toggle.SetState(isOn, true);
        toggle.OnToggle.Add([this, set](bool isOn) {
            (Projector().*set)(isOn);
            ShowIndicators();
        });
    };
    setUp(*_erase, Projector().Erase(), &DecalProjector::SetErase);
    setUp(*_invert, Projector().Invert(), &DecalProjector::SetInvert);
    ShowIndicators();
}

void EffectsTool::ShowIndicators() const {
    for (const auto& indicator : _eraseActiveIndicators) indicator->SetActive(Projector().Erase());
    for (const auto& indicator : _invertActiveIndicators) indicator->SetActive(Projector().Invert());
}
