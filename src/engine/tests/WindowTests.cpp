#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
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

}  // namespace
