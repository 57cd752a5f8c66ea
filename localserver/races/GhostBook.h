// Drives of races, for others to race against. Of each player the latest one counts, for each race and car.
//
// Who starts a race meets somebody of their own strength: the usual result is the player's own last one, or that of the
// ghost whose car is most like theirs, and the wish is a few percent above or below that. Of the ghosts near the wish
// chance takes one, so that the next try may bring another.
#pragma once
#include <optional>

#include "localserver/storage/Sqlite.h"
#include "model/player/RaceOpponent.h"

struct Ghost {
    Uuid id;
    std::string account;  // none: a driver of the house
    std::string driver;
    Ref<RaceDefinition> race;
    CarBuild build;
    float score = 0, finishedAt = 0;  // seconds since the start
    StartLinePosition side = StartLinePosition::Left;
};

class GhostBook {
public:
    explicit GhostBook(Sqlite& database) : _database(database) {}

    std::string Add(const Ghost& ghost, DateTime now);  // the id of the one whose place it takes, or none
    void Remove(const Uuid& id);
    void RemoveHouseGhosts();

    std::optional<Ghost> Find(const Uuid& id);
    std::optional<Ghost> ChooseOpponent(const Uuid& account, const RaceDefinition& race, const CarBuild& build,
                                        float harderPercent);

private:
    Sqlite& _database;
};
