// Templates and pictures that definitions name although nobody makes them yet. Every build lists them. Whoever makes
// one kind takes its line out: from then on a missing one is a mistake.
#pragma once
#include <array>
#include <string_view>

namespace cook {

struct OwedAssets {
    std::string_view start;  // of their keys
    std::string_view what;
};
inline constexpr std::array Owed = std::to_array<OwedAssets>({
    {"races/", "races"},
    {"ui/help/", "help panels"},
    {"ui/TutorialDialogue", "the tutorial's dialogue"},
});

}  // namespace cook
