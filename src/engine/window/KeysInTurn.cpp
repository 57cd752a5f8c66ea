#include "engine/window/KeysInTurn.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <unicode/uscript.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <optional>
#include <ranges>
#include <string>
#include <utility>
#include <vector>

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

bool IsKey(const XEvent& event) { return event.type == KeyPress || event.type == KeyRelease; }

// Turns Korean on and off, and writes nothing.
bool IsShiftWithSpace(const XKeyEvent& key) {
    constexpr unsigned space = 65;
    return key.keycode == space && key.state & ShiftMask;
}

bool IsKorean(const std::string& text) {
    UChar32 first;
    std::size_t end = 0;
    UErrorCode error = U_ZERO_ERROR;
    U8_NEXT(text.data(), end, text.size(), first);
    return uscript_getScript(first, &error) == USCRIPT_HANGUL;
}

bool IsEscape(const SDL_Event& event) {
    return event.type == SDL_KEYDOWN && event.key.keysym.scancode == SDL_SCANCODE_ESCAPE;
}

class Keys {
public:
    void Pump() {
        SDL_AddEventWatch(&Keys::Hear, this);
        SDL_PumpEvents();
        Collect();
        EndKey();
        SDL_DelEventWatch(&Keys::Hear, this);
        SDL_PeepEvents(_events.data(), int(_events.size()), SDL_ADDEVENT, 0, 0);
        _events.clear();
        _isFirst = false;
    }

private:
    // SDL tells of a key of X before it gives it to an input method.
    static int Hear(void* keys, SDL_Event* event) {
        auto& self = *static_cast<Keys*>(keys);
        if (event->type == SDL_KEYDOWN && self._isInside) SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);  // see EndKey
        if (event->type != SDL_SYSWMEVENT || event->syswm.msg->subsystem != SDL_SYSWM_X11 || self._isInside) return 0;
        if (const auto& happened = event->syswm.msg->msg.x11.event; IsKey(happened)) self.Begin(happened);
        return 0;
    }

    void Begin(const XEvent& key) {
        Collect();
        // What an input method says to the last one.
        const bool wasTaken = _key && _key->type == KeyPress && !Has(SDL_KEYDOWN);
        if (wasTaken || (_key && !_composedBefore.empty())) PumpMore(key.xany.display);
        EndKey();
        _key = key;
    }

    void EndKey() {
        if (_key && IsLost()) {
            SDL_EventState(SDL_TEXTINPUT, SDL_DISABLE);  // so that SDL asks no input method for this one
            PumpMore(_key->xany.display, &*_key);
            SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
        }
        if (IsAlone()) WriteComposed();
        const auto down = std::ranges::find(_ofKey, SDL_KEYDOWN, &SDL_Event::type);
        if (!_composedBefore.empty() && down != _ofKey.end()) {
            // It comes behind what it ended, with what it writes itself.
            const auto next = down + 1;
            const bool writes =
                next != _ofKey.end() && next->type == SDL_TEXTINPUT && !_composedBefore.starts_with(next->text.text);
            std::rotate(down, writes ? next + 1 : next, _ofKey.end());
            std::erase_if(_ofKey, IsEscape);  // which has done enough
        }
        _events.insert(_events.end(), _ofKey.begin(), _ofKey.end());
        _ofKey.clear();
        _key.reset();
        _composedBefore = _composed;
    }

    // Keys that SDL has not read yet wait meanwhile.
    void PumpMore(Display* display, XEvent* again = nullptr) {
        const auto isWanted = [](Display*, XEvent* event, XPointer) -> Bool { return IsKey(*event); };
        std::vector<XEvent> waiting;
        for (XEvent key; XCheckIfEvent(display, &key, isWanted, nullptr);) waiting.push_back(key);
        if (again) XPutBackEvent(display, again);
        _isInside = true;
        SDL_PumpEvents();
        _isInside = false;
        for (auto& key : waiting | std::views::reverse) XPutBackEvent(display, &key);
        Collect();
    }

    void Collect() {
        for (SDL_Event event; SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0;) {
            if (event.type == SDL_TEXTEDITING) _composed = event.edit.text;
            if (event.type == SDL_TEXTEDITING_EXT) _composed = event.editExt.text;
            // What an input method brings along was begun in the last field, and written there.
            const bool isOld = _isFirst && event.type == SDL_TEXTINPUT && !Has(SDL_KEYDOWN);
            if (event.type != SDL_SYSWMEVENT && !isOld) _ofKey.push_back(event);
        }
    }

    // An input method that ended in the middle of a composition never says that this is over. A key tells that any
    // other would have taken: otherwise no enter or backspace would ever count again.
    bool IsAlone() const {
        const auto down = std::ranges::find(_ofKey, SDL_KEYDOWN, &SDL_Event::type);
        if (_composedBefore.empty() || down == _ofKey.end() || Has(SDL_TEXTEDITING) || Has(SDL_TEXTEDITING_EXT))
            return false;
        const auto& [code, key, modifiers, unused] = down->key.keysym;
        return !(key & SDLK_SCANCODE_MASK) && !(modifiers & (KMOD_CTRL | KMOD_ALT | KMOD_GUI));
    }

    // What players have seen stays there.
    void WriteComposed() {
        SDL_Event end{}, text{};
        end.type = SDL_TEXTEDITING, text.type = SDL_TEXTINPUT;
        SDL_utf8strlcpy(text.text.text, _composed.c_str(), sizeof text.text.text);
        _ofKey.insert(_ofKey.begin(), {end, text});
        _composed.clear(), _composedBefore.clear();
    }

    bool Has(SDL_EventType type) const { return std::ranges::count(_ofKey, type, &SDL_Event::type) > 0; }

    // Whether an input method took the last key, and others need it.
    bool IsLost() const {
        // Who lets go a key while composing lets it go everywhere. SDL leaves out what it has told already.
        if (_key->type == KeyRelease) return !_composedBefore.empty();
        // ibus-hangul gives back what writes no syllable. It has said then that it composes nothing, and has written at
        // most the syllable that the key ended.
        std::string written;
        for (const auto& event : _ofKey)
            if (event.type == SDL_TEXTINPUT) written += event.text.text;
        return !Has(SDL_KEYDOWN) && Has(SDL_TEXTEDITING) && _composed.empty() && written == _composedBefore &&
               (written.empty() || IsKorean(written)) && !IsShiftWithSpace(_key->xkey);
    }

    std::vector<SDL_Event> _events, _ofKey;  // all that came of the keys before, and of the last one
    std::optional<XEvent> _key;              // the last one, until all of it is told
    std::string _composed, _composedBefore;
    bool _isFirst = true, _isInside = false;
};

}  // namespace

void KeysInTurn::Pump() {
    static auto& keys = *new Keys;
    const bool isWriting = SDL_IsTextInputActive();
    SDL_EventState(SDL_SYSWMEVENT, isWriting ? SDL_ENABLE : SDL_DISABLE);
    if (isWriting) return keys.Pump();
    keys = {};
    SDL_PumpEvents();
}

#else
void KeysInTurn::Pump() { SDL_PumpEvents(); }
#endif
