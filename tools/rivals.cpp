// Are rivals there at the finish?
//
//   rivals PACKS RACE    drives the ghosts of a race again: each must do what it did
//   rivals PACKS TRIAL   drives a sprint trial in every car, and compares its targets with that
//   rivals PACKS         lets computed players of five strengths meet the ghosts through the server's own choice
#include <fmt/format.h>

#include <filesystem>
#include <random>

#include "SetUp.h"
#include "cooker/races/Track.h"
#include "engine/assets/Pack.h"
#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "gamedata/items/CarItems.h"
#include "gamedata/json/JsonSerialisation.h"
#include "localserver/Service.h"
#include "localserver/progress/Difficulty.h"
#include "localserver/races/HouseGhosts.h"
#include "localserver/races/Rivals.h"
#include "model/RaceScore.h"

using namespace cook;

namespace {

bool IsFair = true;

void Expect(bool isRight, const std::string& line) {
    fmt::print("{}{}\n", line, isRight ? "" : "   <- wrong");
    IsFair = IsFair && isRight;
}

struct Garage {
    Garage() {
        for (const char* id : {"nibbet", "rasuno", "drovarr", "skerrel", "yorune", "obelant"}) {
            auto build = CarBuild::Stock(GameDatabase::Lookup<CarDefinition>(id));
            builds.push_back(build);
            build.InstalledUpgradeDefinitions =
                CarItems::GetAllCompatibleItems<UpgradeDefinition>(*build.CarDefinition);
            builds.push_back(build);
        }
    }
    std::vector<CarBuild> builds;  // in the order in which players get them
};

void DriveAgain(const std::string& packs, const std::string& name) {
    const RaceToDrive race("content", name);
    Track track(race);
    const auto pack = Pack::Open(packs);
    float farthest = 0;
    int ghosts = 0;
    for (const auto& key : pack->Keys()) {
        if (!key.starts_with(std::string(HouseGhost::Folder) + name + "/")) continue;
        const auto ghost = JsonSerialisation::Deserialize<HouseGhost>(pack->Read(key)->bytes);
        farthest = std::max(farthest, std::abs(track.PlayBack(ghost).ScoringValue / ghost.ScoringValue - 1));
        ++ghosts;
    }
    Expect(ghosts > 0 && farthest < 0.01f,
           fmt::format("{:22} {} ghosts do again what they did, within {:.2f} %", name, ghosts, farthest * 100));
}

// Sprint trials ask for the same in every car: easy ones for what clumsy players can do, hard ones for a good drive.
void TryTrial(const std::string& name) {
    const RaceToDrive trial("content", name);
    Track track(trial);
    const auto& challenge = *GameDatabase::Lookup<ChallengeDefinition>(name);
    float least = 1, most = 0;
    for (const auto& build : Garage().builds) {
        const float asked =
            track.Run(build).ScoringValue / Difficulty::TargetOf(challenge, build, ContractDifficulty::Medium);
        least = std::min(least, asked);
        most = std::max(most, asked);
    }
    Expect(least >= 0.58f && most <= 0.78f,
           fmt::format("{:22} asks for a strength of {:.2f} to {:.2f}", name, least, most));
}

// ----------------------------------------------------------------------------------------------------------- the
// league

struct Strength {
    const char* name;
    float strength, scatter, mostApart;  // half of the races end within that
    int players = 100;
};
constexpr Strength Strengths[]{{"clumsy", 0.55f, 0.07f, 0.08f},
                               {"weak", 0.65f, 0.055f, 0.07f},
                               {"usual", 0.75f, 0.04f, 0.05f},
                               {"good", 0.85f, 0.03f, 0.05f},
                               {"excellent", 0.97f, 0.02f, 0.03f}};

// Somebody whom the server knows.
class LeaguePlayer {
public:
    LeaguePlayer(Service& service, float strength) : _service(service), _strength(strength) {}

    struct Race {
        bool hasWon = false;
        float apart = 0;  // as a share of the rival's result
        float lead = 0;   // in strength
        std::string rival;
    };
    Race Drive(const RaceDefinition& race, const CarBuild& build, ContractDifficulty difficulty, float form = 1,
               bool givesUp = false) {
        _notes.Entries = {_notes.Entries.end() - std::min<std::ptrdiff_t>(std::ssize(_notes.Entries), 7),
                          _notes.Entries.end()};
        auto& entry = _notes.Entries.emplace_back("", race.GetId(), build.CarDefinition->GetId());
        Rivals rivals(_service.ghosts);
        const auto ghost = rivals.Choose({}, _notes, entry, build, difficulty, _service.Now());
        if (!ghost) throw std::runtime_error("nobody waits in " + race.GetId());
        const auto type = RaceScore::TypeOf(race);
        const float score = RaceScore::Of(type, _strength * form, *_service.ghosts.BestOf(race, build));
        const bool hasWon = !givesUp && !RaceScore::IsAhead(type, ghost->score, score);
        rivals.Notice(_notes, entry, build, {hasWon, givesUp, score}, _service.Now());
        rivalStrength = entry.RivalStrength;
        return {hasWon, std::abs(score / ghost->score - 1), _strength * form / rivalStrength - 1, ghost->id};
    }
    float rivalStrength = 0;  // of the last one

private:
    Service& _service;
    const float _strength;
    ServerNotes _notes;
};

std::vector<Ref<RaceDefinition>> Races() {
    auto races = GameDatabase::GetAllElements<RaceDefinition>();
    std::ranges::sort(races, {}, [](const auto& race) { return race->GetId() != "race_tidewall_dash"; });
    return races;
}

float Median(std::vector<float> values) {
    std::ranges::sort(values);
    return values.empty() ? 0 : values[values.size() / 2];
}

void PlayLeague(Service& service) {
    const auto races = Races();
    const Garage garage;
    std::mt19937 chance(7);
    const auto below = [&](std::size_t limit) {
        return std::uniform_int_distribution<std::size_t>(0, limit - 1)(chance);
    };
    std::array<std::pair<int, int>, 3> byDifficulty{};  // won, driven
    int tries = 0, sameRivals = 0;
    for (const auto& [name, strength, scatter, mostApart, players] : Strengths) {
        std::normal_distribution<float> form(1, scatter);
        std::vector<float> apart, apartFirst, apartPoints;
        int won = 0, driven = 0;
        for (int i = 0; i < players; ++i) {
            LeaguePlayer player(service, strength);
            std::set<std::string> known;
            LeaguePlayer::Race last;
            auto race = races.front();
            auto difficulty = ContractDifficulty::Easy;
            for (std::size_t number = 0; number < 40; ++number, ++driven) {
                const bool triesAgain = number > 0 && !last.hasWon && last.lead > -0.02f;
                if (number > 1 && !triesAgain) difficulty = ContractDifficulty(below(3));
                if (number > 0 && !triesAgain) race = races[below(races.size())];
                const auto before = last.rival;
                last = player.Drive(*race, garage.builds[number * garage.builds.size() / 40], difficulty, form(chance));
                tries += triesAgain;
                sameRivals += triesAgain && last.rival == before;
                won += last.hasWon;
                byDifficulty[std::size_t(difficulty)].first += last.hasWon;
                ++byDifficulty[std::size_t(difficulty)].second;
                const bool isKnown = !known.insert(race->GetId()).second;
                if (number == 0) continue;
                if (RaceScore::TypeOf(*race) == ScoreType::Points) {
                    apartPoints.push_back(last.apart);
                    continue;
                }
                apart.push_back(last.apart);
                if (!isKnown) apartFirst.push_back(last.apart);
            }
        }
        const float wins = float(won) / float(driven);
        Expect(wins >= 0.6f && wins <= 0.8f && Median(apart) <= mostApart && Median(apartFirst) <= mostApart,
               fmt::format("{:10} wins {:.0f} of 100; half of the races end within {:.1f} %, first ones on a course "
                           "within {:.1f} %, those for points within {:.0f} %",
                           name, wins * 100, Median(apart) * 100, Median(apartFirst) * 100, Median(apartPoints) * 100));
    }
    std::array<float, 3> shares{};
    for (std::size_t i = 0; i < 3; ++i) shares[i] = float(byDifficulty[i].first) / float(byDifficulty[i].second);
    Expect(shares[0] > shares[1] && shares[1] > shares[2],
           fmt::format("easy contracts are won {:.0f} times of 100, medium ones {:.0f}, hard ones {:.0f}",
                       shares[0] * 100, shares[1] * 100, shares[2] * 100));
    Expect(sameRivals >= tries * 3 / 4,
           fmt::format("{} of {} who lost by a hair met the same ghost again", sameRivals, tries));
}

// For every race and car somebody is near.
void LookForGaps(Service& service) {
    std::vector<float> gaps;
    float widest = 0;
    std::string where;
    for (const auto& race : Races())
        for (const auto& build : Garage().builds)
            for (float strength = 0.5f; strength <= 1; strength += 0.01f) {
                const auto type = RaceScore::TypeOf(*race);
                const float best = *service.ghosts.BestOf(*race, build);
                float gap = 1e9f;
                for (const auto& ghost : service.ghosts.Near({}, *race, RaceScore::Of(type, strength, best)))
                    gap = std::min(gap, std::abs(RaceScore::StrengthOf(type, ghost.score, best) / strength - 1));
                gaps.push_back(gap);
                if (gap <= widest) continue;
                widest = gap;
                where = fmt::format("{} in a {} for {:.2f}", race->GetId(), build.CarDefinition->GetId(), strength);
            }
    std::ranges::sort(gaps);
    const float most = gaps[gaps.size() * 19 / 20];
    Expect(most <= 0.04f && widest <= 0.09f,
           fmt::format("nineteen of twenty players find somebody within {:.1f} %, everybody within {:.1f} % ({})",
                       most * 100, widest * 100, where));
}

void GiveUp(Service& service) {
    int weaker = 0, all = 0;
    for (const auto& race : Races())
        for (const auto& build : Garage().builds)
            for (const auto& [name, strength, scatter, mostApart, players] : Strengths) {
                LeaguePlayer player(service, strength);
                for (int i = 0; i < 9; ++i) player.Drive(*race, build, ContractDifficulty::Medium);
                const float before = player.rivalStrength;
                for (int i = 0; i < 5; ++i) player.Drive(*race, build, ContractDifficulty::Medium, 1, i < 4);
                weaker += player.rivalStrength <= before * 0.96f;
                ++all;
            }
    Expect(weaker >= all * 9 / 10, fmt::format("{} of {} who give up four times meet a weaker one", weaker, all));
}

void TryChoice(const std::string& packs) {
    App::Start(&SetUpModel);
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("league-{}", getpid())).string();
    {
        Random::Seed(7);
        Service service({.dataFolder = data, .packFolder = packs});
        const GameDatabase::OfThisThread definitions(service.packs.Definitions());
        WelcomeHouseGhosts(service);
        LookForGaps(service);
        PlayLeague(service);
        GiveUp(service);
    }
    App::Stop();
    std::filesystem::remove_all(data);
}

}  // namespace

int main(int count, char** words) {
    if (count < 2) return 2;
    try {
        if (count > 2)
            std::string_view(words[2]).starts_with("race") ? DriveAgain(words[1], words[2]) : TryTrial(words[2]);
        else
            TryChoice(words[1]);
    } catch (const std::exception& error) {
        Expect(false, error.what());
    }
    return IsFair ? 0 : 1;
}
