#include "engine/tween/Tween.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "engine/core/Event.h"
#include "engine/core/Log.h"

struct Tween::State {
    // Either a change or a call, at its place on the time line of one loop.
    struct Step {
        float start = 0, length = 0;
        std::shared_ptr<Change> change;
        Easing ease;
        std::function<void()> call;
        bool isReversed = false;  // from a nested loop on its way back
        bool isDone = false;      // in this loop
    };
    enum class Phase { Idle, Playing, Paused, Ended };

    std::vector<Step> steps;  // in the order of their starts
    float length = 0;         // of one loop
    float lastStart = 0;      // where Join puts things
    float delay = 0;
    int loops = 1;
    bool isPingPong = false;
    Clock clock = Clock::Unscaled;
    std::optional<Ref<const Object>> target;
    std::vector<std::function<void()>> onComplete;

    Phase phase = Phase::Idle;
    float waited = 0;    // of the delay
    float position = 0;  // in the loop
    int loop = 0;
    bool isLastLoop = false;  // whatever the number of loops says
    Completion<> ended;

    void Insert(Step step) {
        length = std::max(length, step.start + step.length);
        steps.insert(std::ranges::upper_bound(steps, step.start, {}, &Step::start), std::move(step));
    }

    bool GoesBack() const { return isPingPong && loop % 2 == 1; }

    void Rewind() {
        phase = Phase::Idle;
        waited = position = 0;
        loop = 0;
        isLastLoop = false;
        ended = {};
        for (auto& step : steps) {
            step.isDone = false;
            if (step.change) step.change->isBegun = false;
        }
    }

    void End() {
        phase = Phase::Ended;
        ended.TrySet();
    }

    // To a place in the loop. The calls on the way are made at their own time, and any of them may pause, end or
    // restart the tween.
    void MoveTo(float wanted, bool withCallbacks) {
        const bool isBack = GoesBack();
        while (phase == Phase::Playing) {
            Step* next = nullptr;
            const auto consider = [&](Step& step) {
                const float at = isBack ? length - step.start : step.start;
                if (!next && step.call && !step.isDone && at <= wanted) next = &step;
            };
            if (isBack)
                for (auto& step : steps | std::views::reverse) consider(step);
            else
                for (auto& step : steps) consider(step);
            Show(next ? (isBack ? length - next->start : next->start) : wanted);
            if (!next) return;
            next->isDone = true;
            if (withCallbacks) std::function(next->call)();
        }
    }

    void Show(float wanted) {
        position = std::max(position, wanted);
        const bool isBack = GoesBack();
        const float time = isBack ? length - position : position;
        const auto show = [&](Step& step) {
            if (!step.change || step.isDone || (isBack ? time > step.start + step.length : time < step.start)) return;
            if (!std::exchange(step.change->isBegun, true)) step.change->Begin();
            float share = step.length > 0 ? std::clamp((time - step.start) / step.length, 0.0f, 1.0f) : isBack ? 0 : 1;
            step.isDone = share == (isBack ? 0 : 1);
            if (step.isReversed) share = 1 - share;
            step.change->Apply(step.ease(share));
        };
        if (isBack)
            for (auto& step : steps | std::views::reverse) show(step);
        else
            for (std::size_t i = 0; i < steps.size(); ++i) show(steps[i]);
    }

    void Advance(float seconds, bool withCallbacks) {
        if (waited < delay) {
            waited += seconds;
            if (waited < delay) return;
            seconds = waited - delay;
        }
        while (phase == Phase::Playing) {
            const float wanted = position + seconds;
            if (wanted < length) {
                MoveTo(wanted, withCallbacks);
                return;
            }
            seconds = wanted - length;
            MoveTo(length, withCallbacks);
            if (phase != Phase::Playing) return;
            if (isLastLoop || length == 0 || (loops >= 0 && loop + 1 >= loops)) {
                End();
                if (withCallbacks)
                    for (const auto& call : std::vector(onComplete)) call();
                return;
            }
            ++loop;
            position = 0;
            for (auto& step : steps) step.isDone = false;
        }
    }

    // Adds what another one holds, each of its loops written out.
    void Take(const State& other, float at) {
        lastStart = at;
        at += other.delay;
        for (int i = 0; i < std::max(1, other.loops); ++i, at += other.length) {
            const bool isBack = other.isPingPong && i % 2 == 1;
            auto taken = other.steps;
            if (isBack) std::ranges::reverse(taken);
            for (auto& step : taken) {
                step.isDone = false;
                if (isBack) {
                    step.start = other.length - step.start - step.length;
                    step.isReversed = !step.isReversed;
                }
                step.start += at;
                Insert(std::move(step));
            }
        }
        length = std::max(length, at);
        for (const auto& call : other.onComplete) Insert({.start = at, .call = call});
    }
};

static auto& Playing() {
    static auto& playing = *new std::vector<Tween>;
    return playing;
}

// ------------------------------------------------------------------------------------------------------------- a tween

Tween Tween::Make(std::shared_ptr<Change> change, float seconds, const Object* target) {
    Tween tween;
    tween._state = std::make_shared<State>();
    if (target) tween._state->target = Ref<const Object>(target);
    tween._state->Insert({.length = std::max(0.0f, seconds), .change = std::move(change)});
    return tween;
}

Tween& Tween::SetEase(const Easing& ease) {
    if (_state)
        for (auto& step : _state->steps) step.ease = ease;
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    if (_state) _state->delay = std::max(0.0f, seconds);
    return *this;
}
Tween& Tween::SetLoops(int count, bool isPingPong) {
    if (_state) _state->loops = count, _state->isPingPong = isPingPong;
    return *this;
}
Tween& Tween::SetClock(Clock clock) {
    if (_state) _state->clock = clock;
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> call) {
    if (_state) _state->onComplete.push_back(std::move(call));
    return *this;
}

void Tween::Play() {
    if (!_state || _state->phase == State::Phase::Playing) return;
    const auto state = _state;
    const bool isNew = state->phase != State::Phase::Paused;
    if (isNew) state->Rewind();
    state->phase = State::Phase::Playing;
    if (std::ranges::find(Playing(), *this) == Playing().end()) Playing().push_back(*this);
    if (!isNew) return;
    // The earliest of several changes of one value decides what shows first.
    for (auto& step : state->steps | std::views::reverse)
        if (step.change) step.change->ShowStart();
}

void Tween::Pause() {
    if (IsPlaying()) _state->phase = State::Phase::Paused;
}

void Tween::Kill() {
    if (IsActive()) _state->End();
}

void Tween::Complete(bool withCallbacks) {
    if (!IsActive()) return;
    const auto state = _state;
    state->phase = State::Phase::Playing;
    state->waited = state->delay;
    state->isLastLoop = state->loops < 0;
    while (state->phase == State::Phase::Playing) state->Advance(state->length, withCallbacks);
}

bool Tween::IsActive() const { return IsPlaying() || (_state && _state->phase == State::Phase::Paused); }
bool Tween::IsPlaying() const { return _state && _state->phase == State::Phase::Playing; }
float Tween::Delay() const { return _state ? _state->delay : 0; }
float Tween::Duration() const {
    if (!_state) return 0;
    return _state->loops < 0 ? std::numeric_limits<float>::infinity()
                             : _state->length * float(std::max(1, _state->loops));
}
float Tween::Elapsed() const { return _state ? float(_state->loop) * _state->length + _state->position : 0; }
float Tween::ElapsedFraction() const {
    const float duration = Duration();
    return duration > 0 ? Elapsed() / duration : _state && _state->phase == State::Phase::Ended ? 1 : 0;
}
Task<> Tween::Ended(CancelToken token) const {
    return IsActive() ? Attach(_state->ended.Get(), std::move(token)) : Finished();
}

// ----------------------------------------------------------------------------------------------------------- sequences

Sequence::Sequence() { _state = std::make_shared<State>(); }

Sequence& Sequence::Append(const Tween& tween) { return Insert(_state->length, tween); }
Sequence& Sequence::Join(const Tween& tween) { return Insert(_state->lastStart, tween); }
Sequence& Sequence::Insert(float seconds, const Tween& tween) {
    if (tween._state) _state->Take(*tween._state, seconds);
    return *this;
}
Sequence& Sequence::AppendInterval(float seconds) {
    _state->lastStart = _state->length;
    _state->length += std::max(0.0f, seconds);
    return *this;
}
Sequence& Sequence::AppendCallback(std::function<void()> call) {
    return InsertCallback(_state->length, std::move(call));
}
Sequence& Sequence::InsertCallback(float seconds, std::function<void()> call) {
    _state->Insert({.start = seconds, .call = std::move(call)});
    return *this;
}

// ----------------------------------------------------------------------------------------------------------- the frame

void Tweens::Update() {
    std::erase_if(Playing(), [](const Tween& tween) { return !tween.IsActive(); });
    for (const Tween& tween : std::vector(Playing())) {
        if (!tween.IsPlaying()) continue;
        auto& state = *tween._state;
        if (state.target && !*state.target) {
            state.End();
            continue;
        }
        try {
            state.Advance(state.clock == Clock::Scaled ? Time::DeltaTime() : Time::UnscaledDeltaTime(), true);
        } catch (...) {
            Log::Exception(std::current_exception());
            state.End();
        }
    }
}

void Tweens::Reset() {
    for (Tween& tween : std::exchange(Playing(), {})) tween.Kill();
}
