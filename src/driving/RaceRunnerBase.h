// Drives one car through one race: the player's runner hands over the wheel and records, the opponent's plays its
// ghost. From its first moment to its start, and from its end to its disposal, the car stands braked.
//
// Each kind of race derives one of both and gives it the drive. They are held by the race, which disposes them.
#pragma once
#include "cars/CarManager.h"
#include "cars/replay/CarReplay.h"

class RaceRunnerBase : public Object {
public:
    enum class States { WaitingToStart, InProgress, Finished, Forfeit };

    ~RaceRunnerBase() override;
    virtual void Dispose();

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
    virtual Task<> RunRace(CancelToken ct) = 0;  // ends when the course is complete

private:
    Task<> RunInBackground(CancelToken ct);

    Ref<::CarManager> _carManager;
    std::stop_source _cts;
    std::optional<std::stop_source> _raceCts;  // of the running drive
    float _startTime = 0, _endTime = 0;        // of the game's clock
    States _state = States::WaitingToStart;
};
