/*
 * Plays thousands of made-up races against a Service of its own and prints whether rivals, times
 * and points come out as expected. PlayLeague sets up the app, the service with its house ghosts
 * and a League, whose checks run one after another. Nobody drives: a LeaguePlayer turns a strength
 * into a score, lets Rivals choose a ghost, compares the two and reports to Rivals::Notice, and
 * its notes go into the next choice. Each check ends in Expect, and AllIsRight gives the verdict
 * over them all.
 */
#include "tools/league/League.h"

#include <filesystem>
#include <random>

#include "SetUp.h"
#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "gamedata/activities/DriveTime.h"
#include "gamedata/items/CarItems.h"
#include "gamedata/json/JsonSerialisation.h"
#include "localserver/Service.h"
#include "localserver/races/DriftPoints.h"
#include "localserver/races/FinishTime.h"
#include "localserver/races/HouseGhosts.h"
#include "localserver/races/Rivals.h"
#include "model/PerformanceRankUtility.h"

// One wrong expectation turns it false for good; before a check has run it is true.
static bool IsAllRight = true;

void Expect(bool isRight, const std::string& what) {
    fmt::print("{}{}\n", what, isRight ? "" : "   <- wrong");
    IsAllRight = IsAllRight && isRight;
}
bool AllIsRight() { return IsAllRight; }

std::vector<CarBuild> AllCars() {
    auto definitions = GameDatabase::GetAllElements<CarDefinition>();
    std::ranges::stable_sort(definitions, {}, [](const auto& car) { return car->TierDefinition->BasePerformanceRank; });
    std::vector<CarBuild> cars;
    for (const auto& definition : definitions) {
        auto build = CarBuild::Stock(definition);
        // This copy goes in before the upgrades are installed, so each car appears twice: stock,
        // then with all that fits. After the sort above, the front is a stock car of the lowest
        // rank.
        cars.push_back(build);
        build.InstalledUpgradeDefinitions = CarItems::GetAllCompatibleItems<UpgradeDefinition>(*build.CarDefinition);
        cars.push_back(build);
    }
    return cars;
}

namespace {

// Players of a division share its strength, and scatter is the standard deviation of their form, a
// factor around 1. For the usual ones, 0.75 and 0.04 put about two thirds of the drives between
// 0.72 and 0.78.
struct Division {
    const char* name;
    float strength, scatter;
    float mostApart;  // half of the races end within that
};
constexpr Division Divisions[]{{"clumsy", 0.55f, 0.07f, 0.08f},
                               {"weak", 0.65f, 0.055f, 0.07f},
                               {"usual", 0.75f, 0.04f, 0.05f},
                               {"good", 0.85f, 0.03f, 0.05f},
                               {"excellent", 0.97f, 0.02f, 0.03f}};

// Somebody whom the server knows.
class LeaguePlayer {
public:
    LeaguePlayer(Service& service, float strength) : _service(service), _strength(strength) {}

    struct Result {
        bool hasWon = false;
        float apart = 0;  // as a share of the rival's result
        std::string rival;
        float rivalStrength = 0;
        bool isNarrow = false;
        int higher = 0;  // the rank of the rival's car
    };
    Result Race(const RaceDefinition& race, const CarBuild& build, ContractDifficulty difficulty, float form = 1,
                bool givesUp = false) {
        auto& entries = _notes.Entries;
        // Keeps the notes at eight entries by dropping the oldest. Erasing and adding can both
        // move the others, so the reference to the entry is taken last.
        if (entries.size() > 7) entries.erase(entries.begin());
        auto& entry = entries.emplace_back("", race.GetId(), build.CarDefinition->GetId());
        Rivals rivals(_service.ghosts);
        const auto ghost = rivals.Choose({}, _notes, entry, build, difficulty, _service.Now());
        if (!ghost) throw std::runtime_error("nobody waits in " + race.GetId());
        const auto type = RaceScore::TypeOf(race);
        // Needs a best result for this race and car, as BestOf is dereferenced without a test.
        const float score = RaceScore::Of(type, _strength * form, *_service.ghosts.BestOf(race, build));
        // The player wins unless the ghost is ahead; giving up loses whatever the score.
        const bool hasWon = !givesUp && !RaceScore::IsAhead(type, ghost->score, score);
        const float rival = entry.RivalStrength;
        rivals.Notice(_notes, entry, build, {hasWon, givesUp, score}, _service.Now());
        // Compares strengths, not scores: 0.75 with a form of 1.04 is 0.78, which is narrow
        // against a rival of 0.79 (1.3 % off) but not against one of 0.8 (2.5 %).
        constexpr float narrow = 0.02f;
        return {hasWon,
                std::abs(score / ghost->score - 1),
                ghost->id,
                rival,
                std::abs(_strength * form / rival - 1) < narrow,
                PerformanceRankUtility::CalculatePerformanceRank(ghost->build) -
                    PerformanceRankUtility::CalculatePerformanceRank(build)};
    }

private:
    Service& _service;
    const float _strength;
    ServerNotes _notes;
};

struct Tally {
    int hits = 0, all = 0;
    void Count(bool isHit) { hits += isHit, ++all; }
    // An empty tally gives 0 instead of dividing by zero.
    float Percent() const { return 100 * float(hits) / float(std::max(all, 1)); }
};

// Takes a copy, because sorting reorders it. Of an even count it picks the upper middle: 0.01,
// 0.02, 0.04 and 0.08 give 4.
float MedianPercent(std::vector<float> shares) {
    std::ranges::sort(shares);
    return shares.empty() ? 0 : 100 * shares[shares.size() / 2];
}

class League {
public:
    explicit League(Service& service) : _service(service) {
        // false sorts before true, so the race with this id moves to the front, where Live takes
        // each player's first one. The order of the others is not promised.
        std::ranges::sort(_races, {}, [](const auto& race) { return race->GetId() != "race_tidewall_dash"; });
    }

    void LookForGaps() {
        std::vector<float> gaps;
        for (const auto& race : _races)
            for (const auto& car : _cars)
                for (float strength = 0.5f; strength <= 1; strength += 0.01f)
                    gaps.push_back(GapAt(strength, *race, car));
        std::ranges::sort(gaps);
        const float most = gaps[gaps.size() * 19 / 20], widest = gaps.back();
        Expect(most <= 0.04f && widest <= 0.09f,
               fmt::format("Nineteen of twenty players find somebody within {:.1f} %, everybody within {:.1f} %",
                           most * 100, widest * 100));
    }

    // Whoever wins sooner than that is refused.
    void CompareTimes() {
        // Stays at 100 if no ghost is found, which the upper bound below then reports as wrong. A
        // finish at 66 against Seconds of 60 gives 1.1.
        float closest = 100;
        for (const auto& time : GameDatabase::GetAllElements<DriveTime>())
            for (auto rows =
                     _service.database.Query("SELECT finished_at FROM ghosts WHERE race = ?", time->Activity->GetId());
                 rows.Next();)
                closest = std::min(closest, float(rows.Real(0)) / time->Seconds);
        Expect(closest > 1.05f && closest < 100,
               fmt::format("Each drive takes {:.2f} times as long as the server believes to be possible, or longer",
                           closest));
    }

    // What players bring is only taken where the server sees the same.
    void CompareResults() {
        float farthest = 0, least = 100, most = 0;
        for (const auto* asset : _service.packs.AssetsIn(HouseGhost::Folder)) {
            const auto ghost = JsonSerialisation::Deserialize<HouseGhost>(_service.packs.Read(*asset));
            const auto& race = *ghost.RaceDefinition;
            if (RaceScore::TypeOf(race) == ScoreType::Points) {
                const float share = DriftPoints::Of(ghost.Replay, race) / ghost.ScoringValue;
                // Tighter than the bounds of the expectation below, so single ghosts are named
                // before the whole check turns wrong.
                if (share < 0.95f || share > 1.02f) fmt::print("{}: {} of its points\n", asset->Key, share);
                least = std::min(least, share);
                most = std::max(most, share);
                continue;
            }
            // Where no finish is found, 0 stands in and the whole time of the drive counts as the
            // distance, which fails the check for a drive of 0.7 s or more.
            const float apart = std::abs(FinishTime::Of(ghost.Replay, race).value_or(0) - ghost.FinishLineCrossedAt);
            if (apart > 0.5f) fmt::print("{}: {} s apart\n", asset->Key, apart);
            farthest = std::max(farthest, apart);
        }
        Expect(farthest < 0.7f,
               fmt::format("The server sees when each drive was at the finish, within {:.2f} s", farthest));
        Expect(least > 0.9f && most < 1.05f,
               fmt::format("It sees {:.1f} to {:.1f} % of the points of each drift", least * 100, most * 100));
    }

    void Play() {
        for (const auto& division : Divisions) PlayIn(division);
        // The names go by position, and Live uses the difficulty as the index, so Easy, Medium and
        // Hard must have the values 0, 1 and 2.
        const auto& [easy, medium, hard] = _byDifficulty;
        Expect(easy.Percent() > medium.Percent() && medium.Percent() > hard.Percent(),
               fmt::format("Easy contracts are won {:.0f} times of 100, medium ones {:.0f}, hard ones {:.0f}",
                           easy.Percent(), medium.Percent(), hard.Percent()));
        Expect(_sameRivals.Percent() >= 75,
               fmt::format("{:.0f} of 100 who lost by a hair meet the same rival again", _sameRivals.Percent()));
    }

    // A number three times as high frightens beginners, however slow the rival is.
    void StartInTheFirstCar() {
        // A rival in a lower car counts as alike too, since higher is then negative.
        Tally alike;
        for (const auto& division : Divisions) {
            LeaguePlayer player(_service, division.strength);
            for (int i = 0; i < 10; ++i)
                for (const auto& race : _races)
                    alike.Count(player.Race(*race, _cars.front(), ContractDifficulty::Medium).higher < 200);
        }
        Expect(alike.Percent() >= 85,
               fmt::format("In the first car {:.0f} of 100 rivals drive one of its class", alike.Percent()));
    }

    void GiveUp() {
        Tally weaker;
        for (const auto& race : _races)
            for (const auto& car : _cars)
                for (const auto& division : Divisions) {
                    // A fresh player for each combination keeps the notes of one trial out of the
                    // next.
                    LeaguePlayer player(_service, division.strength);
                    const auto drive = [&](bool givesUp = false) {
                        return player.Race(*race, car, ContractDifficulty::Medium, 1, givesUp).rivalStrength;
                    };
                    // Eight drives build up notes before the ninth sets the mark. After four given
                    // up, a rival of 0.75 must have made way for one of 0.72 or weaker.
                    for (int i = 0; i < 8; ++i) drive();
                    const float before = drive();
                    for (int i = 0; i < 4; ++i) drive(true);
                    weaker.Count(drive() <= before * 0.96f);
                }
        Expect(weaker.Percent() >= 90,
               fmt::format("{:.0f} of 100 who give up four times meet a weaker one", weaker.Percent()));
    }

private:
    struct Season {
        Tally wins;
        std::vector<float> apart, apartFirst, apartPoints;  // of the first ones on a course, and those for points
    };

    // Turns the strength into a score, asks for the ghosts near it and turns their scores back
    // into strengths, so that times and points compare alike. A ghost of 0.52 is a gap of 0.04 to
    // a player of 0.5. Without a ghost the gap stays 1, far beyond what LookForGaps allows.
    float GapAt(float strength, const RaceDefinition& race, const CarBuild& car) const {
        const auto type = RaceScore::TypeOf(race);
        const float best = *_service.ghosts.BestOf(race, car);
        float gap = 1;
        for (const auto& ghost : _service.ghosts.Near({}, race, RaceScore::Of(type, strength, best)))
            gap = std::min(gap, std::abs(RaceScore::StrengthOf(type, ghost.score, best) / strength - 1));
        return gap;
    }

    // Pools 100 players with 40 races each. The median for points is printed, but not held against
    // a limit.
    void PlayIn(const Division& division) {
        constexpr int players = 100;
        Season season;
        for (int i = 0; i < players; ++i) Live(division, season);
        const float apart = MedianPercent(season.apart), first = MedianPercent(season.apartFirst);
        const float wins = season.wins.Percent(), most = division.mostApart * 100;
        Expect(wins >= 60 && wins <= 80 && apart <= most && first <= most,
               fmt::format("{:10} wins {:.0f} of 100; half of the races end within {:.1f} %, first ones on a course "
                           "within {:.1f} %, those for points within {:.0f} %",
                           division.name, wins, apart, first, MedianPercent(season.apartPoints)));
    }

    // Forty races of one player. Who loses by a hair tries again at once.
    void Live(const Division& division, Season& season) {
        constexpr std::size_t races = 40;
        std::normal_distribution<float> form(1, division.scatter);
        LeaguePlayer player(_service, division.strength);
        std::set<std::string> known;
        LeaguePlayer::Result last;
        auto race = _races.front();
        auto difficulty = ContractDifficulty::Easy;
        for (std::size_t number = 0; number < races; ++number) {
            // A second try keeps the race and the difficulty, so that only the choice of the rival
            // is tested by _sameRivals.
            const bool triesAgain = number > 0 && !last.hasWon && last.isNarrow;
            if (number > 0 && !triesAgain) {
                race = _races[std::size_t(Random::Below(int(_races.size())))];
                difficulty = ContractDifficulty(Random::Below(3));
            }
            const auto before = last.rival;
            // Climbs through the sorted cars over the season: 20 of them would get two races each.
            // The car depends on the number alone, so even a second try may come in another one.
            last = player.Race(*race, _cars[number * _cars.size() / races], difficulty, form(_chance));
            if (triesAgain) _sameRivals.Count(last.rival == before);
            _byDifficulty[std::size_t(difficulty)].Count(last.hasWon);
            season.wins.Count(last.hasWon);
            // The insertion also runs for the first race, as it stands before the condition. That
            // race counts for the wins but not for the distances, and its course is no longer new
            // when it comes again.
            if (const bool isNew = known.insert(race->GetId()).second; number > 0) Note(*race, last, isNew, season);
        }
    }
    static void Note(const RaceDefinition& race, const LeaguePlayer::Result& result, bool isNew, Season& season) {
        const bool isForTime = RaceScore::TypeOf(race) == ScoreType::Time;
        (isForTime ? season.apart : season.apartPoints).push_back(result.apart);
        if (isForTime && isNew) season.apartFirst.push_back(result.apart);
    }

    Service& _service;
    std::vector<Ref<RaceDefinition>> _races =
        GameDatabase::GetAllElements<RaceDefinition>();  // everybody's first one first
    const std::vector<CarBuild> _cars = AllCars();
    std::mt19937 _chance{7};
    std::array<Tally, 3> _byDifficulty;
    Tally _sameRivals;
};

}  // namespace

void PlayLeague(const std::string& packs) {
    App::Start(&SetUpModel);
    // A fixed seed lets the draws of races and difficulties repeat from run to run.
    Random::Seed(7);
    // The process id keeps leagues that run at the same time out of each other's data.
    const auto data = (std::filesystem::temp_directory_path() / fmt::format("league-{}", getpid())).string();
    {
        // The block ends the league, the definitions and the service, in this order, before the
        // app stops and the data folder is removed.
        Service service({.dataFolder = data, .packFolder = packs});
        // Must stand before the League, whose members read GameDatabase as soon as it is built.
        const GameDatabase::OfThisThread definitions(service.packs.Definitions());
        WelcomeHouseGhosts(service);
        League league(service);
        league.LookForGaps();
        league.CompareTimes();
        league.CompareResults();
        league.Play();
        league.GiveUp();
        league.StartInTheFirstCar();
    }
    App::Stop();
    std::filesystem::remove_all(data);
}
