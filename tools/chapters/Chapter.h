// A chapter of the evening: it begins where the one before ended. tools/evening lists them in their order.
//
//   static const Chapter Race("race", [](TestPlayer& player, const std::string& folder) { ... });
#pragma once
#include <functional>
#include <map>
#include <string>

#include "start/tests/TestPlayer.h"

class QvrButtonBase;

struct Chapter {
    using Play = std::function<void(TestPlayer& player, const std::string& folder)>;
    Chapter(const std::string& name, Play play) { All().emplace(name, std::move(play)); }
    static std::map<std::string, Play>& All() {
        static auto& all = *new std::map<std::string, Play>;
        return all;
    }
};

// What several chapters do.
void WaitForStreet(TestPlayer& player);        // through the garage, where the game opens
void Drive(TestPlayer& player, float metres);  // along the road ahead, by the keyboard
std::string WhoDrivesWhat();
QvrButtonBase& ButtonNamed(const char* name);  // for those that show only an icon
