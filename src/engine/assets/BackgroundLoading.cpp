/*
 * Spreads loading over frames with two queues, one for readings and one for makings. Read limits
 * how many readings run at once and passes its place on when it ends; Turn only queues, and
 * RunFrame lets those waiters in one by one until the frame's share of time is used up.
 */
#include "engine/assets/BackgroundLoading.h"

#include <algorithm>
#include <thread>
#include <vector>

#include "engine/core/Waits.h"

namespace {

// Who waits for a turn: the most urgent first, and in their order.
class Queue {
public:
    Task<> Enter(int urgency) {
        // Goes before the first one that is less urgent: with 5, 3, 0 waiting, another 3 lands
        // between 3 and 0.
        const auto place = std::ranges::find_if(_waiting, [&](const auto& other) { return other.urgency < urgency; });
        return _waiting.insert(place, {urgency, {}})->turn.Get();
    }
    bool LetOneIn() {
        if (_waiting.empty()) return false;
        const auto first = _waiting.front().turn;
        // Leaves the queue before it is woken, so that whatever it does next finds the queue
        // without it.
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

constexpr int MostReadings = 64;  // enough for all threads until the next frame gives them more

struct State {
    Queue readings, makings;
    // Hurrying is a count, so hurries may overlap, and the set priority returns once each has
    // ended.
    int running = 0, hurrying = 0;
    LoadingPriority priority = LoadingPriority::Normal;
};
State& TheState() {
    static auto& state = *new State;
    return state;
}

}  // namespace

void BackgroundLoading::SetPriority(LoadingPriority priority) { TheState().priority = priority; }
void BackgroundLoading::BeginHurrying() { ++TheState().hurrying; }
void BackgroundLoading::EndHurrying() { --TheState().hurrying; }

Task<AssetSource::Found> BackgroundLoading::Read(std::function<Task<AssetSource::Found>()> begin, int urgency) {
    auto& state = TheState();
    if (state.running >= MostReadings) co_await state.readings.Enter(urgency);
    ++state.running;
    const auto reading = begin();
    co_await reading.Ended();
    // The place is given back before the result is looked at, so a failed reading frees it too.
    --state.running;
    state.readings.LetOneIn();
    co_return co_await reading;
}

Task<> BackgroundLoading::Turn(int urgency) { return TheState().makings.Enter(urgency); }

void BackgroundLoading::RunFrame() {
    using namespace std::chrono;
    constexpr milliseconds shares[] = {2ms, 4ms, 10ms, 50ms};
    auto& state = TheState();
    const auto priority = state.hurrying > 0 ? LoadingPriority::High : state.priority;
    const auto end = Clock() + shares[int(priority)];
    do {
        // The clock is checked only after a turn, so even a making longer than the share gets
        // done, one per frame.
        if (state.makings.LetOneIn()) continue;
        if (priority != LoadingPriority::High || state.running == 0) return;
        // What is being read leads to more. No frame is needed in between.
        std::this_thread::sleep_for(50us);
        // Lets finished readings continue on this thread, which can put new makings into the
        // queue.
        RunPostedActions();
    } while (Clock() < end);
}

void BackgroundLoading::CancelAll() {
    TheState().readings.CancelAll();
    TheState().makings.CancelAll();
}
