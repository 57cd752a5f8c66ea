// A recorded run of somebody else, to race against.
#pragma once
#include "foundation/Uuid.h"
#include "gamedata/activities/RaceDefinition.h"
#include "gamedata/carbuild/CarBuild.h"
#include "model/player/Account.h"

// A declaration is enough, as the replay is only held through a shared_ptr here.
class CarReplay;

enum class StartLinePosition { Left, Right };
ENUM_NAMES(StartLinePosition, Left, Right)
TRAVELS_BY_NAME(StartLinePosition)

struct RaceOpponent {
    // Tells whether the other fields mean anything. It starts as false so that a default-made
    // value is already the answer of NotFound.
    bool OpponentFound = false;
    Uuid RaceReplayId;
    std::shared_ptr<::Account> Account;
    Ref<::RaceDefinition> RaceDefinition;
    // Optional because without an opponent there is no build to hold.
    std::optional<::CarBuild> CarBuild;
    ::StartLinePosition StartLinePosition = ::StartLinePosition::Right;
    TimeSpan FinishLineCrossedAt{0};  // since the start
    float ScoringValue = 0;
    std::shared_ptr<const CarReplay> Replay;

    static RaceOpponent Found(Uuid raceReplayId, std::shared_ptr<::Account> account, Ref<::RaceDefinition> race,
                              ::CarBuild carBuild, ::StartLinePosition startLinePosition, float scoringValue,
                              TimeSpan finishLineCrossedAt, std::shared_ptr<const CarReplay> replay) {
        // This is aggregate initialisation, so the values must follow the order in which the
        // fields are declared. The finish time comes before the scoring value there, although the
        // parameters have them the other way round.
        return {true,
                std::move(raceReplayId),
                std::move(account),
                race,
                std::move(carBuild),
                startLinePosition,
                finishLineCrossedAt,
                scoringValue,
                std::move(replay)};
    }
    static RaceOpponent NotFound() { return {}; }
};
