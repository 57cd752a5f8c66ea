// The state of all input devices. A control has a path, "<Keyboard>/w" or "<Gamepad>/leftStick/x", and a value; keys
// and buttons are 0 or 1. Whatever writes a control - the window, an on-screen pad, a test - does it here, and it acts
// at the next input update, the first thing in a frame.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/math/Math.h"

enum class DeviceKind { Keyboard, Mouse, Touchscreen, Gamepad, Sensors };
enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int id = 0;  // the mouse's buttons are -1 (left), -2 (right) and -3 (middle)
    TouchPhase phase = TouchPhase::Began;
    Vec2 position{0};  // screen pixels, the origin at the bottom left
    Vec2 startPosition{0};
    Vec2 delta{0};  // since the last frame
};

class Devices {
public:
    static void Write(std::string_view path, float value);
    static void WriteTouch(int id, TouchPhase phase, Vec2 position);
    static void WritePointer(Vec2 position);  // the mouse moved
    static void WriteScroll(Vec2 steps);
    static void WriteText(std::string_view utf8);
    static void WriteLetter(std::string_view path);       // a key goes down that only writes while somebody does
    static void WriteRepeat(std::string_view path);       // a held key counts once more
    static void WriteComposition(std::string_view utf8);  // what is being put together from several keys, whole
    static void SetPresent(DeviceKind kind, bool isPresent, std::string displayName = {}, bool isNative = true);

    static float Value(std::string_view path);
    static bool IsPressed(std::string_view path) { return Value(path) >= 0.5f; }
    static bool WasPressed(std::string_view path);   // went down in this frame
    static bool WasReleased(std::string_view path);  // went up in this frame
    static bool WasTyped(std::string_view path);     // went down, or was held for so long that it counts again
    static bool IsPresent(DeviceKind kind);

    struct Device {
        DeviceKind kind;
        std::string displayName;
        bool isNative;  // not one that an on-screen control made
    };
    static std::vector<Device> All();
    // Whether the buttons of the gamepad's right half are known to be A, B, X and Y.
    static bool HasLetteredGamepad();
    static void SetLetteredGamepad(bool isLettered);

    static const std::vector<Touch>& Touches();  // fingers and pressed mouse buttons, ended ones for a frame
    static Vec2 PointerPosition();
    static Vec2 Scroll();
    static const std::string& TypedText();  // since the last frame
    static const std::string& Composition();

    // Where on the screen the player writes, if he does. Then his keys are letters, and actions don't hear them.
    static std::optional<Rect> WritingArea();
    static void SetWritingArea(std::optional<Rect> area);

    static Vec2 ScreenSize();  // pixels
    static void SetScreen(Vec2 size, float dotsPerInch);
    static float DotsPerInch();
    // What no notch or rounded corner hides, in pixels from the bottom left.
    static Rect SafeArea();
    // An empty one: the whole screen, and of the widest as much as is seen while one watches the road.
    static void SetSafeArea(const Rect& area);

    static Event<std::string> OnPressed;  // the path of any button that went down

    static void Update();  // the engine calls it at the start of a frame
    static void Reset();
};
