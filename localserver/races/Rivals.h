// Who waits for a player in a race: somebody whom they beat seven times of ten, by a little.
//
// One number says how well somebody drives, in all races and cars (see RaceScore). Of a player's latest drives the
// server keeps it, whatever the course was. Wanted is what was reached in eight of ten of them, changed by how hard the
// contract is. The ghost nearest to that waits, at best in a car like the player's, and who has just won comes again.
#pragma once
#include "gamedata/contracts/StaticContractBlueprint.h"
#include "localserver/progress/ServerNotes.h"
#include "localserver/races/GhostBook.h"
#include "model/RaceScore.h"

class Rivals {
public:
    explicit Rivals(GhostBook& ghosts) : _ghosts(ghosts) {}

    // For an entry of these notes. None where nobody has driven there.
    std::optional<Ghost> Choose(const Uuid& account, const ServerNotes& notes, RaceEntry& entry, const CarBuild& build,
                                ContractDifficulty difficulty, DateTime now);

    struct Outcome {
        bool hasWon = false, hasGivenUp = false;
        std::optional<float> score;  // older games don't tell it
    };
    void Notice(ServerNotes& notes, RaceEntry& entry, const CarBuild& build, const Outcome& outcome, DateTime now);

    // What the player reaches in eight drives of ten.
    static float StrengthOf(const ServerNotes& notes, ScoreType type);

private:
    std::optional<float> Reached(const RaceEntry& entry, const CarBuild& build, const Outcome& outcome);

    GhostBook& _ghosts;
};
