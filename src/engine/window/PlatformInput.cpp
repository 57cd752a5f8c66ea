#include "engine/window/PlatformInput.h"

#include <SDL.h>

#include <cctype>
#include <map>
#include <set>
#include <string>

#include "engine/input/Devices.h"
#include "engine/input/KeyNames.h"
#include "engine/window/Gamepads.h"

namespace {

// The place on the keyboard counts, not the letter: the keys for steering lie alike everywhere.
std::string KeyPath(SDL_Scancode code) {
    static const std::map<SDL_Scancode, std::string> names{{SDL_SCANCODE_RETURN, "enter"},
                                                           {SDL_SCANCODE_KP_ENTER, "enter"},
                                                           {SDL_SCANCODE_UP, "upArrow"},
                                                           {SDL_SCANCODE_DOWN, "downArrow"},
                                                           {SDL_SCANCODE_LEFT, "leftArrow"},
                                                           {SDL_SCANCODE_RIGHT, "rightArrow"},
                                                           {SDL_SCANCODE_LCTRL, "leftCtrl"},
                                                           {SDL_SCANCODE_RCTRL, "rightCtrl"},
                                                           {SDL_SCANCODE_PAGEUP, "pageUp"},
                                                           {SDL_SCANCODE_PAGEDOWN, "pageDown"},
                                                           {SDL_SCANCODE_COMMA, "comma"},
                                                           {SDL_SCANCODE_PERIOD, "period"},
                                                           {SDL_SCANCODE_SLASH, "slash"},
                                                           {SDL_SCANCODE_BACKSLASH, "backslash"},
                                                           {SDL_SCANCODE_MINUS, "minus"},
                                                           {SDL_SCANCODE_EQUALS, "equals"},
                                                           {SDL_SCANCODE_SEMICOLON, "semicolon"},
                                                           {SDL_SCANCODE_APOSTROPHE, "quote"},
                                                           {SDL_SCANCODE_GRAVE, "backquote"},
                                                           {SDL_SCANCODE_LEFTBRACKET, "leftBracket"},
                                                           {SDL_SCANCODE_RIGHTBRACKET, "rightBracket"},
                                                           {SDL_SCANCODE_AC_BACK, "escape"}};
    if (const auto found = names.find(code); found != names.end()) return "<Keyboard>/" + found->second;
    std::string name;  // "Left Shift" becomes leftShift
    for (const char* letter = SDL_GetScancodeName(code); *letter; ++letter) {
        if (*letter == ' ') continue;
        name += name.empty() ? char(std::tolower(static_cast<unsigned char>(*letter))) : *letter;
    }
    return "<Keyboard>/" + name;
}

void ReadKeyNames() {
    std::map<std::string, char32_t> written;
    for (int code = SDL_SCANCODE_A; code <= SDL_SCANCODE_SLASH; ++code) {
        const SDL_Keycode key = SDL_GetKeyFromScancode(SDL_Scancode(code));
        if (key > SDLK_SPACE && !(key & SDLK_SCANCODE_MASK)) written[KeyPath(SDL_Scancode(code))] = char32_t(key);
    }
    KeyNames::Set(std::move(written));
}

// A key that was down before somebody wrote, most often the one that opened the field, writes nothing until it is
// pressed anew.
class KeysHeldBefore {
public:
    void Take(const SDL_KeyboardEvent& event) {
        const auto key = event.keysym.scancode;
        if (event.type == SDL_KEYDOWN && !event.repeat && !SDL_IsTextInputActive())
            _keys.insert(key);
        else if (!event.repeat)
            _keys.erase(key);
        _isLast = _keys.contains(key);
    }
    void BeginWriting() { _isLast = false; }  // an input method may write without any key
    bool IsLast() const { return _isLast; }   // whether what comes now is written by one

private:
    std::set<SDL_Scancode> _keys;
    bool _isLast = false;
};
KeysHeldBefore& HeldBefore() {
    static auto& keys = *new KeysHeldBefore;
    return keys;
}

// While somebody writes, letters are text. Where frames are slow, an enter behind a quick word would wait for each.
// With the right Alt, many layouts write more of them.
bool IsOnlyText(const SDL_KeyboardEvent& event) {
    const auto [code, key, modifiers, unused] = event.keysym;
    return event.type == SDL_KEYDOWN && SDL_IsTextInputActive() && key >= SDLK_SPACE && key != SDLK_DELETE &&
           !(key & SDLK_SCANCODE_MASK) && !(modifiers & (KMOD_CTRL | KMOD_LALT | KMOD_GUI));
}

void TakeKey(const SDL_KeyboardEvent& event) {
    const auto path = KeyPath(event.keysym.scancode);
    if (event.repeat && !IsOnlyText(event)) return Devices::WriteRepeat(path);
    if (event.repeat) return;
    if (IsOnlyText(event)) return Devices::WriteLetter(path);
    Devices::Write(path, event.type == SDL_KEYDOWN ? 1 : 0);
}

// The mouse's buttons are touches with numbers below 0.
void TakeMouseButton(const SDL_MouseButtonEvent& event, Vec2 place) {
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    const int number = event.button == SDL_BUTTON_LEFT     ? 1
                       : event.button == SDL_BUTTON_RIGHT  ? 2
                       : event.button == SDL_BUTTON_MIDDLE ? 3
                                                           : 0;
    if (number == 0) return;
    static constexpr const char* names[]{"", "left", "right", "middle"};
    Devices::Write(std::string("<Mouse>/") + names[number] + "Button", isDown ? 1 : 0);
    Devices::WriteTouch(-number, isDown ? TouchPhase::Began : TouchPhase::Ended, place);
}

}  // namespace

void PlatformInput::Take(const SDL_Event& event, Vec2 screen, Vec2 pixelsPerUnit) {
    const auto place = [&](int x, int y) {
        const Vec2 pixels = Vec2{x, y} * pixelsPerUnit;
        return Vec2{pixels.x, screen.y - pixels.y};
    };
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            HeldBefore().Take(event.key);
            TakeKey(event.key);
            break;
        case SDL_KEYMAPCHANGED:
            ReadKeyNames();
            break;
        case SDL_TEXTINPUT:
            if (!HeldBefore().IsLast()) Devices::WriteText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            Devices::WriteComposition(event.edit.text);
            break;
        case SDL_TEXTEDITING_EXT:  // a longer one
            Devices::WriteComposition(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        case SDL_MOUSEMOTION: {
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            const Vec2 pointer = place(event.motion.x, event.motion.y);
            Devices::WritePointer(pointer);
            static constexpr Uint32 masks[]{SDL_BUTTON_LMASK, SDL_BUTTON_RMASK, SDL_BUTTON_MMASK};
            for (int i = 0; i < 3; ++i)
                if (event.motion.state & masks[i]) Devices::WriteTouch(-1 - i, TouchPhase::Moved, pointer);
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID)
                TakeMouseButton(event.button, place(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL:
            Devices::WriteScroll({event.wheel.preciseX, event.wheel.preciseY});
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const auto phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                               : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                            : TouchPhase::Moved;
            Devices::SetPresent(DeviceKind::Touchscreen, true);
            Devices::WriteTouch(int(event.tfinger.fingerId & 0x7fffffff), phase,
                                {event.tfinger.x * screen.x, (1 - event.tfinger.y) * screen.y});
            break;
        }
        default:
            Gamepads::Take(event);
            break;
    }
}

void PlatformInput::FollowWriting(Vec2 screen, Vec2 pixelsPerUnit) {
    const auto area = Devices::WritingArea();
    if (!area) {
        if (SDL_IsTextInputActive()) SDL_StopTextInput(), Devices::WriteComposition({});
        return;
    }
    const Vec2 corner = Vec2{area->x, screen.y - area->Top()} / pixelsPerUnit, size = area->Size() / pixelsPerUnit;
    const SDL_Rect place{int(corner.x), int(corner.y), int(size.x), int(size.y)};
    if (!SDL_IsTextInputActive()) SDL_StartTextInput(), HeldBefore().BeginWriting();
    SDL_SetTextInputRect(&place);
}

void PlatformInput::FindDevices() {
    ReadKeyNames();
    Devices::SetPresent(DeviceKind::Keyboard, true);
    Devices::SetPresent(DeviceKind::Mouse, true);
    if (SDL_GetNumTouchDevices() > 0) Devices::SetPresent(DeviceKind::Touchscreen, true, "Touchscreen");
}
