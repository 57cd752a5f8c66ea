/*
 * Keeps a UTF-8 string and a caret counted in characters, and turns keys and clicks into changes
 * of both. Typed and erased text goes through SetText, which enforces the line and length rules,
 * redraws and then reports the change. Show brings the placeholder, the label and the caret's
 * rectangle in line with that state, reading the caret's place from the label's fresh layout.
 * Update reads the keyboard while the field has the focus, and gives the focus up as soon as
 * something else is selected.
 */
#include "engine/ui/InputField.h"

#include <unicode/utf8.h>

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Focus.h"
#include "engine/ui/TextLayout.h"

REGISTER_TYPE(InputField);

// Where a character begins.
static std::size_t ByteOf(const std::string& text, int character) {
    // Steps over whole UTF-8 sequences, so a cut or an insertion never splits one: in "aéb",
    // character 2 begins at byte 3. A character past the end gives the size of the text.
    std::size_t byte = 0;
    for (int i = 0; i < character && byte < text.size(); ++i) U8_FWD_1(text.data(), byte, text.size());
    return byte;
}
static int CharacterCount(const std::string& text) {
    // Counts the bytes that begin a character; continuation bytes have 10 as their top bits.
    return int(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

void InputField::SetText(std::string text) {
    // Line breaks go first, so that they take up none of the character limit.
    if (!IsMultiLine) std::erase(text, '\n');
    if (_characterLimit > 0) text.resize(ByteOf(text, _characterLimit));
    if (text == _text) return;
    _text = std::move(text);
    // The shorter text may have left the caret behind its end. It is put right before Show, which
    // reads it, and listeners come last, when text, caret and label agree.
    _caret = std::min(_caret, CharacterCount(_text));
    Show();
    OnValueChanged.Raise(_text);
}

void InputField::SetCharacterLimit(int limit) {
    _characterLimit = std::max(0, limit);
    SetText(_text);
}

void InputField::SetCaretPosition(int position) {
    _caret = std::clamp(position, 0, CharacterCount(_text));
    Show();
}
void InputField::MoveCaretToEnd() { SetCaretPosition(CharacterCount(_text)); }

void InputField::Activate() {
    if (_isFocused || !IsInteractable()) return;
    // The selection comes before the focus: Update ends the focus of a field that is not the
    // selected one.
    Focus::Select(this);
    _isFocused = true;
    Show();
    OnFocusChanged.Raise(true);
}

void InputField::Deactivate() {
    if (!_isFocused) return;
    _isFocused = false;
    Show();
    OnFocusChanged.Raise(false);
}

void InputField::OnPointerClick(PointerEvent& pointer) {
    if (pointer.dragging) return;
    Activate();
    if (pointer.IsKey()) return MoveCaretToEnd();
    // Without a label or a point on its plane the caret stays where it is.
    const auto point = TextLabel ? TextLabel->Rectangle().ScreenToLocal(pointer.position) : std::nullopt;
    if (!point) return;
    const Rect area = TextLabel->Rectangle().GetRect();
    const Vec2 place = *point - Vec2{area.x, area.Top()};
    int nearest = CharacterCount(_text);
    float best = INFINITY;
    const auto& layout = TextLabel->Layout();
    for (const auto& glyph : layout.Glyphs()) {
        // Height weighs a hundred times as much as width, so the nearest line wins before the
        // nearest letter.
        const float height = std::abs(place.y - layout.Lines()[std::size_t(glyph.line)].baseline);
        // Each glyph offers the places before and after it. With a glyph at 10 that is 8 wide, a
        // click at 12 lands before it and one at 15 after it.
        for (const int after : {0, 1}) {
            const float distance = std::abs(place.x - glyph.position.x - glyph.advance * float(after)) + height * 100;
            if (distance < best) best = distance, nearest = glyph.character + after;
        }
    }
    SetCaretPosition(nearest);
}

// While the player writes, the arrows lead the caret; up and down leave a single line.
bool InputField::OnMove(Vec2 direction) { return _isFocused && (IsMultiLine || direction.x != 0); }

void InputField::Type(std::string_view text) {
    if (text.empty()) return;
    std::string changed = _text;
    changed.insert(ByteOf(_text, _caret), text);
    const int before = CharacterCount(_text);
    const int caret = _caret;
    SetText(std::move(changed));
    // Moves by what was really added, as SetText may drop line breaks or cut: "x\n" typed at 1 in
    // a single line "abc" gives "axbc" and caret 2.
    SetCaretPosition(caret + CharacterCount(_text) - before);
}

void InputField::Update() {
    if (!_isFocused) return;
    if (Focus::Selected() != this) return Deactivate();
    Type(Devices::TypedText());
    const auto erase = [&](int from, int to) {
        // At either end of the text there is nothing to erase, so backspace at 0 and delete at the
        // end do nothing.
        if (from < 0 || to > CharacterCount(_text)) return;
        std::string changed = _text;
        changed.erase(ByteOf(_text, from), ByteOf(_text, to) - ByteOf(_text, from));
        // Set before SetText, which draws the caret. With "abc" and caret 2, backspace erases 1 to
        // 2 and leaves "ac" with caret 1.
        _caret = from;
        SetText(std::move(changed));
    };
    if (Devices::WasPressed("<Keyboard>/backspace")) erase(_caret - 1, _caret);
    if (Devices::WasPressed("<Keyboard>/delete")) erase(_caret, _caret + 1);
    if (Devices::WasPressed("<Keyboard>/leftArrow")) SetCaretPosition(_caret - 1);
    if (Devices::WasPressed("<Keyboard>/rightArrow")) SetCaretPosition(_caret + 1);
    if (Devices::WasPressed("<Keyboard>/home")) SetCaretPosition(0);
    if (Devices::WasPressed("<Keyboard>/end")) MoveCaretToEnd();
    if (Devices::WasPressed("<Keyboard>/enter")) {
        if (IsMultiLine && Devices::IsPressed("<Keyboard>/leftShift"))
            Type("\n");
        else
            OnSubmitted.Raise(_text);
    }
    // Lit for the first 0.6 of each second, on unscaled time. The focus is asked again because a
    // listener may have ended it during this update.
    if (Caret) Caret->Owner().SetActive(_isFocused && std::fmod(Time::UnscaledNow(), 1.0) < 0.6);
}

void InputField::OnDisable() {
    Deactivate();
    Selectable::OnDisable();
}

void InputField::Show() {
    if (Placeholder) Placeholder->Owner().SetActive(_text.empty());
    if (!TextLabel) return;
    std::string shown = _text;
    if (IsPassword) {
        shown.clear();
        // One dot for each character keeps the dots in step with the caret.
        for (int i = CharacterCount(_text); i > 0; --i) shown += "•";
    }
    TextLabel->SetText(Label::Literal(shown));
    if (!Caret) return;
    Caret->Owner().SetActive(_isFocused);
    const auto& layout = TextLabel->Layout();
    Vec2 place{0, layout.Lines().empty() ? 0 : layout.Lines().back().baseline};
    int character = 0;
    for (const auto& glyph : layout.Glyphs()) {
        // The caret stands at the right edge of the glyph before it: with caret 2 the loop stops
        // at the third glyph, holding the edge of the second.
        if (character++ >= _caret) break;
        place = {glyph.position.x + glyph.advance, layout.Lines()[std::size_t(glyph.line)].baseline};
    }
    const Rect area = TextLabel->Rectangle().GetRect();
    Caret->SetAnchoredPosition(Vec2{area.x, area.Top()} + place);
}
