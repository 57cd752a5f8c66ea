// A line or a box of text that the player types.
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

// Editing state on top of a Selectable. The caret and the focus belong to the running game and are
// not among the listed fields; text, limit, references and modes are.
class InputField final : public Selectable, public IPointerClickHandler {
public:
    const std::string& Text() const { return _text; }
    void SetText(std::string text);                         // cut at the character limit
    int CharacterLimit() const { return _characterLimit; }  // 0: none
    void SetCharacterLimit(int limit);
    bool IsFocused() const { return _isFocused; }
    void Activate();
    void Deactivate();
    int CaretPosition() const { return _caret; }  // in characters
    void SetCaretPosition(int position);
    void MoveCaretToEnd();

    Event<std::string> OnValueChanged;  // only where the text really changed
    Event<std::string> OnSubmitted;
    Event<bool> OnFocusChanged;

    // Each of the three references may be empty; the part it would show is then left out.
    Ref<Label> TextLabel, Placeholder;
    Ref<RectTransform> Caret;
    // A plain switch: line breaks already in the text stay until SetText runs again.
    bool IsMultiLine = false;
    // Changes what the label shows; Text and the events still carry the real text.
    bool IsPassword = false;

    void OnPointerClick(PointerEvent& pointer) override;
    bool OnMove(Vec2 direction) override;
    bool TakesKeys() const override { return _isFocused; }
    void Update() override;
    void OnDisable() override;
    FIELDS_OF_DERIVED(InputField, Selectable, _text, _characterLimit, TextLabel, Placeholder, Caret, IsMultiLine,
                      IsPassword)

private:
    void Type(std::string_view text);
    void Show();
    std::string _text;
    int _characterLimit = 0;
    // From 0 to the number of characters, not bytes.
    int _caret = 0;
    bool _isFocused = false;
};
