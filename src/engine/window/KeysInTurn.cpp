#include "engine/window/KeysInTurn.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <dlfcn.h>
#include <unicode/uscript.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

template<class Function>
Function* InX(const char* name) {
    static void* const library = dlopen("libX11.so.6", RTLD_NOW | RTLD_NOLOAD);
    return reinterpret_cast<Function*>(dlsym(library, name));
}

bool IsKey(const XEvent& event) { return event.type == KeyPress || event.type == KeyRelease; }

// Those that SDL has not read yet.
std::vector<XEvent> TakeWaitingKeys(Display* display) {
    static auto* const takeIf = InX<decltype(XCheckIfEvent)>("XCheckIfEvent");
    const auto isWanted = [](Display*, XEvent* event, XPointer) -> Bool { return IsKey(*event); };
    std::vector<XEvent> keys;
    for (XEvent event; takeIf(display, &event, isWanted, nullptr);) keys.push_back(event);
    return keys;
}
void PutBack(std::vector<XEvent> keys) {
    static auto* const putBack = InX<decltype(XPutBackEvent)>("XPutBackEvent");
    for (; !keys.empty(); keys.pop_back()) putBack(keys.back().xany.display, &keys.back());
}

// With these held, a key calls somebody and writes nothing.
bool IsShortCut(const XKeyEvent& key) {
    constexpr unsigned space = 65;
    return key.state & (ControlMask | Mod1Mask | Mod4Mask) || (key.state & ShiftMask && key.keycode == space);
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
        EndKey();
        SDL_DelEventWatch(&Keys::Hear, this);
        SDL_PeepEvents(_events.data(), int(_events.size()), SDL_ADDEVENT, 0, 0);
        _events.clear();
        _isFirst = false;
    }
    void Reset() { *this = {}; }

private:
    // Called while SDL has an event of X in its hands: no input method has got the key yet.
    static int Hear(void* keys, SDL_Event* event) {
        auto& self = *static_cast<Keys*>(keys);
        if (event->type == SDL_KEYDOWN && self._isInside) SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);  // see EndKey
        if (event->type != SDL_SYSWMEVENT || event->syswm.msg->subsystem != SDL_SYSWM_X11 || self._isInside) return 0;
        if (const auto& happened = event->syswm.msg->msg.x11.event; IsKey(happened)) self.Begin(happened);
        return 0;
    }

    void Begin(const XEvent& key) {
        Collect();
        if (_key && (!_composedBefore.empty() || !HasDown())) {
            const auto waiting = TakeWaitingKeys(key.xany.display);
            PumpMore();  // what the input method says to the last one
            EndKey();
            PutBack(waiting);
        }
        EndKey();
        if (key.type == KeyPress) _key = key;
    }

    void EndKey() {
        Collect();
        const auto key = std::exchange(_key, std::nullopt);
        const auto down = std::ranges::find(_ofKey, SDL_KEYDOWN, &SDL_Event::type);
        if (key && down == _ofKey.end() && HasOnlyEnded() && !IsShortCut(key->xkey)) {
            SDL_EventState(SDL_TEXTINPUT, SDL_DISABLE);  // so that SDL asks no input method for this one
            PutBack({*key});
            PumpMore();
            SDL_EventState(SDL_TEXTINPUT, SDL_ENABLE);
        } else if (down != _ofKey.end() && !_composedBefore.empty()) {
            // It comes behind what it ended, with what it writes itself.
            const auto next = down + 1;
            const bool writes =
                next != _ofKey.end() && next->type == SDL_TEXTINPUT && !_composedBefore.starts_with(next->text.text);
            std::rotate(down, writes ? next + 1 : next, _ofKey.end());
        }
        if (!_composedBefore.empty()) std::erase_if(_ofKey, IsEscape);  // which has done enough
        _events.insert(_events.end(), _ofKey.begin(), _ofKey.end());
        _ofKey.clear();
        _composedBefore = _composed;
    }

    void PumpMore() {
        _isInside = true;
        SDL_PumpEvents();
        Collect();
        _isInside = false;
    }

    void Collect() {
        for (SDL_Event event; SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0;) {
            if (event.type == SDL_TEXTEDITING) _composed = event.edit.text;
            if (event.type == SDL_TEXTEDITING_EXT) _composed = event.editExt.text;
            if (!_composed.empty()) _composedLast = _composed;
            // What an input method brings along was begun in the last field, and written there.
            const bool isOld = _isFirst && event.type == SDL_TEXTINPUT && !HasDown();
            if (event.type != SDL_SYSWMEVENT && !isOld) _ofKey.push_back(event);
        }
    }

    bool HasDown() const { return std::ranges::count(_ofKey, SDL_KEYDOWN, &SDL_Event::type) > 0; }

    // A Korean syllable, if there was any.
    bool HasOnlyEnded() const {
        std::string written;
        for (const auto& event : _ofKey)
            if (event.type == SDL_TEXTINPUT) written += event.text.text;
        return _composed.empty() && written == _composedBefore && (_composedLast.empty() || IsKorean(_composedLast));
    }

    std::vector<SDL_Event> _events, _ofKey;  // all that came of the keys before, and of the last one
    std::optional<XEvent> _key;              // the last one, while the input method has it
    std::string _composed, _composedBefore, _composedLast;
    bool _isFirst = true, _isInside = false;
};

}  // namespace

void KeysInTurn::Pump() {
    static auto& keys = *new Keys;
    const bool isWriting = SDL_IsTextInputActive();
    SDL_EventState(SDL_SYSWMEVENT, isWriting ? SDL_ENABLE : SDL_DISABLE);
    if (isWriting) return keys.Pump();
    keys.Reset();
    SDL_PumpEvents();
}

#else
void KeysInTurn::Pump() { SDL_PumpEvents(); }
#endif
