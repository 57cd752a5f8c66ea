#include "engine/controls/InputField.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>

#include "engine/controls/Focus.h"
#include "engine/controls/WideLetters.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/glyphs/TextLayout.h"
#include "engine/input/Devices.h"
#include "engine/input/KeyNames.h"
#include "engine/services/Clipboard.h"

REGISTER_TYPE(InputField);

// Where a character begins.
static std::size_t ByteOf(const std::string& text, int character) {
    std::size_t byte = 0;
    for (int i = 0; i < character && byte < text.size(); ++i) U8_FWD_1(text.data(), byte, text.size());
    return byte;
}
static int CharacterCount(const std::string& text) {
    return int(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

// Without what cannot stand in a line. Where lines and columns were parted, a space takes the place.
static std::string Accepted(std::string_view written, const std::string& allowed) {
    const auto text = allowed.empty() ? std::string(written) : Narrow(written);
    std::string accepted;
    bool isParted = false;
    for (std::size_t end = 0; end < text.size();) {
        const std::size_t begin = end;
        UChar32 character;
        U8_NEXT(text.data(), end, text.size(), character);
        const auto own = text.substr(begin, end - begin);
        isParted |= character >= 0 && u_iscntrl(character) && u_isWhitespace(character);
        if (character < 0 || u_iscntrl(character) || !(allowed.empty() || allowed.contains(own))) continue;
        if (std::exchange(isParted, false) && !accepted.empty() && accepted.back() != ' ' &&
            (allowed.empty() || allowed.contains(' ')))
            accepted += ' ';
        accepted += own;
    }
    return accepted;
}

void InputField::SetText(std::string text) {
    text = Accepted(text, {});
    if (_characterLimit > 0) text.resize(ByteOf(text, _characterLimit));
    if (text == _text) return;
    _text = std::move(text);
    const int count = CharacterCount(_text);
    _caret = std::min(_caret, count), _anchor = std::min(_anchor, count);
    Show();
    OnValueChanged.Raise(_text);
}

std::string InputField::TextWithComposition() const {
    std::string text = _text;
    if (_composition.empty()) return text;
    const std::size_t begin = ByteOf(text, NextPlace()), end = ByteOf(text, std::max(_caret, _anchor));
    return text.replace(begin, end - begin, Accepted(_composition, AllowedCharacters));
}

void InputField::SetCharacterLimit(int limit) {
    _characterLimit = std::max(0, limit);
    SetText(_text);
}

void InputField::Select(int from, int to) {
    const int count = CharacterCount(_text);
    _anchor = std::clamp(from, 0, count), _caret = std::clamp(to, 0, count);
    PlaceCaret();
}
void InputField::MoveCaretToEnd() { SetCaretPosition(CharacterCount(_text)); }

void InputField::Activate() {
    if (_isFocused || !IsInteractable()) return;
    Focus::Select(this);
    _isFocused = true;
    Show();
    OnFocusChanged.Raise(true);
}

void InputField::Deactivate() {
    if (!_isFocused) return;
    _isFocused = false;
    const auto* next = Focus::Selected();
    if (!next || next == this || !next->TakesKeys()) {
        KeepComposition();
        Devices::SetWritingArea(std::nullopt);
    }
    _composition.clear();
    Show();
    OnFocusChanged.Raise(false);
}

// Who clicks elsewhere, or looks at another window, has written the last Korean syllable.
void InputField::KeepComposition() {
    if (!_composition.empty()) Type(std::exchange(_composition, {})), _rests = true;
}

void InputField::OnPointerClick(PointerEvent& pointer) {
    if (pointer.dragging) return;
    KeepComposition();
    Activate();
    if (pointer.IsKey()) return MoveCaretToEnd();
    const auto point = TextLabel ? TextLabel->Rectangle().ScreenToLocal(pointer.position) : std::nullopt;
    if (!point) return;
    const float place = point->x - TextLabel->Rectangle().GetRect().x;
    int nearest = 0;
    for (int i = 1; i <= CharacterCount(_text); ++i)
        if (std::abs(PlaceOf(i) - place) <= std::abs(PlaceOf(nearest) - place)) nearest = i;
    SetCaretPosition(nearest);
}

// While the player writes, the arrows lead the caret; up and down leave the field.
bool InputField::OnMove(Vec2 direction) {
    if (!_isFocused) return false;
    constexpr const char* arrows[] = {"<Keyboard>/upArrow", "<Keyboard>/downArrow", "<Keyboard>/leftArrow",
                                      "<Keyboard>/rightArrow"};
    if (std::ranges::any_of(arrows, &Devices::IsPressed)) return direction.x != 0;
    TurnLetter(direction);
    return true;
}

void InputField::TurnLetter(Vec2 direction) {
    const std::string wheel =
        Accepted("abcdefghijklmnopqrstuvwxyz0123456789_-.@ ABCDEFGHIJKLMNOPQRSTUVWXYZ", AllowedCharacters);
    const auto last = _text.empty() ? std::string::npos : wheel.find(_text.back());
    const std::size_t count = wheel.size();
    if (direction.x > 0 && _caret != _anchor) return Type(wheel.substr(0, 1));
    MoveCaretToEnd();
    if (direction.x <= 0) Select(_caret - 1, _caret);
    if (direction.x < 0) return Type({});
    const bool isNew = direction.x > 0 || last == std::string::npos;
    Type(wheel.substr(isNew ? 0 : (last + (direction.y > 0 ? 1 : count - 1)) % count, 1));
}

void InputField::Type(std::string_view text) {
    const int from = std::min(_caret, _anchor), to = std::max(_caret, _anchor);
    const std::size_t begin = ByteOf(_text, from), end = ByteOf(_text, to);
    std::string typed = Accepted(text, AllowedCharacters);
    if (text.empty() ? from == to : typed.empty()) return;
    if (_characterLimit > 0)  // what stands behind the caret is not pushed out
        typed.resize(ByteOf(typed, std::max(0, _characterLimit - CharacterCount(_text) + to - from)));
    std::string changed = _text;
    changed.replace(begin, end - begin, typed);
    _caret = _anchor = from + CharacterCount(typed);
    const int caret = _caret;
    SetText(std::move(changed));
    SetCaretPosition(caret);
}

void InputField::Paste() {
    const auto text = Accepted(Clipboard::Text(), AllowedCharacters);
    if (IsReplacedByPaste && !text.empty()) Select(0, CharacterCount(_text));
    Type(text);
}

// The next one of its form, or of what else is in reach. After the last comes the first.
static InputField* After(const InputField& field) {
    for (const auto* parent = field.Owner().Parent(); parent; parent = parent->Parent()) {
        auto fields = parent->GetAllInChildren<InputField>();
        std::erase_if(fields, [&](const auto* each) { return each != &field && !Focus::Reaches(*each); });
        if (fields.size() < 2) continue;
        const auto place = std::ranges::find(fields, &field) - fields.begin();
        return fields[std::size_t(place + 1) % fields.size()];
    }
    return nullptr;
}

void InputField::TakeKeys() {
    const auto isHeld = [](const char* left, const char* right) {
        return Devices::IsPressed(left) || Devices::IsPressed(right);
    };
    const bool isSelecting = isHeld("<Keyboard>/leftShift", "<Keyboard>/rightShift");
    const bool isSelected = _caret != _anchor;
    const int count = CharacterCount(_text);
    const auto go = [&](int place) { Select(isSelecting ? _anchor : place, place); };
    const auto erase = [&](int neighbour) {
        if (!isSelected) Select(neighbour, _caret);
        Type({});
    };
    if (Devices::WasTyped("<Keyboard>/backspace")) erase(_caret - 1);
    if (Devices::WasTyped("<Keyboard>/delete")) erase(_caret + 1);
    if (Devices::WasTyped("<Keyboard>/leftArrow"))
        go(isSelected && !isSelecting ? std::min(_caret, _anchor) : _caret - 1);
    if (Devices::WasTyped("<Keyboard>/rightArrow"))
        go(isSelected && !isSelecting ? std::max(_caret, _anchor) : _caret + 1);
    if (Devices::WasPressed("<Keyboard>/tab"))
        if (auto* next = After(*this))  // whose turn comes with the next frame: this one's letters are written
            return PostToMain([next = Ref(next)] {
                if (next) next->Activate();
            });
    if (Devices::WasPressed("<Keyboard>/home")) go(0);
    if (Devices::WasPressed("<Keyboard>/end")) go(count);
    if (isHeld("<Keyboard>/leftCtrl", "<Keyboard>/rightCtrl")) {
        if (Devices::WasPressed(KeyNames::PathOf('a'))) Select(0, count);
        const bool cuts = Devices::WasPressed(KeyNames::PathOf('x'));
        if ((cuts || Devices::WasPressed(KeyNames::PathOf('c'))) && _caret != _anchor && !IsPassword) {
            const std::size_t begin = ByteOf(_text, std::min(_caret, _anchor));
            Clipboard::SetText(_text.substr(begin, ByteOf(_text, std::max(_caret, _anchor)) - begin));
            if (cuts) Type({});
        }
        if (Devices::WasTyped(KeyNames::PathOf('v'))) Paste();
    }
    if (Devices::WasPressed("<Keyboard>/enter") || Devices::WasPressed("<Gamepad>/buttonSouth"))
        OnSubmitted.Raise(_text);
}

void InputField::Update() {
    if (!_isFocused) return;
    if (Focus::Selected() != this) return Deactivate();
    if (std::exchange(_rests, false)) return Devices::SetWritingArea(std::nullopt);  // the input method begins anew
    const bool hasRoom = _characterLimit == 0 || _caret != _anchor || CharacterCount(_text) < _characterLimit;
    const auto composition = hasRoom ? Devices::Composition() : std::string();
    if (_composition != composition) _composition = composition, Show();
    if (!Devices::TypedText().empty()) Type(Devices::TypedText());
    // An input method keeps the keys that it needs. One that ends a composition may do its own work, too: Korean
    // players send with the enter that ends the last syllable.
    if (Devices::Composition().empty()) TakeKeys();
    if (_isFocused) PlaceCaret();
}

void InputField::OnDisable() {
    Deactivate();
    Selectable::OnDisable();
}

// --------------------------------------------------------------------------------------------------------------- looks

void InputField::Show() {
    for (const auto& object : ShownWhileWriting) object->SetActive(_isFocused);
    if (Placeholder) Placeholder->Owner().SetActive(_text.empty() && _composition.empty());
    if (!TextLabel) return PlaceCaret();
    std::string shown = _text;
    if (IsPassword) {
        shown.clear();
        for (int i = CharacterCount(_text); i > 0; --i) shown += "•";
    }
    const std::size_t caret = ByteOf(shown, _caret);
    TextLabel->SetText(_composition.empty()
                           ? Label::Literal(shown)
                           : Label::Literal(shown.substr(0, caret)) + "<alpha=#99>" + Label::Literal(_composition) +
                                 "</alpha>" + Label::Literal(shown.substr(caret)));
    PlaceCaret();
}

float InputField::PlaceOf(int character) {
    const auto& layout = TextLabel->Layout();
    if (layout.Glyphs().empty()) return TextLabel->Rectangle().Size().x * SharesOf(TextLabel->Alignment()).x;
    // Glyphs count in units of UTF-16, and several characters may share one.
    const auto& text = layout.Text().text;
    int unit = 0;
    for (int i = 0; i < character && unit < int(text.size()); ++i) U16_FWD_1(text.data(), unit, int(text.size()));
    const auto edgeOf = [](const TextLayout::Glyph& glyph, bool isBehind) {
        return glyph.position.x + (isBehind == (glyph.level % 2 == 0) ? glyph.advance : 0);
    };
    float place = edgeOf(layout.Glyphs().front(), false);
    for (const auto& glyph : layout.Glyphs())
        if (glyph.character < unit) place = edgeOf(glyph, true);
    return place;
}

void InputField::PlaceCaret() {
    if (!TextLabel) {  // somebody else shows what is written
        const auto& field = RectTransform::Of(*this);
        if (_isFocused) Devices::SetWritingArea(field.OnScreen(field.GetRect()));
        return;
    }
    auto& area = TextLabel->Rectangle();
    const float caret = PlaceOf(_caret + CharacterCount(_composition)), other = PlaceOf(_anchor);
    if (Caret) {
        Caret->SetAnchoredPosition({caret, Caret->AnchoredPosition().y});
        Caret->Owner().SetActive(_isFocused && std::fmod(Time::UnscaledNow(), 1.0) < 0.6);
    }
    if (LetterWheel) {
        const int count = CharacterCount(_text);
        LetterWheel->SetAnchoredPosition(
            {(PlaceOf(std::max(0, count - 1)) + PlaceOf(count)) / 2, LetterWheel->AnchoredPosition().y});
        LetterWheel->Owner().SetActive(_isFocused && Devices::IsPresent(DeviceKind::Gamepad));
    }
    if (Selection) {
        Selection->SetAnchoredPosition({std::min(caret, other), Selection->AnchoredPosition().y});
        Selection->SetSize(0, std::abs(caret - other));
        Selection->Owner().SetActive(_isFocused && _caret != _anchor && _composition.empty());
    }
    const float room = area.Size().x - (Caret ? Caret->Size().x : 0), begin = PlaceOf(0),
                end = PlaceOf(CharacterCount(_text + _composition));
    float shift = 0;
    if (_isFocused && end - begin > room) {
        shift = std::clamp(area.OffsetMin().x, room - end, -begin);
        shift = std::clamp(shift, -caret, room - caret);
    }
    area.SetOffsets({shift, area.OffsetMin().y}, {shift, area.OffsetMax().y});
    if (!_isFocused) return;
    const Vec2 corner = area.LocalToScreen(area.GetRect().Min() + Vec2{caret, 0});
    const Vec2 top = area.LocalToScreen(area.GetRect().Min() + Vec2{caret, area.Size().y});
    Devices::SetWritingArea(Rect{corner.x, corner.y, 1, top.y - corner.y});
}
