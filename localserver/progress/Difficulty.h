// How hard a player has it, from the latest races: who wins meets faster drivers, who loses, or comes back after a long
// time, slower ones. Contracts add what their difficulty says.
#pragma once
#include "gamedata/activities/ChallengeDefinition.h"
#include "gamedata/carbuild/CarBuild.h"
#include "localserver/progress/ServerNotes.h"
#include "model/metagame/DynamicDifficultyData.h"

class Difficulty {
public:
    static void NoticeRace(ServerNotes& notes, bool won, DateTime now);
    static void NoticeCarPurchase(ServerNotes& notes);

    // Percent by which the opponent should be better than usual, for a contract of that difficulty.
    static float OfOpponent(const ServerNotes& notes, ContractDifficulty difficulty, DateTime now);
    // A challenge's target for a car: between its low and its high one, as the car stands among all.
    static float TargetOf(const ChallengeDefinition& challenge, const CarBuild& build, ContractDifficulty difficulty);

private:
    static const DynamicDifficultyOffsetData& OffsetsOf(ContractDifficulty difficulty);
};
