// Are rivals there at the finish? Prints what it finds, and fails where something is wrong.
//
//   rivals PACKS RACE    drives the ghosts of a race again: each must do what it did
//   rivals PACKS TRIAL   drives a sprint trial in every car, and compares its targets with that
//   rivals PACKS         lets computed players race the ghosts
#include "cooker/races/Track.h"
#include "engine/assets/Pack.h"
#include "gamedata/json/JsonSerialisation.h"
#include "localserver/progress/Difficulty.h"
#include "tools/league/League.h"

using namespace cook;

// How often a second the throttle goes all the way, up or down: whoever stands beside such a car hears it.
static float Pumping(const CarReplay& drive) {
    const auto& inputs = drive.FrameInputs;
    int levels = 0;
    for (std::size_t i = 1; i < inputs.size(); ++i)
        levels += std::abs(int(inputs[i].Acceleration.Value()) - int(inputs[i - 1].Acceleration.Value()));
    return float(levels) / 15 * 60 / float(inputs.size());
}

static void DriveAgain(const std::string& packs, const std::string& name) {
    const RaceToDrive race("content", name);
    Track track(race);
    const auto pack = Pack::Open(packs);
    float farthest = 0, pumping = 0;
    int ghosts = 0;
    for (const auto& key : pack->Keys()) {
        if (!key.starts_with(std::string(HouseGhost::Folder) + name + "/")) continue;
        const auto ghost = JsonSerialisation::Deserialize<HouseGhost>(pack->Read(key)->bytes);
        farthest = std::max(farthest, std::abs(track.PlayBack(ghost).ScoringValue / ghost.ScoringValue - 1));
        pumping = std::max(pumping, Pumping(ghost.Replay));
        ++ghosts;
    }
    Expect(
        ghosts > 0 && farthest < 0.01f && pumping < 1,
        fmt::format("{:22} {} ghosts do again what they did, within {:.2f} %; they press or release the throttle up to "
                    "{:.1f} times a second",
                    name, ghosts, farthest * 100, pumping));
}

// They ask for the same in every car: easy ones for what clumsy players can do, hard ones for a good drive.
static void TryTrial(const std::string& name) {
    const RaceToDrive trial("content", name);
    Track track(trial);
    const auto& challenge = *GameDatabase::Lookup<ChallengeDefinition>(name);
    float least = 1, most = 0;
    for (const auto& car : AllCars()) {
        const float target = Difficulty::TargetOf(challenge, car, ContractDifficulty::Medium);
        const float asked = track.Run(car).ScoringValue / target;
        least = std::min(least, asked);
        most = std::max(most, asked);
    }
    Expect(least >= 0.58f && most <= 0.78f,
           fmt::format("{:22} asks for a strength of {:.2f} to {:.2f}", name, least, most));
}

int main(int count, char** words) {
    const std::string packs = count > 1 ? words[1] : "build/packs", activity = count > 2 ? words[2] : "";
    try {
        if (activity.empty())
            PlayLeague(packs);
        else if (activity.starts_with("race"))
            DriveAgain(packs, activity);
        else
            TryTrial(activity);
    } catch (const std::exception& error) {
        Expect(false, error.what());
    }
    return AllIsRight() ? 0 : 1;
}
