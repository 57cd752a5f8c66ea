// What has happened to the window, in the order in which players did it.
//
// SDL lets an input method of X have all keys that wait, and tells afterwards what came of them: who writes quickly
// would find spaces before their words. Here each key is told with all that it did before the next one begins.
//
// Input methods also keep keys that others need. ibus-hangul, the Korean one of most desktops, takes every key, then
// gives back those that write no syllable in a way that SDL does not know: nobody who writes Korean could send, erase
// or put a space. And others keep the release of a key that was held before: the car would drive on by itself.
#pragma once

class KeysInTurn {
public:
    static void Pump();  // in the place of SDL_PumpEvents
};
