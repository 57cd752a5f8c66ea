// Drives one car through one race: the player's runner hands over the wheel and records, the opponent's plays its
// ghost. From its first moment to its start, and from its end to its disposal, the car stands braked.
//
// Each kind of race derives one of both and gives it the drive. They are held by the race, which disposes them.
#pragma once
#include "cars/CarManager.h"
#include "cars/replay/CarReplay.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/DateTime.h"

class RaceRunnerBase : public Object {
public:
    enum class States { WaitingToStart, InProgress, Finished, Forfeit };

    virtual void Dispose() { _cts.Dispose(); }

    ::CarManager& CarManager() const { return *_carManager; }
    States State() const { return _state; }
    bool Started() const { return _state != States::WaitingToStart; }
    bool Finished() const { return _state == States::Finished || _state == States::Forfeit; }
    TimeSpan TimeTaken() const;
    virtual float ScoringValue() const = 0;  // seconds or points, whatever decides the race
    virtual std::shared_ptr<const CarReplay> GetRecording() const { return nullptr; }
    bool HasRecording() const { return GetRecording() != nullptr; }

    void StartRace();    // once
    void ForfeitRace();  // only after the start; even when it has finished

protected:
    explicit RaceRunnerBase(::CarManager& carManager);
    // Ends when the course is complete. One that fails is logged, and its runner has forfeited.
    virtual Task<> RunRace(CancelToken ct) = 0;

private:
    Task<> RunInBackground(CancelToken ct);
    Task<> Drive(CancelToken ct);
    Scope Brake();

    Ref<::CarManager> _carManager;
    CancelOnDisposeCts _cts, _raceCts;    // of its life, and of the running drive
    double _startTime = 0, _endTime = 0;  // of the game's clock
    States _state = States::WaitingToStart;
};
