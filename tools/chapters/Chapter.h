// A chapter of the evening: it begins where the one before ended. tools/evening lists them in their order.
//
//   static const Chapter Race("race", [](TestPlayer& player, const std::string& folder) { ... });
#pragma once
#include <functional>
#include <map>
#include <string>

#include "app/navigation/QvrNavigationRequest.h"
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
void SkipLessons(TestPlayer& player);          // after the first sign-in
void WaitForStreet(TestPlayer& player);        // through the garage, where the game opens, and past the first help
void Drive(TestPlayer& player, float metres);  // along the road ahead, by the keyboard
// By the map, which a tap opens where the player is not on the street.
void Travel(TestPlayer& player, const char* wayOut, const QvrNavigationRequestRef& there);
void SignPartsContract(TestPlayer& player);  // in the garage: the first one on offer
std::string WhoDrivesWhat();
QvrButtonBase& ButtonNamed(const char* name);  // for those that show only an icon
