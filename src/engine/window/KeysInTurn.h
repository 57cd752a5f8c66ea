// What has happened to the window, in the order in which players did it.
//
// SDL lets an input method of X have all keys that wait, and tells afterwards what came of them: who writes quickly
// would find spaces before their words. Here each key is told with all that it did before the next one begins.
//
// And ibus-hangul, the Korean input method of most desktops, takes every key, then gives back those that write no
// syllable in a way that SDL does not know. Here they come after all: else nobody who writes Korean sends, erases or
// puts a space.
#pragma once

class KeysInTurn {
public:
    static void Pump();  // in the place of SDL_PumpEvents
};
