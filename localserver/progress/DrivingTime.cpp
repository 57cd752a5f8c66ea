#include "localserver/progress/DrivingTime.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DriveTime.h"

static float LeastSeconds(const ActivityDefinition& activity) {
    for (const auto& time : GameDatabase::GetAllElementsNonAlloc<DriveTime>())
        if (time->Activity == &activity) return time->Seconds;
    constexpr float ofAnything = 2;
    return ofAnything;
}

bool DrivingTime::Take(ServerNotes& notes, const ActivityDefinition& activity, DateTime begun, DateTime now) {
    constexpr std::size_t mostRemembered = 20;
    auto wins = notes.Wins;
    std::erase_if(wins, [&](const Win& win) { return win.Begun > now; });  // the server's clock was ahead
    wins.push_back({begun > now ? NoDate : begun, LeastSeconds(activity)});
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
