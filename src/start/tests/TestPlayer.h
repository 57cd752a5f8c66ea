// Plays without hands: looks at what the screen shows, and sends the events that a mouse and a keyboard send. Time is
// the game's alone: frames pass as fast as the machine can, each a sixtieth of a second, and are drawn only for
// pictures.
#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <stdexcept>

#include "cars/simulation/CarInput.h"
#include "engine/ui/Label.h"
#include "engine/window/Window.h"
#include "foundation/DateTime.h"

class TestPlayer {
public:
    explicit TestPlayer(Window& window) : _window(window) {}

    // What the player waits for in vain ends the play.
    struct GaveUp : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    void WaitFor(const std::string& what, const std::function<bool()>& isThere);
    void Live(int frames);
    double FrameSeconds = 1.0 / 60;
    double Patience = 60;  // real seconds, ten times as many for a film
    // From now on a frame begins once other threads and the server have answered, and has time for all of its work. So
    // nothing takes more frames on a slow or busy machine.
    void CountOnlyFrames();
    std::function<void()> BeforeTouch;  // looks around first; not while only frames are counted
    std::function<void()> AfterFrame;   // keeps what is around the game in step with it; otherwise that keeps real time
    // For a server that is to believe what was driven: real time, with what frames have passed sooner than that. Any
    // thread may ask.
    DateTime UtcNow() const { return DeviceUtcNow() + _ahead.load(); }

    Label* Find(std::string_view text) const;  // whose first lines it is, or none
    void Read(const std::string& text);        // waits for it
    void Tap(const std::string& text);         // on what shows it
    void TapButton(const std::string& name);   // one that shows only a picture
    bool IsAskedToGoOn() const;                // in the words for fingers or for keys
    void TapToContinue();                      // anywhere, once the screen asks for it
    void TapWhereTold();                       // on the place that a lesson points at
    void Drag(Vec2 from, Vec2 to);             // pixels from the bottom left
    void TurnWheel(float steps);               // over where the mouse was last
    void SpreadFingers();                      // two of them, in the middle
    void Type(const std::string& text);        // into the first field that there is
    void Write(const std::string& text);       // into the one that waits for it
    void SignInAsGuest(const std::string& name);
    void BuyFirstCar();  // after that, at the dealer
    void LeaveGarage();  // by the map, for the street
    void CloseHelp();    // where its cards lie over the view
    void PressKey(int scancode);
    void SetKey(int scancode, bool isDown);
    void SetMinimised(bool isMinimised);
    void Touch(Vec2 place);
    void PressMouse(Vec2 place, bool isDown);
    static Vec2 MiddleOf(const SceneObject& object);
    void Steer(const CarInput& input);  // holds the keys that drive so, until the next call
    bool SteersByGamepad = false;
    bool IsHasty = false;  // then everything is touched twice

    std::string TakePicture(const std::string& file);             // of now; returns the file
    void Film(std::string folder) { _film = std::move(folder); }  // from now on, a picture of each second

private:
    using FindObjects = std::function<std::vector<const SceneObject*>()>;
    void LookAround() const;
    void TapOneOf(const std::string& what, const FindObjects& find);
    Vec2 WaitForPlace(const std::string& what, const FindObjects& find);  // that can be touched
    void MoveMouse(Vec2 place);

    static void Save(const std::string& file);

    static constexpr int FramesOfSecond = 60;
    static constexpr int FramesOfPicture = 3;  // a wet road's mirror shows the frame before
    Window& _window;
    bool _isMouseDown = false, _countsOnlyFrames = false;
    int _frames = 0;
    std::atomic<TimeSpan> _ahead{};
    std::string _film;  // none: nothing is filmed
    std::vector<int> _heldKeys;
    std::map<int, float> _owedByKeys;  // shares of a frame
};
