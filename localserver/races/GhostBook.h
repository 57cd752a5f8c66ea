// Drives of races, for others to race against. Of each player the latest one counts, for each race and car.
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
    float best = 0;  // of the house's: what their car can do there
};

class GhostBook {
public:
    explicit GhostBook(Sqlite& database) : _database(database) {}

    std::string Add(const Ghost& ghost, DateTime now);  // the id of the one whose place it takes, or none
    void Remove(const Uuid& id);
    void RemoveHouseGhosts();
    std::optional<Ghost> Find(const Uuid& id);  // in a car that others can show, else none

    struct Result {
        std::string id;
        float score = 0;
        int rank = 0;  // of the car
    };
    // Those of others that lie around a score.
    std::vector<Result> Near(const Uuid& account, const RaceDefinition& race, float score);

    // As well as the house can drive that car there, or where it does not drive, as well as anybody has.
    std::optional<float> BestOf(const RaceDefinition& race, const CarBuild& build);

private:
    std::optional<float> BestOfPlayers(const RaceDefinition& race);

    Sqlite& _database;
};
