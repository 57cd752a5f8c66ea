// Where the program keeps its files.
#pragma once
#include <string>

class Folders {
public:
    static const std::string& Persistent();      // stays between runs and updates
    static const std::string& TemporaryCache();  // may be emptied at any time
    static const std::string& Shipped();         // came with the program; read only
    static const std::string& Settings();        // of this machine, apart from what the player has done
    static const std::string& ProgramName();

    // Otherwise those that the system has for a program of this name.
    static void Set(std::string persistent, std::string temporaryCache, std::string shipped);
};
