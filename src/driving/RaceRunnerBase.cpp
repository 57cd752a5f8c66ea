#include "driving/RaceRunnerBase.h"

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "foundation/D.h"

RaceRunnerBase::RaceRunnerBase(::CarManager& carManager)
    : _carManager(&carManager), _cts(CancelOnDisposeCts::Create(DestroyToken())) {
    RunInBackground(_cts.Token()).Forget();
}

TimeSpan RaceRunnerBase::TimeTaken() const {
    if (!Started()) return TimeSpan{0};
    const double end = _state == States::InProgress ? Time::Now() : _endTime;
    return std::chrono::duration_cast<TimeSpan>(std::chrono::duration<double>(end - _startTime));
}

void RaceRunnerBase::StartRace() {
    if (Started()) throw std::logic_error("The RacePlayerRunner needs to be in the WaitingToStart state to Start Race");
    _state = States::InProgress;
    _startTime = Time::Now();
}

void RaceRunnerBase::ForfeitRace() {
    if (!Started()) throw std::logic_error("The RacePlayerRunner needs to have started in order to cancel race.");
    _state = States::Forfeit;
    CtsUtility::CancelDisposeAndNullify(_raceCts);
}

Scope RaceRunnerBase::Brake() { return _carManager ? _carManager->HoldBrake() : Scope(); }

Task<> RaceRunnerBase::RunInBackground(CancelToken ct) {
    {
        const auto brake = Brake();
        co_await WaitUntil([this] { return Started(); }, ct);
    }
    if (_state == States::InProgress) co_await Drive(ct);
    const auto brake = Brake();
    co_await WaitUntilCancelled(ct);
}

Task<> RaceRunnerBase::Drive(CancelToken ct) {
    _startTime = Time::Now();
    try {
        co_await RunRace(CtsUtility::CreateLinkedCt(ct, _raceCts));
        _state = States::Finished;
        _endTime = Time::Now();
    } catch (const Cancelled&) {
        ThrowIfCancelled(ct);
    } catch (...) {
        D::Exception();
        _state = States::Forfeit;
    }
    CtsUtility::CancelDisposeAndNullify(_raceCts);
}
