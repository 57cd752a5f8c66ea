// The overlay in which Teska speaks. Her speech box stands in one corner for the whole dialogue: at the bottom right,
// or on the side of the place that she points at, in the other half of the screen's height.
//
// Taps in the first half second of a line are lost: they belong to the line before.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/Scopes.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "ui/CanvasManager.h"
#include "ui/QvrButton.h"

class TutorialDialogueScreen final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    enum class ScreenPosition { BottomLeft, BottomRight, TopLeft, TopRight };
    // One speech box with all that belongs to it.
    struct TutorialDialogueReferences {
        Ref<SceneObject> Root;
        Ref<Label> Dialogue;
        Ref<SceneObject> CharacterForward, CharacterBackward;
        Ref<SceneObject> OptionsRoot;
        Ref<QvrButton> OptionButtonTemplate, OptionButtonHighlightedTemplate;
        Ref<SceneObject> TapToContinuePrompt;
        Ref<AnimationSequence> Intro, Outro;
        FIELDS(TutorialDialogueReferences, Root, Dialogue, CharacterForward, CharacterBackward, OptionsRoot,
               OptionButtonTemplate, OptionButtonHighlightedTemplate, TapToContinuePrompt, Intro, Outro)
    };

    static Task<TutorialDialogueOptionRef> Show(TutorialDialogueScreenBuilder builder, CancelToken ct);

    Task<> PreDisposeDestroyAsync() override;
    void Update() override { FollowHotspot(); }
    FIELDS(TutorialDialogueScreen, _topLeftOfScreenDialogueReferences, _bottomRightOfScreenDialogueReferences,
           _topRightOfScreenDialogueReferences, _bottomLeftOfScreenDialogueReferences, _hotspotButton,
           _tapToContinueCatcher, _inputBlockerRoot, _hotspotPunchOut, _blackoutIntro, _blackoutOutro, _canvasManager)

private:
    void Setup(const TutorialDialogueScreenBuilder& builder);
    ScreenPosition ChoosePosition() const;
    TutorialDialogueReferences& ReferencesAt(ScreenPosition position);
    Task<> Present();
    Task<> PresentStep(const TutorialDialogueStep& step, bool isLast);
    void ShowAnswers();
    void Continue(const TutorialDialogueOptionRef& selected);
    void FollowHotspot();

    TutorialDialogueReferences _topLeftOfScreenDialogueReferences, _bottomRightOfScreenDialogueReferences,
        _topRightOfScreenDialogueReferences, _bottomLeftOfScreenDialogueReferences;
    Ref<Button> _hotspotButton, _tapToContinueCatcher;
    Ref<SceneObject> _inputBlockerRoot, _hotspotPunchOut;
    Ref<AnimationSequence> _blackoutIntro, _blackoutOutro;
    Ref<CanvasManager> _canvasManager;

    Event<> _continue;
    Event<> _close;
    bool _isClosed = false;  // may be so before anybody waits for it
    TutorialDialogueOptionRef _selected;
    TutorialDialogueReferences* _dialogueReferencesInUse = nullptr;
    std::optional<TutorialDialogueScreenBuilder> _builder;
    Scope _backBlocker;
};
