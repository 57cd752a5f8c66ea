// Help: panels that the player pages through and then closes. Each feature has a template of its own with its panels.
#pragma once
#include "ui/AnimatedScreen.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"
#include "ui/QvrUiClickHandler.h"
#include "ui/lists/ExpandingPanelList.h"

class InstructionalPanelsScreen final : public AnimatedScreen {
public:
    // Ends when the player has closed it: on the last panel, or with the back key on any.
    static Task<> Show(Ref<const InstructionalPanelsScreen> original, bool skipIntroAnim = false, CancelToken ct = {});

    Event<>& CloseClick() const { return _closeButton->OnClick(); }
    FIELDS_OF_DERIVED(InstructionalPanelsScreen, AnimatedScreen, _panels, _closeButton, _controlsIntroOutro,
                      _closeIntroOutro)

private:
    void Setup(bool skipIntro);
    void OnPanelChanged(int panelIndex);
    Ref<ExpandingPanelList> _panels;
    Ref<QvrButtonBase> _closeButton;
    IntroOutroAnimationState _controlsIntroOutro;  // the arrows
    IntroOutroAnimationState _closeIntroOutro;
};

// A help button.
class InstructionalPanelTriggerButton final : public Component, public IQvrUiClickHandler {
public:
    const Ref<InstructionalPanelsScreen>& InstructionalPanels() const { return _instructionalPanelsTemplate; }
    void SetInstructionalPanels(const Ref<InstructionalPanelsScreen>& original) {
        _instructionalPanelsTemplate = original;
    }
    void OnQvrClick() override;
    FIELDS(InstructionalPanelTriggerButton, _instructionalPanelsTemplate)

private:
    Ref<InstructionalPanelsScreen> _instructionalPanelsTemplate;
    bool _showing = false;
};
