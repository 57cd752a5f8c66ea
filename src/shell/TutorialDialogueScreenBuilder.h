// Teska speaks to the player, one line after the other; each goes on with a tap. The last line may offer answers, and
// may point at a place on the screen that the player must press.
//
//   co_await TutorialDialogueScreenBuilder::Create(text).SplitDialogueUp().WithBlackout(true, true)
//       .WithHotspot(play).Show(ct);
//
// An answer is the object that was added: keep it and compare.
#pragma once
#include <memory>

#include "engine/ui/RectTransform.h"
#include "foundation/LocalizedString.h"

struct TutorialDialogueStep {
    std::string Text;
    bool CharacterFacingBackwards = false;
};

class TutorialDialogueOption {
public:
    explicit TutorialDialogueOption(std::string text, bool highlighted = false)
        : Text(std::move(text)), Highlighted(highlighted) {}
    const std::string Text;
    const bool Highlighted;
};
using TutorialDialogueOptionRef = std::shared_ptr<const TutorialDialogueOption>;

class TutorialDialogueScreenBuilder {
public:
    static TutorialDialogueScreenBuilder Create(std::string dialogue);

    TutorialDialogueScreenBuilder& SplitDialogueUp();  // a line of the text, a line of the dialogue
    TutorialDialogueScreenBuilder& SetCharacterBackwardsOnLastStep();
    TutorialDialogueScreenBuilder& WithNoInputBlocker();
    TutorialDialogueScreenBuilder& WithBlackout(bool animateIn, bool animateOut);
    TutorialDialogueScreenBuilder& AddOption(TutorialDialogueOptionRef option);
    TutorialDialogueScreenBuilder& AddOptions(const std::vector<std::string>& options);
    TutorialDialogueScreenBuilder& AddOptions(const std::vector<Ref<LocalizedString>>& options);
    TutorialDialogueScreenBuilder& WithHotspot(RectTransform& hotspot);
    TutorialDialogueScreenBuilder& AboveCanvasOf(const SceneObject& target);
    TutorialDialogueScreenBuilder& AboveCanvasOf(const Component& target) { return AboveCanvasOf(target.Owner()); }
    // The answer, or none where the last line ended with a tap or on the place pointed at.
    Task<TutorialDialogueOptionRef> Show(CancelToken ct = {}) const;

    const std::vector<TutorialDialogueStep>& DialogueSteps() const { return _dialogueSteps; }
    const Ref<RectTransform>& Hotspot() const { return _hotspot; }
    bool HasHotspot() const { return bool(_hotspot); }
    const std::vector<TutorialDialogueOptionRef>& Options() const { return _options; }
    bool InputBlocker() const { return _inputBlocker; }
    bool Blackout() const { return _blackout; }
    bool AnimateBlackoutIn() const { return _animateBlackoutIn; }
    bool AnimateBlackoutOut() const { return _animateBlackoutOut; }
    bool OverrideCanvasSortingOrder() const { return _overrideCanvasSortingOrder; }
    int CanvasSortingOrder() const { return _canvasSortingOrder; }

private:
    TutorialDialogueScreenBuilder() = default;
    std::vector<TutorialDialogueStep> _dialogueSteps;
    Ref<RectTransform> _hotspot;
    std::vector<TutorialDialogueOptionRef> _options;
    bool _inputBlocker = true;
    bool _blackout = false, _animateBlackoutIn = false, _animateBlackoutOut = false;
    bool _overrideCanvasSortingOrder = false;
    int _canvasSortingOrder = 0;
};
