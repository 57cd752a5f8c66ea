// Whether there was time to drive what a player says to have won.
//
// Clocks of games prove nothing, and what was driven while the server was away is told all at once. But nobody drives
// two things at a time: from any moment on, all that was begun after it takes no longer than the time since then.
#pragma once
#include "gamedata/activities/ActivityDefinition.h"
#include "localserver/progress/ServerNotes.h"

class DrivingTime {
public:
    struct Drive {
        const ActivityDefinition& activity;
        DateTime begun;       // at that moment or later
        std::string entry{};  // of a race: what is told of it twice counts once
        float seconds = 0;    // that it took, where that is known
    };
    // Remembers it, where there was time for it.
    static bool Take(ServerNotes& notes, const Drive& drive, DateTime now);
};
