#include "localserver/races/GhostBook.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"
#include "localserver/calls/BuildsForOthers.h"
#include "localserver/calls/Failures.h"
#include "model/PerformanceRankUtility.h"
#include "model/RaceScore.h"

std::string GhostBook::Add(const Ghost& ghost, DateTime now) {
    const auto& car = ghost.build.CarDefinition->GetId();
    std::string before;
    if (auto rows = _database.Query("SELECT id FROM ghosts WHERE account = ? AND race = ? AND car = ?", ghost.account,
                                    ghost.race->GetId(), car);
        rows.Next())
        before = rows.Text(0);
    if (!before.empty()) Remove(before);
    _database.Run(
        "INSERT INTO ghosts (id, account, driver, race, car, build, rank, score, finished_at, side, created_at, "
        "best) VALUES (?, nullif(?, ''), ?, ?, ?, ?, ?, ?, ?, ?, ?, nullif(?, 0.0))",
        ghost.id.Id(), ghost.account, ghost.driver, ghost.race->GetId(), car, JsonSerialisation::Serialise(ghost.build),
        PerformanceRankUtility::CalculatePerformanceRank(ghost.build), double(ghost.score), double(ghost.finishedAt),
        int(ghost.side), now.time_since_epoch().count(), double(ghost.best));
    return before;
}

void GhostBook::Remove(const Uuid& id) { _database.Run("DELETE FROM ghosts WHERE id = ?", id.Id()); }
void GhostBook::RemoveHouseGhosts() { _database.Run("DELETE FROM ghosts WHERE account IS NULL"); }

std::optional<Ghost> GhostBook::Find(const Uuid& id) {
    auto rows = _database.Query(
        "SELECT account, coalesce(username, driver), race, build, score, finished_at, side "
        "FROM ghosts LEFT JOIN accounts ON accounts.id = account WHERE ghosts.id = ?",
        id.Id());
    if (!rows.Next()) return std::nullopt;
    Ghost ghost{id,
                rows.Text(0),
                rows.Text(1),
                GameDatabase::Lookup<RaceDefinition>(rows.Text(2)),
                JsonSerialisation::Deserialize<CarBuild>(rows.Text(3)),
                float(rows.Real(4)),
                float(rows.Real(5)),
                StartLinePosition(rows.Number(6))};
    if (!ghost.race || !ghost.build.CarDefinition) return std::nullopt;  // the content has lost them
    try {
        ghost.build = BuildsForOthers::Of(std::move(ghost.build));
    } catch (const BadCall&) {
        return std::nullopt;
    }
    return ghost;
}

std::vector<GhostBook::Result> GhostBook::Near(const Uuid& account, const RaceDefinition& race, float score) {
    std::vector<Result> results;
    for (const auto* side : {"SELECT id, score, rank FROM ghosts WHERE race = ? AND account IS NOT ? AND score < ? "
                             "ORDER BY score DESC LIMIT 100",
                             "SELECT id, score, rank FROM ghosts WHERE race = ? AND account IS NOT ? AND score >= ? "
                             "ORDER BY score LIMIT 100"})
        for (auto rows = _database.Query(side, race.GetId(), account.Id(), double(score)); rows.Next();)
            results.push_back({rows.Text(0), float(rows.Real(1)), int(rows.Number(2))});
    return results;
}

std::optional<float> GhostBook::BestOfPlayers(const RaceDefinition& race) {
    std::optional<float> best;
    for (auto rows = _database.Query("SELECT score FROM ghosts WHERE race = ?", race.GetId()); rows.Next();)
        if (!best || RaceScore::IsAhead(RaceScore::TypeOf(race), float(rows.Real(0)), *best))
            best = float(rows.Real(0));
    return best;
}

// Its ghosts drive each car as it leaves the factory and with all upgrades. Between those the best follows the rank.
std::optional<float> GhostBook::BestOf(const RaceDefinition& race, const CarBuild& build) {
    const auto rank = float(PerformanceRankUtility::CalculatePerformanceRank(build));
    std::map<float, float> bests, ofOthers;  // by rank
    for (auto rows = _database.Query("SELECT rank, best, car = ? FROM ghosts WHERE race = ? AND account IS NULL",
                                     build.CarDefinition->GetId(), race.GetId());
         rows.Next();)
        (rows.Number(2) ? bests : ofOthers)[float(rows.Real(0))] = float(rows.Real(1));
    if (bests.empty()) bests = std::move(ofOthers);  // a car that the house does not drive
    if (bests.empty()) return BestOfPlayers(race);
    const auto above = bests.lower_bound(rank);
    if (above == bests.begin()) return above->second;
    const auto below = std::prev(above);
    if (above == bests.end()) return below->second;
    return std::lerp(below->second, above->second, (rank - below->first) / (above->first - below->first));
}
