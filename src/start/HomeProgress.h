// The player's progress on this device: one folder, which the game server within the game keeps.
#pragma once
#include <stdexcept>
#include <string>

struct DamagedProgressError : std::runtime_error {
    explicit DamagedProgressError(bool hasCopy) : std::runtime_error("The progress was damaged"), hasCopy(hasCopy) {}
    bool hasCopy;  // with which the player goes on; otherwise all begins anew
};

class HomeProgress {
public:
    static std::string Folder();
    // What is damaged is put beside it, where somebody may still get something out of it, and the newest sound copy
    // takes its place. So it does where the progress is gone and somebody has played here. Throws DamagedProgressError
    // then: the player has to know.
    static void Check();
};
