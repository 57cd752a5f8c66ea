// One race, from its start line to its result. Each kind derives a process, which stands on the root of the race's
// template, beside its way or its markers.
//
//   auto& process = *co_await RaceGameplayProcessFactory::Spawn(race->RaceDefinition, ct);
//   const auto ends = RaceGameplayProcessFactory::DespawnOnDispose(process);
//   const auto result = co_await process.Run(RaceGameplayProcessConfig::Create(client, race, car), ct);
#pragma once
#include <variant>

#include "backend/GameServerClient.h"
#include "cars/CarManager.h"
#include "foundation/Scopes.h"
#include "model/player/Contract.h"
#include "model/player/RaceOpponent.h"

class RaceRunnerBase;
enum class ScoreType;

struct RaceGameplayProcessConfig {
    Ref<::GameServerClient> GameServerClient;
    Ref<::ContractRace> ContractRace;
    RaceOpponent Opponent;  // none is "not found"
    Ref<CarManager> PlayerCar, OpponentCar;

    bool HasOpponent() const { return Opponent.OpponentFound; }

    static RaceGameplayProcessConfig Create(const Ref<::GameServerClient>& gameServerClient,
                                            const Ref<::ContractRace>& contractRace, const Ref<CarManager>& playerCar) {
        return {gameServerClient, contractRace, RaceOpponent::NotFound(), playerCar, nullptr};
    }
    RaceGameplayProcessConfig WithOpponent(RaceOpponent raceOpponent, const Ref<CarManager>& opponentCar) && {
        Opponent = std::move(raceOpponent);
        OpponentCar = opponentCar;
        return std::move(*this);
    }
};

struct NoReplay {};
struct ReplayValid {
    std::shared_ptr<const CarReplay> Replay;  // of the player's drive
};
struct RaceForfeit {
    bool WantsToPlayAgain = false;
};
struct RaceComplete {
    bool DidPlayerWin = false;
    float PlayerScoringValue = 0;  // seconds or points
    TimeSpan PlayerFinishTime{0};
    std::variant<NoReplay, ReplayValid> ReplayResult;
    bool WantsToPlayAgain = false;
};
using RaceResult = std::variant<RaceForfeit, RaceComplete>;

// Whether the result stands when the player has finished.
struct EndWhenPlayerFinishes {};
struct EndWhenAllPlayersFinish {
    std::function<TimeSpan()> RemainingTimeValueProvider;
};
using RaceEndCondition = std::variant<EndWhenPlayerFinishes, EndWhenAllPlayersFinish>;

class RaceGameplayProcessBase : public Component {
public:
    Task<RaceResult> Run(RaceGameplayProcessConfig config, CancelToken ct);
    virtual PosAndRot GetSpawnPoint() const = 0;  // the start line's middle

protected:
    virtual void Setup() {}
    virtual void CleanUp() {}  // on every way out
    virtual Task<RaceResult> RunRace(CancelToken ct) { co_return RaceForfeit{}; }

    // From the player's finish on: the results, the win, what the player wants next. Derived processes end with it.
    Task<RaceResult> RaceEndSequence(Ref<RaceRunnerBase> playerRunner, Ref<RaceRunnerBase> opponentRunner,
                                     ScoreType scoreType, RaceEndCondition endCondition, CancelToken ct);

    RaceGameplayProcessConfig Config;
};

class RaceGameplayProcessFactory {
public:
    static Task<Ref<RaceGameplayProcessBase>> Spawn(Ref<RaceDefinition> raceDefinition, CancelToken ct);
    static void Despawn(RaceGameplayProcessBase& process);
    static RuntimeDisposeCallback DespawnOnDispose(RaceGameplayProcessBase& process);
};
