// A line of text that the player types. Where it is longer than the field, the view follows the caret.
//
// Shift with the arrows, Home and End select; Ctrl with A, C, X and V does what it does everywhere. With a gamepad one
// writes as in an arcade: up and down turn the last letter, right begins another, left takes it away.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/ui/Label.h"

class InputField final : public Selectable, public IPointerClickHandler {
public:
    const std::string& Text() const { return _text; }
    std::string TextWithComposition() const;
    void SetText(std::string text);     // cut at the character limit
    void SetCharacterLimit(int limit);  // 0: none
    bool IsFocused() const { return _isFocused; }
    void Activate();
    void Deactivate();
    int CaretPosition() const { return _caret; }                 // in characters
    int NextPlace() const { return std::min(_caret, _anchor); }  // where the next one goes
    void SetCaretPosition(int position) { Select(position, position); }
    void MoveCaretToEnd();
    void Select(int from, int to);  // the caret stands at the second

    Event<std::string> OnValueChanged;  // only where the text really changed
    Event<std::string> OnSubmitted;
    Event<bool> OnFocusChanged;

    Ref<Label> TextLabel;  // fills the part of the field in which the text is seen
    Ref<Label> Placeholder;
    Ref<RectTransform> Caret, Selection;  // both hang on the label's left edge
    Ref<RectTransform> LetterWheel;       // lies around the last letter while a gamepad is there; hangs there, too
    std::vector<Ref<SceneObject>> ShownWhileWriting;
    std::string AllowedCharacters;  // that can be typed and pasted; empty: all
    bool IsPassword = false;
    bool IsReplacedByPaste = false;  // for what is copied in one piece

    void OnPointerClick(PointerEvent& pointer) override;
    bool OnMove(Vec2 direction) override;
    bool TakesKeys() const override { return _isFocused; }
    void Update() override;
    void OnDisable() override;
    void OnApplicationFocus(bool) override { KeepComposition(); }  // input methods forget it then
    FIELDS_OF_DERIVED(InputField, Selectable, _text, _characterLimit, TextLabel, Placeholder, Caret, Selection,
                      LetterWheel, ShownWhileWriting, AllowedCharacters, IsPassword, IsReplacedByPaste)

private:
    void Type(std::string_view text);  // in place of what is selected
    void KeepComposition();
    void Paste();
    void TakeKeys();
    void TurnLetter(Vec2 direction);
    void Show();
    void PlaceCaret();
    float PlaceOf(int character);  // in the label, from its left edge
    std::string _text;
    int _characterLimit = 0;
    int _caret = 0, _anchor = 0;  // what lies between them is selected
    std::string _composition;     // is put together at the caret
    bool _isFocused = false, _rests = false;
};
