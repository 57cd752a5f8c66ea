// ibus-hangul, the Korean input method of most desktops, takes all keys, and gives back those that write no syllable in
// a way that SDL does not know. Here they are found: else nobody who writes Korean sends, erases or puts a space.
#pragma once
#include <string>
#include <vector>

union SDL_Event;

class KeysGivenBack {
public:
    struct Key {
        std::string path, text;
    };
    static void Follow(bool isWriting);  // who does not write needs none
    void Take(const SDL_Event& event);
    std::vector<Key> End();  // of what came at once

private:
    bool _isKorean = false, _isComposing = false;
    std::vector<Key> _keys;
};
