#include "engine/window/KeysGivenBack.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <unicode/uscript.h>
#include <unicode/utf8.h>

#include <string_view>
#include <utility>

static UScriptCode ScriptOf(std::string_view text) {
    UChar32 first;
    std::size_t end = 0;
    UErrorCode error = U_ZERO_ERROR;
    U8_NEXT(text.data(), end, text.size(), first);
    return uscript_getScript(first, &error);
}

void KeysGivenBack::Follow([[maybe_unused]] bool isWriting) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_EventState(SDL_SYSWMEVENT, isWriting ? SDL_ENABLE : SDL_DISABLE);
#endif
}

#ifdef SDL_VIDEO_DRIVER_X11
// What X numbers so has one place on every keyboard, and Korean ones write the same there as American ones.
static KeysGivenBack::Key KeyOf(const XKeyEvent& event) {
    constexpr std::pair<unsigned, const char*> names[]{
        {36, "enter"}, {104, "enter"},    {23, "tab"},     {111, "upArrow"},   {116, "downArrow"}, {110, "home"},
        {115, "end"},  {22, "backspace"}, {119, "delete"}, {113, "leftArrow"}, {114, "rightArrow"}};
    constexpr std::pair<unsigned, const char*> rows[]{
        {10, "1!2@3#4$5%6^7&8*9(0)-_=+"}, {34, "[{]}"}, {47, ";:'\"`~"}, {51, "\\|"}, {59, ",<.>/?"}, {65, "  "}};
    for (const auto& [code, name] : names)
        if (code == event.keycode) return {std::string("<Keyboard>/") + name, ""};
    for (const auto& [first, row] : rows)
        if (const std::size_t place = (event.keycode - first) * 2;
            event.keycode >= first && place < std::string_view(row).size())
            return {"", std::string(1, row[place + (event.state & ShiftMask ? 1 : 0)])};
    return {};
}
#endif

void KeysGivenBack::Take(const SDL_Event& event) {
    switch (event.type) {
#ifdef SDL_VIDEO_DRIVER_X11
        case SDL_SYSWMEVENT: {
            const auto& message = *event.syswm.msg;
            if (message.subsystem != SDL_SYSWM_X11 || message.msg.x11.event.type != KeyPress) break;
            _keys.push_back(KeyOf(message.msg.x11.event.xkey));
            // It takes a letter out of a syllable by itself.
            if (_isComposing && _keys.back().path == "<Keyboard>/backspace") _keys.back() = {};
            break;
        }
#endif
        case SDL_KEYDOWN:  // nobody took it
            if (!_keys.empty()) _keys.pop_back();
            break;
        case SDL_TEXTEDITING:
            _isComposing = *event.edit.text;
            if (_isComposing) _isKorean = ScriptOf(event.edit.text) == USCRIPT_HANGUL;
            break;
        case SDL_TEXTINPUT:  // Chinese characters are chosen with such keys
            if (ScriptOf(event.text.text) == USCRIPT_HAN) _isKorean = false;
            break;
        default:
            break;
    }
}

std::vector<KeysGivenBack::Key> KeysGivenBack::End() {
    auto keys = std::exchange(_keys, {});
    if (!_isKorean) keys.clear();
    return keys;
}
