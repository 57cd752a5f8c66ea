// What is printed on the keys. Controls go by the place of a key, so that those for steering lie alike everywhere: on a
// French keyboard "<Keyboard>/w" is called Z.
#pragma once
#include <map>
#include <string>

#include "engine/core/Event.h"

class KeyNames {
public:
    static std::string Of(char place);       // the letter that American keyboards have there: 'W'
    static std::string PathOf(char letter);  // of the key that writes it: 'a' is "<Keyboard>/q" in France
    static inline Event<> OnChanged;

    // What each key writes, by its path. A keyboard without Latin letters, a Russian one say, has the American ones
    // too.
    static void Set(std::map<std::string, char32_t> written);
};
