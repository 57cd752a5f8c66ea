// What the tricks of a car have in common. A one-shot trick happens at one moment. An ongoing one adds up points while
// it lasts and ends completed, or cancelled by a crash.
//
// A trick that is noticed is raised as an event and counts when the event comes back: so replays have the same ones.
#pragma once
#include <optional>

#include "cars/tricks/ICarTrickSimulator.h"
#include "engine/scene/Component.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/tricks/TrickTypes.h"

class TrickSimulator : public Component, public ICarTrickSimulator, public ICarEventHandler {
public:
    void GetTrickStates(std::vector<TrickState>& output) const override;
    void ClearCompletedTrickStates() override { _completedTrickStates.clear(); }

protected:
    virtual TrickDefinition& Definition() const = 0;
    void Log(std::string_view what) const;
    bool IsOwn(const TrickState& state) const;  // by the ids of their definitions
    static bool IsEnded(const TrickState& state) {
        return state.Phase == TrickPhase::Completed || state.Phase == TrickPhase::Cancelled;
    }
    static int NewInstanceId();

    // Touching one of the layers that end tricks, and long enough after it.
    static bool HasCollided(const CarSimulatorState& state, const TrickCollisionCancellationSettings& settings);
    static bool IsCooledDown(const CarSimulatorState& state, const TrickCollisionCancellationSettings& settings);

    std::vector<TrickState> _completedTrickStates;  // in this step
};

class OneShotTrickSimulator : public TrickSimulator {
public:
    struct Trigger {
        float Score = 0;
        float Quality = 1;
    };

    void GenerateCarEvents(ICarEventRaiser& eventRaiser, const CarSimulatorState& carSimulatorState) override;
    void ProcessCarEvent(const CarEvent* carEvent) override;
    void Simulate(const CarSimulatorState&) override {}
    float CalculatePointsForNitroGain() const override;
    void SetTrickStates(const std::vector<TrickState>& states) override;

protected:
    // May remember what it saw; asked only while the car is driven live.
    virtual std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& carSimulatorState) = 0;
    virtual void OnTrickWillBeTriggered() {}
};

class OngoingTrickSimulator : public TrickSimulator {
public:
    void GenerateCarEvents(ICarEventRaiser& eventRaiser, const CarSimulatorState& carSimulatorState) override;
    void ProcessCarEvent(const CarEvent* carEvent) override;
    void Simulate(const CarSimulatorState& carSimulatorState) override;
    float CalculatePointsForNitroGain() const override { return _pointsForNitro; }
    void GetTrickStates(std::vector<TrickState>& output) const override;
    void SetTrickStates(const std::vector<TrickState>& states) override;

    const TrickState& GetActiveTrickState() const { return _activeTrickState; }
    bool IsOngoing() const { return _activeTrickState.Phase == TrickPhase::Ongoing; }
    void ResetActiveTrickState() { _activeTrickState = {NewInstanceId(), &Definition()}; }

protected:
    virtual bool ShouldTrickActivate(const CarSimulatorState& carSimulatorState) = 0;
    // Whether it was a success; nothing while it goes on.
    virtual std::optional<bool> ShouldTrickDeactivate(const CarSimulatorState& carSimulatorState) = 0;
    virtual void OnTrickWillDeactivate() {}
    virtual float CalculatePointGainPerSecond(const CarSimulatorState& carSimulatorState) const = 0;
    virtual float CalculateQuality(const CarSimulatorState& carSimulatorState) const = 0;

private:
    TrickState _activeTrickState;
    float _pointsForNitro = 0;
};

// Adds the trick's definition: the one on the car, else the game's.
template<class Simulator, class T>
class TrickSimulatorOf : public Simulator {
public:
    mutable Ref<T> TrickDefinition;
    T& Trick() const {
        if (!TrickDefinition) TrickDefinition = &GameDatabase::First<T>();
        return *TrickDefinition;
    }

protected:
    ::TrickDefinition& Definition() const override { return Trick(); }
};
template<class T>
using OneShotTrickSimulatorBase = TrickSimulatorOf<OneShotTrickSimulator, T>;
template<class T>
using OngoingTrickSimulatorBase = TrickSimulatorOf<OngoingTrickSimulator, T>;
