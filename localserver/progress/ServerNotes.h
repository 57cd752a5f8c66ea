// What the server remembers of a player and tells nobody.
#pragma once
#include "foundation/DateTime.h"
#include "foundation/Uuid.h"

// Bought for one start of a race. It serves one result and one ghost, whichever comes first.
struct RaceEntry {
    std::string Code, RaceId, CarId;
    bool HasResult = false, HasReplay = false;
    Uuid RivalId;             // whose ghost waited there
    float RivalStrength = 0;  // as if it had driven the player's car
    bool HasLost = false;
    DateTime BoughtAt = NoDate;
    FIELDS(RaceEntry, Code, RaceId, CarId, HasResult, HasReplay, RivalId, RivalStrength, HasLost, BoughtAt)
};

// Of a challenge, or any drive of a race that came to its end: see DrivingTime.
struct Win {
    DateTime Begun = NoDate;
    float LeastSeconds = 0;
    std::string EntryCode;  // of a race
    FIELDS(Win, Begun, LeastSeconds, EntryCode)
};

struct ServerNotes {
    std::vector<std::string> Cars;       // ids, in the order in which the player got them
    std::vector<RaceEntry> Entries;      // the newest last
    std::string WatchKey, UsedWatchKey;  // of an advertisement that is being watched, and of the last one
    DateTime WatchedSince = NoDate;
    float DifficultyRating = 0;  // percent by which targets are harder, from the latest results
    std::string RaceResults;     // "w" for each won, "l" for each lost, the newest last
    // Of the latest drives for time and for points, the newest last: see Rivals.
    std::vector<float> TimeStrengths, PointStrengths;
    DateTime LastRaceAt = NoDate;
    std::vector<Win> Wins;           // the latest
    bool HasFinishedRace = false;    // with time to drive it: no account that was made a moment ago
    DateTime CountedUntil = NoDate;  // until when all that the player's games have counted would have taken
    std::int32_t ContractsStarted = 0;
    std::vector<std::string> ClearedContracts;  // the latest ids: who asks for them again has missed an answer
    FIELDS(ServerNotes, Cars, Entries, WatchKey, UsedWatchKey, WatchedSince, DifficultyRating, RaceResults,
           TimeStrengths, PointStrengths, LastRaceAt, Wins, HasFinishedRace, CountedUntil, ContractsStarted,
           ClearedContracts)
};
