#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/window/Window.h"

namespace {

TEST(Windows, AGameThatNobodySeesStandsStillUntilAnySignOfAReturn) {
    App::Reset();
    Window window("test", {64, 48}, true);
    const auto happens = [&](SDL_WindowEventID what) {
        SDL_Event event{};
        event.window = {.type = SDL_WINDOWEVENT, .event = Uint8(what)};
        SDL_PushEvent(&event);
        window.TakeEvents();
    };
    std::vector<bool> heard;
    const auto pauses = App::OnPause.Subscribe([&](bool isPaused) { heard.push_back(isPaused); });
    for (const auto sign :
         {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED, SDL_WINDOWEVENT_SHOWN, SDL_WINDOWEVENT_FOCUS_GAINED}) {
        SCOPED_TRACE(sign);
        heard.clear();
        happens(SDL_WINDOWEVENT_MINIMIZED), happens(SDL_WINDOWEVENT_MINIMIZED);
        bool hasArrived = false;
        PostToMain([&] { hasArrived = true; });
        const double before = Time::UnscaledNow();
        App::Pump(100);
        EXPECT_EQ(Time::UnscaledNow(), before);
        EXPECT_TRUE(hasArrived) << "a link, say";
        happens(sign);
        App::Pump();
        EXPECT_GT(Time::UnscaledNow(), before);
        EXPECT_EQ(heard, (std::vector{true, false}));
    }
    happens(SDL_WINDOWEVENT_MINIMIZED);
    App::Quit();
    const double before = Time::UnscaledNow();
    App::Pump();
    EXPECT_GT(Time::UnscaledNow(), before) << "what has begun to end comes to its end";
    App::Reset();
}

// What SDL tells when a space ends a Korean syllable.
TEST(Windows, WriteWhatEndsASyllableBehindIt) {
    App::Reset();
    Window window("test", {64, 48}, true);
    Devices::SetWritingArea(Rect{0, 0, 10, 10});
    window.TakeEvents();
    const auto send = [](SDL_EventType type, const char* text) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_KEYDOWN)
            event.key.keysym.sym = *text ? SDLK_SPACE : SDLK_RETURN;
        else
            SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    };
    send(SDL_TEXTEDITING, "녕"), window.TakeEvents(), App::Pump();
    send(SDL_KEYDOWN, " "), send(SDL_TEXTINPUT, " "), send(SDL_TEXTEDITING, ""), send(SDL_TEXTINPUT, "녕");
    window.TakeEvents(), App::Pump();
    EXPECT_EQ(Devices::TypedText(), "녕 ");
    send(SDL_TEXTEDITING, "요"), window.TakeEvents(), App::Pump();
    send(SDL_KEYDOWN, ""), send(SDL_TEXTINPUT, "요"), send(SDL_TEXTEDITING, "");  // enter
    window.TakeEvents(), App::Pump();
    EXPECT_EQ(Devices::TypedText(), "요");
    send(SDL_TEXTEDITING, "하"), window.TakeEvents(), App::Pump();
    send(SDL_KEYDOWN, ""), window.TakeEvents(), App::Pump();
    EXPECT_EQ(Devices::TypedText(), "하") << "an input method that is gone takes no enter";
    EXPECT_EQ(Devices::Composition(), "");
}

// Whoever opens the chat by its letter and holds that for long has not written anything yet.
TEST(Windows, KeysWriteOnlyWhereTheyWerePressed) {
    App::Reset();
    Window window("test", {64, 48}, true);
    const auto press = [&](SDL_Scancode code, bool isRepeated) {
        SDL_Event event{};
        event.key = {.type = SDL_KEYDOWN,
                     .state = SDL_PRESSED,
                     .repeat = isRepeated,
                     .keysym = {.scancode = code, .sym = SDL_GetKeyFromScancode(code)}};
        SDL_PushEvent(&event);
        if (SDL_IsTextInputActive()) {
            event = {};
            event.type = SDL_TEXTINPUT;
            event.text.text[0] = 'c';
            SDL_PushEvent(&event);
        }
        window.TakeEvents();
        App::Pump();
        return Devices::TypedText();
    };
    window.TakeEvents();
    press(SDL_SCANCODE_C, false);
    Devices::SetWritingArea(Rect{0, 0, 10, 10});
    window.TakeEvents();
    EXPECT_EQ(press(SDL_SCANCODE_C, true), "");
    EXPECT_EQ(press(SDL_SCANCODE_C, true), "");
    EXPECT_EQ(press(SDL_SCANCODE_C, false), "c") << "it was pressed anew";
    EXPECT_EQ(press(SDL_SCANCODE_C, true), "c") << "and is held";
    for (const auto code : {SDL_SCANCODE_O, SDL_SCANCODE_K, SDL_SCANCODE_KP_ENTER})
        for (const auto type : {SDL_KEYDOWN, SDL_KEYUP}) {
            SDL_Event event{};
            event.key = {.type = type, .keysym = {.scancode = code, .sym = SDL_GetKeyFromScancode(code)}};
            SDL_PushEvent(&event);
        }
    window.TakeEvents();
    App::Pump();
    EXPECT_TRUE(Devices::WasPressed("<Keyboard>/enter")) << "it waits for no letter";
    App::Reset();
}

}  // namespace
