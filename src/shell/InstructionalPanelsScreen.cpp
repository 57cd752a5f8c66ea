/*
 * Shows a copy of a panel template until its close event comes, while the panel list's change
 * event decides between the arrows and the close button. The help button starts this without
 * waiting for it and ignores clicks until the showing has ended.
 */
#include "shell/InstructionalPanelsScreen.h"

#include "foundation/InstancingStage.h"

REGISTER_TYPE(InstructionalPanelsScreen);
REGISTER_TYPE(InstructionalPanelTriggerButton);

Task<> InstructionalPanelsScreen::Show(Ref<const InstructionalPanelsScreen> original, bool skipIntroAnim,
                                       CancelToken ct) {
    co_await WithScopes([=](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            *original, [&](InstructionalPanelsScreen& copy) { copy.Setup(skipIntroAnim); }));
        return screen.CloseClick().Next(ct);
    });
}

void InstructionalPanelsScreen::Setup(bool skipIntro) {
    _controlsIntroOutro.InitToState(_panels->PanelCount() > 1);
    // A single panel is also the last, so its close button is there from the start.
    _closeIntroOutro.InitToState(_panels->PanelCount() == 1);
    _panels->PanelChange.Add(this, [this](int panelIndex) { OnPanelChanged(panelIndex); });
    _panels->ShowPanel(0, true);
    skipIntro ? SkipIntro() : PlayIntro();
    // Raises the button's own event, since that is what Show waits for.
    TakeBackKey([this] { CloseClick().Raise(); });
}

void InstructionalPanelsScreen::OnPanelChanged(int panelIndex) {
    // Indices start at 0: of three panels, index 2 is the last.
    const bool isLast = panelIndex + 1 == _panels->PanelCount();
    _controlsIntroOutro.SetState(!isLast);
    _closeIntroOutro.SetState(isLast);
}

void InstructionalPanelTriggerButton::OnQvrClick() {
    if (std::exchange(_showing, true)) return;
    [](InstructionalPanelTriggerButton& button) -> Task<> {
        const Ref held = &button;
        const auto shown =
            InstructionalPanelsScreen::Show(button._instructionalPanelsTemplate, false, button.DestroyToken());
        co_await shown.Ended();
        // The button may have gone while the panels showed. The flag is reset before the task
        // itself is awaited, because a failure thrown there would skip the reset.
        if (held) held->_showing = false;
        co_await shown;
    }(*this)
                                                       .Forget();
}
