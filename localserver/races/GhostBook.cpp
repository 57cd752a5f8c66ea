#include "localserver/races/GhostBook.h"

#include "engine/math/Random.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"
#include "model/PerformanceRankUtility.h"

std::string GhostBook::Add(const Ghost& ghost, DateTime now) {
    const auto& car = ghost.build.CarDefinition->GetId();
    std::string before;
    if (auto rows = _database.Query("SELECT id FROM ghosts WHERE account = ? AND race = ? AND car = ?", ghost.account,
                                    ghost.race->GetId(), car);
        rows.Next())
        before = rows.Text(0);
    if (!before.empty()) Remove(before);
    _database.Run(
        "INSERT INTO ghosts (id, account, driver, race, car, build, rank, score, finished_at, side, created_at) "
        "VALUES (?, nullif(?, ''), ?, ?, ?, ?, ?, ?, ?, ?, ?)",
        ghost.id.Id(), ghost.account, ghost.driver, ghost.race->GetId(), car, JsonSerialisation::Serialise(ghost.build),
        PerformanceRankUtility::CalculatePerformanceRank(ghost.build), double(ghost.score), double(ghost.finishedAt),
        int(ghost.side), now.time_since_epoch().count());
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
    return ghost;
}

std::optional<Ghost> GhostBook::ChooseOpponent(const Uuid& account, const RaceDefinition& race, const CarBuild& build,
                                               float harderPercent) {
    struct Candidate {
        std::string id;
        float score;
        int rank;
    };
    std::vector<Candidate> candidates;
    for (auto rows = _database.Query("SELECT id, score, rank FROM ghosts WHERE race = ? AND account IS NOT ? "
                                     "ORDER BY created_at DESC LIMIT 200",
                                     race.GetId(), account.Id());
         rows.Next();)
        candidates.push_back({rows.Text(0), float(rows.Real(1)), int(rows.Number(2))});
    if (candidates.empty()) return std::nullopt;

    const int rank = PerformanceRankUtility::CalculatePerformanceRank(build);
    float usual = std::ranges::min_element(candidates, {}, [&](const auto& candidate) {
                      return std::abs(candidate.rank - rank);
                  })->score;
    if (auto rows = _database.Query("SELECT score FROM ghosts WHERE race = ? AND account = ? "
                                    "ORDER BY car = ? DESC, created_at DESC LIMIT 1",
                                    race.GetId(), account.Id(), build.CarDefinition->GetId());
        rows.Next())
        usual = float(rows.Real(0));

    const auto& types = GameDatabase::First<RaceTypes>();
    const bool isForPoints = race.RaceType == types.DriftSprint || race.RaceType == types.DriftAttack;
    const float wish = usual * (1 + (isForPoints ? harderPercent : -harderPercent) / 100);
    constexpr float near = 0.05f;
    const auto distance = [&](const Candidate& candidate) { return std::abs(candidate.score - wish); };
    std::ranges::sort(candidates, {}, distance);
    const auto end = std::ranges::find_if(candidates.begin() + 1, candidates.end(),
                                          [&](const auto& candidate) { return distance(candidate) > near * wish; });
    return Find(candidates[std::size_t(Random::Below(int(end - candidates.begin())))].id);
}
