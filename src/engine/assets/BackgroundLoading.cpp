#include "engine/assets/BackgroundLoading.h"

#include <algorithm>
#include <chrono>
#include <vector>

namespace {

// Who waits for a turn: the most urgent first, and in their order.
class Queue {
public:
    Task<> Enter(int urgency) {
        const auto place = std::ranges::find_if(_waiting, [&](const auto& other) { return other.urgency < urgency; });
        return _waiting.insert(place, {urgency, {}})->turn.Get();
    }
    bool LetOneIn() {
        if (_waiting.empty()) return false;
        const auto first = _waiting.front().turn;
        _waiting.erase(_waiting.begin());
        first.TrySet();
        return true;
    }
    void CancelAll() {
        for (const auto& waiting : std::exchange(_waiting, {})) waiting.turn.TryCancel();
    }

private:
    struct Waiting {
        int urgency;
        Completion<> turn;
    };
    std::vector<Waiting> _waiting;
};

constexpr int MostReadings = 4;  // more at once only get into each other's way

struct State {
    Queue readings, makings;
    int running = 0;
    LoadingPriority priority = LoadingPriority::Normal;
};
State& TheState() {
    static auto& state = *new State;
    return state;
}

}  // namespace

LoadingPriority BackgroundLoading::Priority() { return TheState().priority; }
void BackgroundLoading::SetPriority(LoadingPriority priority) { TheState().priority = priority; }

Task<AssetSource::Found> BackgroundLoading::Read(std::function<Task<AssetSource::Found>()> begin, int urgency) {
    auto& state = TheState();
    if (state.running >= MostReadings) co_await state.readings.Enter(urgency);
    ++state.running;
    const auto reading = begin();
    co_await reading.Ended();
    --state.running;
    state.readings.LetOneIn();
    co_return co_await reading;
}

Task<> BackgroundLoading::Turn(int urgency) { return TheState().makings.Enter(urgency); }

void BackgroundLoading::RunFrame() {
    using namespace std::chrono;
    constexpr milliseconds shares[] = {2ms, 4ms, 10ms, 50ms};
    const auto end = steady_clock::now() + shares[int(TheState().priority)];
    while (TheState().makings.LetOneIn() && steady_clock::now() < end) {
    }
}

void BackgroundLoading::CancelAll() {
    TheState().readings.CancelAll();
    TheState().makings.CancelAll();
}
