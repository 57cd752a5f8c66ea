/*
 * Checks what scopes undo, in which order and how often, when they end normally, with an
 * exception, by cancellation or after their object has gone. Panel and Flow are screens that fail
 * on demand while leaving. Steps that wait for a frame go on only when a test calls App::Pump. The
 * fixture resets the app before and after each test, so objects and the playing state don't reach
 * the next one.
 */
#include <gtest/gtest.h>

#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/scene/SceneObject.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/DestroyOnDispose.h"
#include "foundation/ObjectPool.h"
#include "foundation/ScopedSceneObjects.h"

namespace {

class Panel : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    std::vector<std::string> Calls;
    bool OutroFails = false;
    void Awake() override { Calls.push_back("Awake"); }
    Task<> PreDisposeDestroyAsync() override {
        // The wait keeps the panel alive until the next pump, so a test can look at it between the
        // start of its leaving and its end.
        co_await NextFrame();
        if (OutroFails) throw std::runtime_error("outro");
    }
};

class Flow : public Component, public IRuntimeDestroyOnDispose {
public:
    std::function<void()> Leave;
    // Leave has to be set before the flow is disposed of, as calling an empty std::function
    // throws.
    void PreDisposeDestroy() override { Leave(); }
};

class Scopes_ : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
};

TEST_F(Scopes_, UndoOnceAndPassOnByMove) {
    int undone = 0;
    {
        Scope outer;
        {
            Scope inner([&] { ++undone; });
            // The undoing moves to the outer scope, so the end of the inner one runs nothing.
            outer = std::move(inner);
        }
        EXPECT_EQ(undone, 0);
        outer.Dispose();
        EXPECT_EQ(undone, 1);
    }
    EXPECT_EQ(undone, 1);
    {
        // An exception that left a destructor would end the program, so the scope has to keep it
        // in.
        const Scope failing([] { throw std::runtime_error("logged"); });
    }

    App::SetPlaying(false);
    {
        // Outside of play this scope runs neither its set-up nor its clean-up, while the plain
        // callback still runs: 1 + 10 = 11.
        const RuntimeSetupCleanUpScope neither([&] { ++undone; }, [&] { ++undone; });
        const DisposeCallback always([&] { undone += 10; });
    }
    EXPECT_EQ(undone, 11);
}

TEST_F(Scopes_, SwitchBackWhatStillExists) {
    auto& object = SceneObject::Create("Lamp");
    {
        const RuntimeDisableSceneObjectScope off(object);
        EXPECT_FALSE(object.ActiveSelf());
    }
    EXPECT_TRUE(object.ActiveSelf());
    const RuntimeDisableSceneObjectScope off(object);
    // The scope outlives its object here and has to notice at its end that there is nothing left
    // to switch on.
    Destroy(&object);
}

TEST_F(Scopes_, AFailingLeaveStillDestroysAndIsHeardOf) {
    auto& panel = SceneObject::Create("Panel").AddComponent<Panel>();
    panel.OutroFails = true;
    const Ref held = &panel;
    // Leaving has begun but waits for a frame. The pump lets it fail; the panel is destroyed all
    // the same, and the error waits in the task's result.
    const auto end = panel.DisposeAsync();
    EXPECT_TRUE(held);
    App::Pump();
    EXPECT_FALSE(held);
    EXPECT_THROW(end.Result(), std::runtime_error);

    auto& flow = SceneObject::Create("Flow").AddComponent<Flow>();
    flow.Leave = [] { throw std::runtime_error("leave"); };
    const Ref heldFlow = &flow;
    // Without a task the error goes straight to the caller, with the object already destroyed.
    EXPECT_THROW(flow.Dispose(), std::runtime_error);
    EXPECT_FALSE(heldFlow);
}

TEST_F(Scopes_, ScreensEndWithTheScopesThatHoldThem) {
    Ref<Panel> panel;
    const auto run = WithScopes([&](AsyncScopes& scopes) -> Task<> {
        panel = &scopes.Add(SceneObject::Create("Panel").AddComponent<Panel>());
        co_return;
    });
    // The flow itself returned at once, but the panel added to its scopes needs a frame to leave,
    // and the run is done only after that.
    EXPECT_TRUE(panel);
    App::Pump();
    EXPECT_FALSE(panel);
    EXPECT_TRUE(run.IsDone());
}

TEST_F(Scopes_, CopiesAreSetUpBeforeTheyWake) {
    auto& list = SceneObject::Create("List");
    auto& active = SceneObject::Create("Active").AddComponent<Panel>();
    const auto setUp = [](Panel& copy) {
        EXPECT_TRUE(copy.Calls.empty());
        copy.Calls.push_back("SetUp");
    };
    // The original woke when it was added. Its record is emptied so that no entry of it can pass
    // for one of the copy.
    active.Calls.clear();
    const auto& copy = InstancingStage::Instantiate(active, &list, false, {setUp});
    EXPECT_EQ(copy.Calls, (std::vector<std::string>{"SetUp", "Awake"}));
    EXPECT_EQ(copy.Owner().Parent(), &list);
    EXPECT_EQ(InstancingStage::Instantiate(active).Owner().Parent(), nullptr);

    auto& row = SceneObject::Create("Row", &list);
    row.SetActive(false);
    auto& rowPanel = row.AddComponent<Panel>();
    // A plain copy of an inactive row stays inactive. The template call below makes one that
    // wakes, next to the row under the same parent, and leaves the row itself switched off.
    EXPECT_FALSE(InstancingStage::Instantiate(rowPanel).Owner().ActiveSelf());
    const auto& shown = InstancingStage::InstantiateUiTemplate(rowPanel, {setUp});
    EXPECT_EQ(shown.Calls, (std::vector<std::string>{"SetUp", "Awake"}));
    EXPECT_EQ(shown.Owner().Parent(), &list);
    EXPECT_FALSE(row.ActiveSelf());

    const int before = int(InstancingStage::GetStageRoot().Children().size());
    // When the set-up throws, the unfinished copy must not stay behind on the stage, so its
    // children are counted before and after.
    EXPECT_THROW(InstancingStage::Instantiate<Panel>(active, [](Panel&) { throw std::runtime_error("set-up"); }),
                 std::runtime_error);
    EXPECT_EQ(InstancingStage::GetStageRoot().Children().size(), before);
}

TEST_F(Scopes_, AFlowsObjectsGoInOrderWhateverFails) {
    std::vector<std::string> order;
    Ref<SceneObject> x, y;
    {
        ScopedSceneObjects scoped;
        x = scoped.Create([] { return &SceneObject::Create("X"); }, {[&](SceneObject&) { order.push_back("A"); }});
        y = scoped.Create([] { return &SceneObject::Create("Y"); }, {[&](SceneObject&) {
                              order.push_back("B");
                              throw std::runtime_error("clean-up");
                          }});
        scoped.Add(Scope([&] { order.push_back("disposable"); }));
        // A factory may return nothing; the null is passed on and adds nothing to the order.
        EXPECT_EQ(scoped.Create([]() -> SceneObject* { return nullptr; }), nullptr);
        // Called by hand, as the error couldn't be caught from the destructor. Disposing again at
        // the end of the block must not repeat any entry.
        EXPECT_THROW(scoped.Dispose(), std::runtime_error);
    }
    // Objects go first, the newest before the older, and added scopes after them. The exception
    // from B stops neither A nor the rest.
    EXPECT_EQ(order, (std::vector<std::string>{"B", "A", "disposable"}));
    EXPECT_FALSE(x || y);
}

TEST_F(Scopes_, CancelWhatTheyStarted) {
    auto parent = CancelOnDisposeCts::Create();
    CancelToken token;
    {
        auto child = CancelOnDisposeCts::Create(parent.Token());
        token = child.Token();
        EXPECT_FALSE(token.stop_requested());
    }
    // Cancelling runs downwards only: the end of the child cancels its own token and leaves the
    // parent untouched.
    EXPECT_TRUE(token.stop_requested());
    EXPECT_FALSE(parent.IsCancelRequested());

    // The cancelled flow ends its own scope inside the call.
    const auto flow = [](CancelToken ct) -> Task<> {
        // The token comes in as a parameter, because a coroutine keeps its parameters but not the
        // captures of a lambda that is already gone.
        const auto work = CancelOnDisposeCts::Create(ct);
        co_await WaitUntilCancelled(work.Token());
    }(parent.Token());
    parent.Cancel();
    // No pump is needed: the waiting flow goes on and finishes within Cancel.
    EXPECT_TRUE(flow.IsDone());

    CancelOnDisposeCts field;
    token = CtsUtility::CreateCt(field);
    CtsUtility::CancelDisposeAndNullify(field);
    EXPECT_TRUE(token.stop_requested());
    // A second call finds the field empty and has to do nothing.
    CtsUtility::CancelDisposeAndNullify(field);
}

TEST_F(Scopes_, PoolsGiveBackWhatCameLastAndRefuseTheSameTwice) {
    ObjectPool<int> pool;
    int& first = pool.Get();
    int& second = pool.Get();
    pool.Release(first);
    pool.Release(second);
    pool.Release(first);  // refused
    // Accepting the first one again would make it 3 and later hand the same object to two users.
    EXPECT_EQ(pool.CountInactive(), 2);
    EXPECT_EQ(&pool.Get(), &second);
    EXPECT_EQ(&pool.Get(), &first);
    EXPECT_EQ(pool.CountAll(), 2);

    {
        // The list goes back to the pool at the end of this statement, and the next to get one
        // must not find the 7.
        ListPool<int>::Get()->push_back(7);
    }
    EXPECT_TRUE(ListPool<int>::Get()->empty());
    EXPECT_EQ(*ArrayPoolExact<int>::Get(3), (std::vector{0, 0, 0}));
}

}  // namespace
