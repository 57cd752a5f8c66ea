/*
 * Checks a claimed win against the wins in the player's notes, and stores the longer list only
 * when each sum of least driving times fits into the time that has passed.
 */
#include "localserver/progress/DrivingTime.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DriveTime.h"

static float LeastSeconds(const ActivityDefinition& activity) {
    for (const auto& time : GameDatabase::GetAllElementsNonAlloc<DriveTime>())
        if (time->Activity == &activity) return time->Seconds;
    constexpr float ofAnything = 2;
    return ofAnything;
}

bool DrivingTime::Take(ServerNotes& notes, const Drive& drive, DateTime now) {
    constexpr std::size_t mostRemembered = 20;
    const auto begun = drive.begun > now ? NoDate : drive.begun;  // the server's clock was ahead
    if (drive.seconds > TotalSeconds(now - begun)) return false;
    auto wins = notes.Wins;
    std::erase_if(wins, [&](const Win& win) {
        return win.Begun > now || (!drive.entry.empty() && win.EntryCode == drive.entry);
    });
    wins.push_back({begun, LeastSeconds(drive.activity), drive.entry});
    // Two wins of at least 60 seconds each, begun 100 and 90 seconds ago: from the later one on,
    // 60 fits into 90, but from the earlier one on, 120 exceeds 100, so the claim is refused.
    for (const auto& since : wins) {
        double seconds = 0;
        for (const auto& win : wins)
            if (win.Begun >= since.Begun) seconds += win.LeastSeconds;
        if (seconds > TotalSeconds(now - since.Begun)) return false;
    }
    if (wins.size() > mostRemembered) wins.erase(wins.begin());
    notes.Wins = std::move(wins);
    return true;
}
