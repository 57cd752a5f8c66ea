// The back key of the device, a gamepad's east and start buttons, and back buttons on the screen, lead to whoever owns
// the way back: the newest handler whose condition holds, and nobody else. Who drives brakes with the east button: then
// it leads nowhere.
//
// Two presses within half a second count as one, and a press does nothing to a screen that came less than half a second
// ago. These times run on while the game is paused.
#pragma once
#include <functional>
#include <list>

#include "engine/core/PerRun.h"
#include "foundation/Scopes.h"

class GlobalBack {
public:
    static Scope BackHandlerScope(std::function<bool()> activationCondition, std::function<void()> onBack);
    static Scope BackHandlerScope(std::function<void()> onBack);
    static Scope BackBlockerScope();  // swallows presses while it is the newest
    static void Invoke();             // one press
    static bool LeadsAnywhere();      // whether somebody would hear it

    static void WatchKey();  // each frame

private:
    struct BackHandler {
        std::function<bool()> ConsumeCondition;
        std::function<void()> Callback;
    };
    static inline PerRun<std::vector<std::shared_ptr<BackHandler>>> Requests;  // the newest last
    static inline PerRun<double> _lastBackTime, _lastRegisterTime;
};
