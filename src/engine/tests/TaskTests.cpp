/*
 * Checks in which order and in which frame tasks, waits, cancellations, worker jobs and events
 * run. Most tests start coroutines, step the engine with App::Pump and compare the notes that were
 * collected on the way. The notes show what resumes inside a call and what waits for the next
 * frame.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <thread>

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/tests/PumpUntil.h"

namespace {

// Log entries and the tests' own notes go into one string, so their order can be compared. The
// sink holds a pointer to the fixture and is removed only after App::Reset, so what a reset logs
// is still noted.
class Tasks : public testing::Test {
protected:
    void SetUp() override {
        App::Reset();
        Log::SetConsole(false);
        _sink = Log::AddSink([this](const LogEntry& entry) { Note("logged " + std::string(entry.message)); });
    }
    void TearDown() override {
        App::Reset();
        Log::RemoveSink(_sink);
        Log::SetConsole(true);
    }

public:
    void Note(const std::string& what) { _seen += what + "; "; }
    // Empties the notes, so each expectation sees only what came since the last question.
    std::string Seen() { return std::exchange(_seen, {}); }

private:
    std::string _seen;
    int _sink = 0;
};

TEST_F(Tasks, ScopesAreReleasedAndAwaitedOnEveryPathNewestFirst) {
    // The scopes are released in reverse: the header ends at once, then the outro needs one more
    // frame. The result is therefore there only after the second pump, though the body returns in
    // the first.
    const auto show = [this](CancelToken token) {
        return WithScopes([this, token](AsyncScopes& scopes) -> Task<std::unique_ptr<int>> {
            scopes.Add([this]() -> Task<> {
                Note("outro");
                co_await NextFrame();
                Note("gone");
            });
            scopes.Add([this]() -> Task<> {
                Note("header");
                co_return;
            });
            co_await NextFrame(token);
            co_return std::make_unique<int>(7);
        });
    };
    const auto answer = show({});
    App::Pump();
    EXPECT_EQ(Seen(), "header; outro; ");
    App::Pump();
    EXPECT_EQ(Seen(), "gone; ");
    EXPECT_EQ(*answer.Result(), 7);

    CancelSource source;
    const auto cancelled = show(source.get_token());
    source.request_stop();
    // The stop resumes the waiting body inside request_stop, so the scopes begin to close without
    // a pump. The task counts as cancelled only when the outro's frame has passed.
    EXPECT_EQ(Seen(), "header; outro; ");
    EXPECT_FALSE(cancelled.IsDone());
    App::Pump();
    EXPECT_TRUE(cancelled.WasCancelled());
}

TEST_F(Tasks, AFailureThatNobodyAwaitsIsLoggedAndACancellationIsNot) {
    // The lambda takes itself by value, so the coroutine keeps its own copy when the temporary is
    // gone at the end of the statement.
    [](this auto) -> Task<> {
        co_await NextFrame();
        throw std::runtime_error("no road");
    }()
                         .Forget();
    CancelSource source;
    NextFrame(source.get_token()).Forget();
    source.request_stop();
    App::Pump();
    EXPECT_EQ(Seen(), "logged no road; ");
}

TEST_F(Tasks, ConditionsAreTestedOnceAFrameInOrderAndResumeInline) {
    bool isOpen = false;
    int tests = 0;
    // The comma counts the test before it gives the answer, so two closed frames make two tests.
    WaitUntil([&] { return ++tests, isOpen; }).Forget();
    [](this auto, Tasks* self, bool* isOpen) -> Task<> {
        co_await WaitUntil([isOpen] { return *isOpen; });
        self->Note("first");
        *isOpen = false;
    }(this, &isOpen)
                                                    .Forget();
    // This waits for the same flag but is tested after the first task, which resumes in the middle
    // of the tests and sets the flag back to false.
    [](this auto, Tasks* self, bool* isOpen) -> Task<> {
        co_await WaitUntil([isOpen] { return *isOpen; });
        self->Note("second");
    }(this, &isOpen)
                                                    .Forget();
    EXPECT_EQ(tests, 0) << "the first test comes at the next update, never in the call";
    App::Pump(2);
    EXPECT_EQ(tests, 2);
    isOpen = true;
    App::Pump();
    EXPECT_EQ(Seen(), "first; ") << "the first task closed the door before the second condition was tested";
}

TEST_F(Tasks, CompletionResumesInlineAndAttachEndsOnlyTheWait) {
    const Completion<int> choice;
    CancelSource source;
    // Stopping this token ends only the attached wait. The choice stays open, so TrySet(5) still
    // succeeds and the other task gets its 5.
    const auto attached = Attach(choice.Get(), source.get_token());
    [](this auto, Tasks* self,
       Task<int> task) -> Task<> { self->Note(std::to_string(co_await task)); }(this, choice.Get()).Forget();
    source.request_stop();
    EXPECT_TRUE(attached.WasCancelled());
    // The waiting task resumes inside this call, which puts "5" before "back". A second value is
    // refused.
    EXPECT_TRUE(choice.TrySet(5));
    Note("back");
    EXPECT_FALSE(choice.TrySet(6));
    EXPECT_EQ(Seen(), "5; back; ");
}

TEST_F(Tasks, WorkersHandTheirResultAndFailureToTheMainThread) {
    const auto good = OnWorker([] { return 6 * 7; });
    const auto bad = OnWorker([]() -> int { throw std::runtime_error("full disk"); });
    bad.MarkObserved();
    PumpUntil([&] { return good.IsDone() && bad.IsDone(); });
    EXPECT_EQ(good.Result(), 42);
    EXPECT_EQ(MessageOf(bad.Failure()), "full disk");
}

TEST_F(Tasks, AProgramFreesNothingThatItsWorkersStillUse) {
    // The threadsafe style starts the test program afresh for the child instead of going on in a
    // fork, which would hold only the forking thread.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    static std::atomic<int> begun = 0, ended = 0;
    const auto endWhileOneWorks = [] {
        // Exit handlers run in reverse order of registration, so whatever is registered after this
        // one is torn down first. It turns the exit code into 0 only if the worker's job had ended
        // by then, and into 3 otherwise.
        std::atexit([] { std::_Exit(ended == 1 ? 0 : 3); });
        const auto work = OnWorker([] {
            ++begun;
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            ++ended;
        });
        while (begun == 0) std::this_thread::yield();
        std::exit(1);
    };
    EXPECT_EXIT(endWhileOneWorks(), testing::ExitedWithCode(0), "");
}

TEST_F(Tasks, EventsCallASnapshotOfTheirHandlers) {
    Event<int> event;
    Event<int>::Id second = 0;
    // During the raise this removes the second handler and adds a third. Neither may be called: a
    // removal counts at once, and a new handler has no part in the raise under way. The id is
    // captured by reference because it is assigned only after this handler is added.
    event.Add([&](int value) {
        Note("first " + std::to_string(value));
        event.Remove(second);
        event.Add([&](int) { Note("late"); });
    });
    second = event.Add([&](int) { Note("removed"); });
    const auto next = event.Next();
    event.Raise(3);
    EXPECT_EQ(Seen(), "first 3; ");
    EXPECT_EQ(next.Result(), 3);
}

// Writes its end and that of its tasks into a string of the test, which must outlive it.
class Screen : public Object {
public:
    explicit Screen(std::string& seen) : _seen(seen) {}
    ~Screen() override { _seen += "freed; "; }
    Event<> OnClose;
    Task<> Show() {
        try {
            co_await OnClose.Next();
        } catch (const Cancelled&) {
            _seen += "cancelled; ";
            throw;
        }
    }
    Task<> Linger() {
        co_await NextFrame();
        _seen += "lingered; ";
    }

private:
    std::string& _seen;
};

TEST_F(Tasks, ADestroyedOwnerEndsItsEventsAndStaysInMemoryForItsTasks) {
    std::string seen;
    auto* screen = Object::New<Screen>(seen);
    const Ref<Screen> reference = screen;
    screen->Show().Forget();
    screen->Linger().Forget();
    // The reference turns empty and the wait for OnClose is cancelled within this call. Linger
    // still uses the members after its frame, so the destructor runs only when that task is done.
    screen->Retire();
    EXPECT_FALSE(reference);
    EXPECT_EQ(seen, "cancelled; ");
    App::Pump();
    EXPECT_EQ(seen, "cancelled; lingered; freed; ");
}

}  // namespace
