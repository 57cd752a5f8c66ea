// What the server remembers of a player and tells nobody.
#pragma once
#include "foundation/DateTime.h"
#include "foundation/Uuid.h"

// Bought for one start of a race. It serves one result and one ghost, whichever comes first.
struct RaceEntry {
    std::string Code, RaceId, CarId;
    bool HasResult = false, HasReplay = false;
    FIELDS(RaceEntry, Code, RaceId, CarId, HasResult, HasReplay)
};

struct ServerNotes {
    std::vector<std::string> Cars;   // ids, in the order in which the player got them
    std::vector<RaceEntry> Entries;  // the newest last
    std::string WatchKey;            // of an advertisement that is being watched
    float DifficultyRating = 0;      // percent by which targets are harder, from the latest results
    std::vector<bool> RaceResults;   // won or not, the newest last
    DateTime LastRaceAt = NoDate;
    std::int32_t ContractsStarted = 0, ContractsCollected = 0;
    FIELDS(ServerNotes, Cars, Entries, WatchKey, DifficultyRating, RaceResults, LastRaceAt, ContractsStarted,
           ContractsCollected)
};
