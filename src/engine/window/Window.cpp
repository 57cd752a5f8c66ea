#include "engine/window/Window.h"

#include <SDL.h>
#include <dlfcn.h>
#include <link.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Devices.h"
#include "engine/window/Gamepads.h"
#include "engine/window/KeysInTurn.h"
#include "engine/window/PlatformInput.h"

// A driver that is unloaded before leaks are looked for cannot be told from our own code.
static void KeepDriversLoaded() {
#if __has_feature(address_sanitizer)
    dl_iterate_phdr(
        [](dl_phdr_info* library, std::size_t, void*) {
            if (*library->dlpi_name) dlopen(library->dlpi_name, RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
            return 0;
        },
        nullptr);
#endif
}

// As X declares it, whose header takes names such as Window for itself.
using XErrorHandler = int (*)(void* display, void* error);
extern "C" XErrorHandler XSetErrorHandler(XErrorHandler handler);

namespace {
// Where there is no driver, X would end the program with a number for a reason. Meanwhile SDL goes on and finds out.
class XErrorsPass {
public:
    ~XErrorsPass() { XSetErrorHandler(_before); }

private:
    XErrorHandler _before = XSetErrorHandler([](void*, void*) { return 0; });
};

// Some drivers say 0, or what no screen can do.
int RefreshRateOf(int screen) {
    constexpr int usual = 60, fastest = 600;
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(screen, &mode);
    return mode.refresh_rate < usual || mode.refresh_rate > fastest ? usual : mode.refresh_rate;
}

bool IsOffscreen() { return SDL_GetCurrentVideoDriver() == std::string_view("offscreen"); }

// What panels leave of each screen. SDL still knows those that were switched off: nothing is left of them.
std::vector<SDL_Rect> RoomOnScreens() {
    std::vector<SDL_Rect> rooms;
    SDL_Rect room;
    for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i)
        if (SDL_GetDisplayUsableBounds(i, &room) == 0 && !SDL_RectEmpty(&room)) rooms.push_back(room);
    return rooms;
}

// The middle of what panels and a title bar leave of the first screen, at 16:9.
SDL_Rect PlaceOnScreen() {
    constexpr int width = 1280, height = 720, titleBar = 40;
    const auto rooms = RoomOnScreens();
    if (IsOffscreen() || rooms.empty()) return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    SDL_Rect room = rooms.front();
    room.h -= titleBar;  // which is placed with the window
    const float most = std::min(float(room.w) / width, float(room.h) / height);
    const float scale = std::min(std::max(most * 0.6f, 1.0f), most);  // on fine screens letters must not get tiny
    const IVec2 size(Vec2{width, height} * scale);
    return {room.x + (room.w - size.x) / 2, room.y + (room.h - size.y) / 2, size.x, size.y};
}
}  // namespace

Window::Window(const std::string& title, IVec2 size, bool isHidden) {
    const auto fail = [](const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); };
    if (isHidden) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody closes it: signals end the program
    // Where the processor draws, it mixes two sizes of a texture only near their border, as graphics cards do.
    SDL_setenv("GALLIVM_PERF", "brilinear,rho_approx", false);
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else a long composition comes in pieces
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("There is no screen to draw on");
    if (!isHidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) && IsOffscreen())
        throw std::runtime_error(
            "There is no screen to play on: neither DISPLAY nor WAYLAND_DISPLAY names one that answers");
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // the game runs without
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    const Uint32 flags =
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (isHidden ? SDL_WINDOW_HIDDEN : 0);
    const auto place =
        size == IVec2{} ? PlaceOnScreen() : SDL_Rect{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y};
    const XErrorsPass meanwhile;
    _window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h, flags);
    if (_window) _context = SDL_GL_CreateContext(_window);
    if (!_context) fail("This machine's graphics driver is missing or too old: the game draws with OpenGL ES 3.0");
    KeepDriversLoaded();
    SDL_GL_SetSwapInterval(1);
    FollowScreen();
    PlatformInput::FindDevices();
    Graphics::Start();
}

Window::~Window() {
    Graphics::Stop();
    Gamepads::Close();
    if (_context) SDL_GL_DeleteContext(_context);
    if (_window) SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::FollowScreen() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    const int screen = std::max(SDL_GetWindowDisplayIndex(_window), 0);
    float dotsPerInch = 0;
    if (SDL_GetDisplayDPI(screen, &dotsPerInch, nullptr, nullptr) != 0) dotsPerInch = 96;
    Devices::SetScreen({width, height}, dotsPerInch);
    _refreshRate = RefreshRateOf(screen);
}

// Not every desktop takes a window along from a screen that was unplugged or switched off, least of all one that was
// full: it returns to where it was before.
void Window::ComeIntoSight() {
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN || !std::exchange(_mayBeOutOfSight, false)) return;
    SDL_Rect place, seen;
    SDL_GetWindowPosition(_window, &place.x, &place.y);
    SDL_GetWindowSize(_window, &place.w, &place.h);
    for (const auto& room : RoomOnScreens())
        if (SDL_IntersectRect(&place, &room, &seen) && seen.w > place.w / 2 && seen.h > place.h / 2) return;
    place = PlaceOnScreen();
    SDL_SetWindowSize(_window, place.w, place.h);
    SDL_SetWindowPosition(_window, place.x, place.y);
}

// F11, and Alt with Enter, which then presses nothing.
bool Window::TakeFullScreenKey(const SDL_Event& event) {
    if (event.type != SDL_KEYDOWN) return false;
    const auto& key = event.key.keysym;
    if (key.scancode != SDL_SCANCODE_F11 && !(key.scancode == SDL_SCANCODE_RETURN && (key.mod & KMOD_ALT)))
        return false;
    const bool isFull = SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    if (event.key.repeat) return true;
    _mayBeOutOfSight |= isFull;
    SDL_SetWindowFullscreen(_window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    return true;
}

void Window::TakeEvents() {
    int width = 1, height = 1;
    SDL_GetWindowSize(_window, &width, &height);
    PlatformInput::FollowWriting(Devices::ScreenSize(), Devices::ScreenSize() / Vec2{width, height});
    KeysInTurn::Pump();
    for (SDL_Event event; SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0;) {
        if (TakeFullScreenKey(event)) continue;
        const Vec2 screen = Devices::ScreenSize();
        PlatformInput::Take(event, screen, screen / Vec2{width, height});
        switch (event.type) {
            case SDL_QUIT:
                App::Quit();
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                App::SetPaused(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                App::SetPaused(false);
                break;
            case SDL_DISPLAYEVENT:
                _mayBeOutOfSight |= event.display.event == SDL_DISPLAYEVENT_DISCONNECTED;
                break;
            case SDL_WINDOWEVENT:
                switch (event.window.event) {
                    case SDL_WINDOWEVENT_MOVED:
                        ComeIntoSight();
                        break;
                    case SDL_WINDOWEVENT_SIZE_CHANGED:
                    case SDL_WINDOWEVENT_DISPLAY_CHANGED:
                        FollowScreen();
                        break;
                    case SDL_WINDOWEVENT_MINIMIZED:
                        App::SetPaused(true);
                        break;
                    // Not every system says that a window was restored.
                    case SDL_WINDOWEVENT_RESTORED:
                    case SDL_WINDOWEVENT_MAXIMIZED:
                    case SDL_WINDOWEVENT_SHOWN:
                        App::SetPaused(false);
                        break;
                    case SDL_WINDOWEVENT_FOCUS_GAINED:
                        App::SetPaused(false);
                        App::SetFocused(true);
                        break;
                    case SDL_WINDOWEVENT_FOCUS_LOST:
                        App::SetFocused(false);
                        break;
                    default:
                        break;
                }
                break;
            default:
                break;
        }
    }
}

void Window::Present() {
    Graphics::FinishScreen();
    SDL_GL_SwapWindow(_window);
}
void Window::Raise() {
    if (SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(_window);
    SDL_RaiseWindow(_window);
}
