// Drives a race of the pack as players of three strengths would, against the ghosts that wait there: tools/rivals runs
// it for all of them. It fails where a car gets stuck, a ghost does not finish, a good drive loses or a poor one wins.
//
//   rivals PACKS RACE
#include <fmt/format.h>

#include "cooker/races/Track.h"
#include "engine/assets/Pack.h"
#include "gamedata/json/JsonSerialisation.h"

using namespace cook;

static bool TryRace(const std::string& packs, const std::string& name) {
    const RaceToDrive race("content", name);
    Track track(race);
    const auto pack = Pack::Open(packs);
    bool isFair = true;
    for (const auto& key : pack->Keys()) {
        if (!key.starts_with(std::string(HouseGhost::Folder) + name + "/")) continue;
        const auto ghost = JsonSerialisation::Deserialize<HouseGhost>(pack->Read(key)->bytes);
        const auto car = ghost.CarDefinition->GetId();
        const float toBeat = track.PlayBack(ghost).ScoringValue;
        const auto good = track.Run(car);
        const float fair = track.Run(car, good.Reached, 0.75f).ScoringValue,
                    poor = track.Run(car, good.Reached, 0.5f).ScoringValue;
        const auto beats = [&](float score) { return race.IsForPoints() ? score >= toBeat : score <= toBeat; };
        const bool isRight = beats(good.ScoringValue) && !beats(poor);
        fmt::print("{:22} {:10} {:8.1f}   good {:8.1f}, fair {:8.1f}, poor {:8.1f}{}\n", name, ghost.Driver, toBeat,
                   good.ScoringValue, fair, poor, isRight ? "" : "   NOT FAIR");
        isFair = isFair && isRight;
    }
    return isFair;
}

int main(int count, char** words) {
    if (count != 3) return 2;
    try {
        return TryRace(words[1], words[2]) ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", words[2], error.what());
        return 1;
    }
}
