#include "localserver/races/Rivals.h"

#include <cmath>

#include "engine/math/Random.h"
#include "gamedata/GameDatabase.h"
#include "localserver/progress/Difficulty.h"
#include "model/PerformanceRankUtility.h"

static constexpr std::size_t MostDrives = 8;

static const RaceDefinition& RaceOf(const RaceEntry& entry) {
    return *GameDatabase::Lookup<RaceDefinition>(entry.RaceId);
}

float Rivals::StrengthOf(const ServerNotes& notes, ScoreType type) {
    constexpr float newcomer = 0.66f, often = 0.2f, doubt = 0.03f;
    const auto &time = notes.TimeStrengths, &points = notes.PointStrengths;
    auto drives = type == ScoreType::Time ? time : points;
    if (drives.empty()) drives = type == ScoreType::Time ? points : time;
    if (drives.empty()) return newcomer;
    std::ranges::sort(drives);
    const float place = often * float(drives.size() - 1);
    const auto below = std::size_t(place), above = std::min(below + 1, drives.size() - 1);
    return std::lerp(drives[below], drives[above], place - float(below)) * (1 - doubt / float(drives.size()));
}

// Who has won against the player there the last time, if they have lost.
static Uuid LastWinner(const ServerNotes& notes, const RaceEntry& entry) {
    for (const auto& last : notes.Entries | std::views::reverse)
        if (last.HasResult && last.RaceId == entry.RaceId) return last.HasLost ? last.RivalId : Uuid();
    return {};
}

std::optional<Ghost> Rivals::Choose(const Uuid& account, const ServerNotes& notes, RaceEntry& entry,
                                    const CarBuild& build, ContractDifficulty difficulty, DateTime now) {
    const auto& race = RaceOf(entry);
    const auto type = RaceScore::TypeOf(race);
    const auto best = _ghosts.BestOf(race, build);
    if (!best) return std::nullopt;
    const float wanted = StrengthOf(notes, type) * (1 + Difficulty::OfOpponent(notes, difficulty, now) / 100);
    const auto meet = [&](std::optional<Ghost> ghost) {
        entry.RivalId = ghost ? ghost->id : Uuid();
        entry.RivalStrength = ghost ? RaceScore::StrengthOf(type, ghost->score, *best) : 0;
        return ghost;
    };

    constexpr float again = 1.02f;
    if (const auto winner = LastWinner(notes, entry); !Uuid::IsNullOrEmpty(winner))
        if (auto ghost = _ghosts.Find(winner);
            ghost && RaceScore::StrengthOf(type, ghost->score, *best) <= wanted * again)
            return meet(std::move(ghost));

    auto ghosts = _ghosts.Near(account, race, RaceScore::Of(type, wanted, *best));
    const int rank = PerformanceRankUtility::CalculatePerformanceRank(build);
    constexpr float ofRank = 0.01f / 100, ofHigherRank = 0.06f / 100, level = 0.01f;
    constexpr int sameClass = 100;  // above that the number alone frightens
    const auto distance = [&](const GhostBook::Result& ghost) {
        const int higher = ghost.rank - rank;
        return std::abs(RaceScore::StrengthOf(type, ghost.score, *best) / wanted - 1) +
               float(std::abs(higher)) * ofRank + float(std::max(higher - sameClass, 0)) * ofHigherRank;
    };
    std::ranges::sort(ghosts, {}, distance);
    while (!ghosts.empty()) {
        const auto end = std::ranges::upper_bound(ghosts, distance(ghosts.front()) + level, {}, distance);
        const auto chosen = ghosts.begin() + Random::Below(int(end - ghosts.begin()));
        if (auto ghost = _ghosts.Find(chosen->id)) return meet(std::move(ghost));
        ghosts.erase(chosen);
    }
    return meet(std::nullopt);
}

// Whoever gives up would have been slower than the rival: else only good drives would count.
std::optional<float> Rivals::Reached(const RaceEntry& entry, const CarBuild& build, const Outcome& outcome) {
    constexpr float ofRival = 0.94f, least = 0.2f, mostBelievable = 1.5f;
    if (outcome.hasGivenUp)
        return entry.RivalStrength > 0 ? std::optional(entry.RivalStrength * ofRival) : std::nullopt;
    const auto& race = RaceOf(entry);
    const auto best = _ghosts.BestOf(race, build);
    if (!best || !outcome.score) return std::nullopt;
    return std::clamp(RaceScore::StrengthOf(RaceScore::TypeOf(race), *outcome.score, *best), least, mostBelievable);
}

void Rivals::Notice(ServerNotes& notes, RaceEntry& entry, const CarBuild& build, const Outcome& outcome, DateTime now) {
    entry.HasResult = true;
    entry.HasLost = !outcome.hasWon;
    Difficulty::NoticeRace(notes, outcome.hasWon, now);
    const auto reached = Reached(entry, build, outcome);
    if (!reached) return;
    auto& drives = RaceScore::TypeOf(RaceOf(entry)) == ScoreType::Time ? notes.TimeStrengths : notes.PointStrengths;
    drives.push_back(*reached);
    if (drives.size() > MostDrives) drives.erase(drives.begin());
}
