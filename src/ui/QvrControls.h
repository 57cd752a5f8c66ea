// Small controls that keep a state: list entries, tabs, labels, pips, and sliders that print their value.
#pragma once
#include "engine/controls/Slider.h"
#include "engine/tween/AnimationSequence.h"
#include "ui/texts/LocalizedText.h"

// An entry of a list. A click is only reported: its owner decides what is selected.
class QvrSelectable : public Component, public IPointerClickHandler, public IFocusChoice {
public:
    Event<> OnClick;
    bool Selected() const { return _selected; }
    bool IsChosen() const override { return _selected; }
    // Without initialising, a call with the state it already has does nothing. With it, the
    // animation is played even then and completed at once.
    void SetSelectionState(bool selected, bool initialising);
    void OnPointerClick(PointerEvent&) override { OnClick.Raise(); }
    FIELDS(QvrSelectable, _selectAnimation, _deselectAnimation)

private:
    // Both must be set: SetSelectionState uses them without a check.
    Ref<AnimationSequence> _selectAnimation, _deselectAnimation;
    bool _selected = false;
};

// A caption and a second one, e.g. its value. The owner decides which tab is selected.
class QvrTab final : public Component, public IPointerClickHandler {
public:
    Event<> OnClick;
    bool Selected() const { return _selected; }
    // A click alone doesn't lead here; whoever listens to OnClick has to call it, and also has to
    // deselect the tab chosen before.
    void SetSelected(bool selected);
    std::string PrimaryText() const { return Primary().Read(); }
    void SetPrimaryText(const std::string& text) { RefreshAfter(Primary().Write(text)); }
    std::string SecondaryText() const { return Secondary().Read(); }
    void SetSecondaryText(const std::string& text) { RefreshAfter(Secondary().Write(text)); }
    LocalizedString* PrimaryLocalizedString() const { return Primary().Localized(); }
    void SetPrimaryLocalizedString(LocalizedString* text) { RefreshAfter(Primary().Write(text)); }
    LocalizedString* SecondaryLocalizedString() const { return Secondary().Localized(); }
    void SetSecondaryLocalizedString(LocalizedString* text) { RefreshAfter(Secondary().Write(text)); }

    void OnPointerClick(PointerEvent&) override { OnClick.Raise(); }
    // Needed for the first look: SetSelected(false) on a new tab returns early, as _selected is
    // false already.
    void Awake() override { Refresh(); }
    FIELDS(QvrTab, _primaryTextElement, _primaryTextLocalizer, _secondaryTextElement, _secondaryTextLocalizer,
           _activateWhenSelected, _selected)

private:
    // Put together anew on each call from the element and its localizer, so the tab itself keeps
    // no copy of the text.
    LocalizedText Primary() const { return {_primaryTextElement.Get(), _primaryTextLocalizer.Get()}; }
    LocalizedText Secondary() const { return {_secondaryTextElement.Get(), _secondaryTextLocalizer.Get()}; }
    // Takes what Write returns. A caption that has become empty gets its element switched off by
    // the Refresh.
    void RefreshAfter(bool isChanged) {
        if (isChanged) Refresh();
    }
    void Refresh();
    Ref<Label> _primaryTextElement;
    Ref<TextLocalizer> _primaryTextLocalizer;
    Ref<Label> _secondaryTextElement;
    Ref<TextLocalizer> _secondaryTextLocalizer;
    // Active exactly while the tab is selected; empty entries are skipped.
    std::vector<Ref<SceneObject>> _activateWhenSelected;
    bool _selected = false;
};

// A text, plain or localized, that can hide its element while it is empty. It has no Awake, so the
// element's activity is settled only after a setter has changed something.
class QvrLabel final : public Component {
public:
    std::string Text() const { return Content().Read(); }
    void SetText(const std::string& text);
    ::LocalizedString* LocalizedString() const { return Content().Localized(); }
    void SetLocalizedString(::LocalizedString* text);
    FIELDS(QvrLabel, _textElement, _textLocalizer, _disableTextElementIfEmpty)

private:
    LocalizedText Content() const { return {_textElement.Get(), _textLocalizer.Get()}; }
    void Refresh();
    Ref<Label> _textElement;
    Ref<TextLocalizer> _textLocalizer;
    // If false, Refresh leaves the element active even without a text.
    bool _disableTextElementIfEmpty = false;
};

// Prints a slider's value as a percentage. The slider alone holds the value: reading, setting and
// listening all go straight to it, and the text follows its event.
class QvrValueSlider final : public Component {
public:
    float Value() const { return _wrappedSliders->Value(); }
    void SetValue(float value) { _wrappedSliders->SetValue(value); }
    // The slider's own event, on which the printing depends too: clearing it would stop the text
    // from following.
    Event<float>& OnValueChanged() const { return _wrappedSliders->OnValueChanged; }
    void Awake() override;
    FIELDS(QvrValueSlider, _wrappedSliders, _valueText)

private:
    void Show(float value);
    Ref<Slider> _wrappedSliders;
    Ref<Label> _valueText;
};

// One step of a row: on or off.
class ToggleablePip final : public Component {
public:
    // Initialising sets the state without the punch, as does a call that changes nothing. The two
    // roots are set every time.
    void SetState(bool isOn, bool initialising);
    FIELDS(ToggleablePip, _onRoot, _backingRoot, _punchAnim, _on)

private:
    Ref<SceneObject> _onRoot, _backingRoot;
    Ref<AnimationSequence> _punchAnim;
    // The state of the last call, kept to tell a real change from a repeated one.
    bool _on = false;
};

// Lets a fading panel take input only while it fades in or is fully there.
class InteractableBasedOnAlphaDelta final : public Component {
public:
    void Awake() override;
    void LateUpdate() override;
    FIELDS(InteractableBasedOnAlphaDelta)

private:
    // Taken from the same object in Awake, which has to find one: it is used without a check.
    Ref<CanvasGroup> _canvasGroup;
    // The sign of the difference to it tells the direction: 0.4 before and 0.5 now means fading
    // in.
    float _lastAlpha = 0;
};
