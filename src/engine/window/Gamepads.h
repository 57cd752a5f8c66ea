// All gamepads that are plugged in, as the one that the game knows: of each stick, trigger and button, whichever pad
// has moved it farthest counts.
//
// None of them is new. Sticks come to rest beside their middle, some triggers never quite let go, and few of either
// reach the end of their way. All of that is taken out here, so that whoever asks Devices hears only what a hand did.
#pragma once

union SDL_Event;

class Gamepads {
public:
    static void Take(const SDL_Event& event);
    static void Close();
};
