// A letter index under a long list that scrolls sideways: it sorts the list, shows one pip for each letter, marks the
// one in view, and lets a finger on the strip bring the list to a letter.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "engine/ui/Label.h"
#include "ui/GraphicColorSet.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/UiDragEventGenerator.h"

class IAlphabetScrollBarLetterResolver {
public:
    // The entry lies under the first character of this text.
    virtual std::string GetAlphabetScrollBarTextValue() const = 0;

protected:
    ~IAlphabetScrollBarLetterResolver() = default;
};

class AlphabetScrollBarPip final : public Component {
public:
    void SetPipActive(bool pipActive, bool initialising);
    FIELDS(AlphabetScrollBarPip, _active, _inactive, _punchAnim)

private:
    Ref<GraphicColorSet> _active, _inactive;
    Ref<AnimationSequence> _punchAnim;
    bool _state = false;
};

class AlphabetScrollBar final : public Component {
public:
    void Start() override;
    void Update() override;
    FIELDS(AlphabetScrollBar, _pipTemplate, _scrollRect, _alphabetElementsContainerRoot, _scrubber, _targetPadding,
           _scrubberTooltip, _scrubberTooltipAnimationState, _scrubberTooltipText, _scrubberScrollViewSnapDuration)

private:
    struct Pips {
        std::vector<std::string> Characters;  // in order
        Ref<AlphabetScrollBarPip> PipInstance;
        Ref<RectTransform> Start, End;  // its first and its last entry
    };
    struct Entry {
        std::string character;
        Ref<RectTransform> rectangle;
    };
    Task<> BuildPips(std::vector<Entry> entries);
    float JumpTarget(const Pips& pip) const;
    void MarkPipInView();
    void Scrub();

    Ref<AlphabetScrollBarPip> _pipTemplate;
    Ref<ScrollRect> _scrollRect;
    Ref<SceneObject> _alphabetElementsContainerRoot;
    Ref<UiDragEventGenerator> _scrubber;
    float _targetPadding = 0;
    Ref<RectTransform> _scrubberTooltip;
    IntroOutroAnimationState _scrubberTooltipAnimationState;
    Ref<Label> _scrubberTooltipText;
    float _scrubberScrollViewSnapDuration = 0.3f;
    std::vector<Pips> _pips;
    int _lastScrubberHeldPip = -1;
    Tween _scrollTween, _tooltipTween;
};
