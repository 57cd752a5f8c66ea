// What the game sounds like, recorded, measured and held against the goals of its mix.
#pragma once
#include <optional>
#include <string>
#include <vector>

// A place or a part of the game, as players hear it there.
struct SoundGoal {
    float lufs;
    float leastRange = 0;  // LU
    float within = 2;      // LU
};
namespace SoundGoals {
inline constexpr SoundGoal Race{-20, 5}, RaceWithMusic{-18, 3};
inline constexpr SoundGoal Garage{-21}, Introduction{-22}, Result{-21}, Quay{-32};
}  // namespace SoundGoals

// Records while it lives.
class Hearing {
public:
    Hearing();
    ~Hearing();
    Hearing(const Hearing&) = delete;
    Hearing& operator=(const Hearing&) = delete;

    // Writes what was heard since the last one to a wave, prints its figures, and tells whether they are as they
    // should. Without a goal only the peak counts.
    bool Judge(const std::string& file, std::optional<SoundGoal> goal);

private:
    std::vector<float> _heard;
};
