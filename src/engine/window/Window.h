// The program's window with its OpenGL ES context. Without a display, SDL's offscreen driver gives hidden ones; one
// that players should see takes it only where SDL_VIDEODRIVER asks for it.
#pragma once
#include <string>

#include "engine/math/Math.h"

struct SDL_Window;
union SDL_Event;

class Window {
public:
    // Without a size it is 1280 x 720, or as large as the screen has room for. Throws an error that says what the
    // machine lacks. Starts the graphics; the end stops them.
    Window(const std::string& title, IVec2 size = {}, bool isHidden = false);
    ~Window();
    Window(const Window&) = delete;

    // Hands what happened to the devices and to the app.
    void TakeEvents();
    // Shows what was drawn, at the screen's next refresh.
    void Present();
    void Raise();  // over those of other programs
    // How often its screen shows a new picture in a second; 60 where that is less, or unknown.
    int RefreshRate() const { return _refreshRate; }

private:
    void FollowScreen();
    void ComeIntoSight();
    bool TakeFullScreenKey(const SDL_Event& event);

    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    int _refreshRate = 60;
    bool _mayBeOutOfSight = false;
};
