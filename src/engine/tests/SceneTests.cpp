/*
 * Drives scene objects and their components frame by frame with App::Pump and compares what
 * happened with a written journal. Noter adds its label and the callback's name to Seen, and
 * TakeSeen hands that text over, so a check sees what was noted since the last one. The fixture
 * resets App before and after each test, which keeps objects and time scale from reaching the
 * next.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/scene/Scenes.h"

namespace {

std::string Seen;
// Leaves an empty string behind, so two checks in a row never see the same callback twice.
std::string TakeSeen() { return std::exchange(Seen, {}); }

class Noter : public Component {
public:
    std::string Label = "a";
    Ref<Noter> Other;
    Ref<SceneObject> Outside;
    std::vector<Ref<SceneObject>> Parts;
    void Awake() override { Note("awake"); }
    void OnEnable() override { Note("enable"); }
    void Start() override { Note("start"); }
    void Update() override { Note("update"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    FIELDS(Noter, Label, Other, Outside, Parts)

private:
    void Note(const std::string& what) { Seen += Label + " " + what + "; "; }
};
REGISTER_TYPE(Noter);

class SceneObjects : public testing::Test {
protected:
    // Seen is emptied after the reset, so whatever a leftover Noter writes during it stays out of
    // the test.
    void SetUp() override { App::Reset(), Seen.clear(); }
    void TearDown() override { App::Reset(); }
};

TEST_F(SceneObjects, CallbacksComeInOrderAndPair) {
    auto& object = SceneObject::Create("car");
    object.SetActive(false);
    auto& noter = object.AddComponent<Noter>();
    EXPECT_EQ(TakeSeen(), "") << "nothing wakes while inactive";
    object.SetActive(true);
    EXPECT_EQ(TakeSeen(), "a awake; a enable; ");
    // Start runs once, ahead of the first update, so two frames give one start and two updates.
    App::Pump(2);
    EXPECT_EQ(TakeSeen(), "a start; a update; a update; ");
    // The component stays disabled by itself, so switching its object off and on afterwards adds
    // nothing to the single "disable".
    noter.SetEnabled(false);
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(TakeSeen(), "a disable; ");
    // Both are taken before Destroy, since noter must not be touched afterwards; they have to tell
    // on their own that it is gone.
    const Ref<Noter> reference = &noter;
    const auto token = noter.DestroyToken();
    Destroy(&object);
    EXPECT_EQ(TakeSeen(), "a destroy; ");
    EXPECT_FALSE(reference);
    EXPECT_TRUE(token.stop_requested());
    EXPECT_EQ(Scenes::FindFirst<Noter>(true), nullptr);
}

class Tidy : public Component {
public:
    Ref<SceneObject> Made;
    void OnDisable() override { Destroy(Made.Get()); }
};

TEST_F(SceneObjects, WhatAParentDestroysWhileGoingToSleepIsToldToSleepFirst) {
    auto& object = SceneObject::Create("way");
    auto& tidy = object.AddComponent<Tidy>();
    // The line can be destroyed in two ways, as a child of the object and by Tidy in the middle of
    // that destruction. Still one disable and one destroy are expected, in that order.
    tidy.Made = &SceneObject::Create("line", &object);
    tidy.Made->AddComponent<Noter>();
    TakeSeen();
    Destroy(&object);
    EXPECT_EQ(TakeSeen(), "a disable; a destroy; ");
}

TEST_F(SceneObjects, ACopyPointsIntoItselfAndWakesUnderAnActiveParent) {
    auto& outside = SceneObject::Create("outside");
    auto& original = SceneObject::CreateDormant("template");
    auto& child = SceneObject::Create("child", &original);
    auto& parentNoter = original.AddComponent<Noter>();
    auto& childNoter = child.AddComponent<Noter>();
    // Covers a reference into the copied tree, one out of it, and a list that mixes both.
    parentNoter.Other = &childNoter;
    parentNoter.Outside = &outside;
    parentNoter.Parts = {&child, &outside};
    childNoter.Label = "b";
    EXPECT_EQ(TakeSeen(), "") << "templates never wake";

    auto& stage = SceneObject::Create("stage");
    // An inactive stage keeps the copy asleep, so its label can still be changed before Awake
    // runs.
    stage.SetActive(false);
    auto& copy = Instantiate(parentNoter, &stage);
    EXPECT_EQ(copy.Other.Get(), copy.Owner().FindChild("child")->GetComponent<Noter>());
    EXPECT_EQ(copy.Outside.Get(), &outside);
    ASSERT_EQ(copy.Parts.size(), 2u);
    EXPECT_EQ(copy.Parts[0].Get(), copy.Owner().FindChild("child"));
    copy.Label = "set up";
    EXPECT_EQ(TakeSeen(), "");
    // Leaving the inactive stage wakes the copy: parent first, then child, each enabled right
    // after its own Awake.
    copy.Owner().SetParent(nullptr);
    EXPECT_EQ(TakeSeen(), "set up awake; set up enable; b awake; b enable; ");
    Destroy(&original);
}

TEST_F(SceneObjects, PosesFollowTheHierarchy) {
    auto& parent = SceneObject::Create("parent");
    parent.SetPose({{10, 0, 0}, FromEuler({0, 90, 0})});
    auto& child = SceneObject::Create("child", &parent);
    child.SetLocalPosition({0, 0, 2});
    // The parent's quarter turn about y carries the child's local z onto world x, so 10 + 2 = 12.
    EXPECT_NEAR(child.Position().x, 12, 1e-5);
    child.SetParent(nullptr);
    EXPECT_NEAR(child.Position().x, 12, 1e-5);
    // With false the local values stay and the world position changes. Detached, the child had z
    // near 0, so x falls from 12 to about 10.
    child.SetParent(&parent, false);
    EXPECT_NEAR(child.Position().x, 10 + child.LocalPosition().z, 1e-4);
}

TEST_F(SceneObjects, ObjectsKeptAcrossScenesOutliveThem) {
    const Ref<SceneObject> plain = &SceneObject::Create("plain");
    const Ref<SceneObject> kept = &SceneObject::Create("kept");
    kept->KeepAcrossScenes();
    auto& child = SceneObject::Create("child", kept.Get());
    child.SetParent(nullptr);
    const Ref<SceneObject> released = &child;
    Scenes::UnloadAll();
    EXPECT_FALSE(plain);
    EXPECT_TRUE(kept);
    EXPECT_TRUE(released) << "what leaves a kept object for the top level stays kept";
}

class Stepper : public Component {
public:
    int steps = 0;
    void FixedUpdate() override {
        ++steps;
        EXPECT_FLOAT_EQ(Time::DeltaTime(), 1.0f / 60);
    }
};

TEST_F(SceneObjects, FixedStepsFollowGameTime) {
    auto& stepper = SceneObject::Create("stepper").AddComponent<Stepper>();
    // At scale 1 a frame gives one step, so 600. At scale 10 four frames give 40 more, 640 in all,
    // and at scale 0 none are added.
    App::Pump(600);
    EXPECT_EQ(stepper.steps, 600);
    Time::SetScale(10);
    App::Pump(4);
    EXPECT_EQ(stepper.steps, 640);
    Time::SetScale(0);
    App::Pump(10);
    EXPECT_EQ(stepper.steps, 640);
}

class Faulty : public Component {
public:
    int updates = 0;
    void Update() override {
        // Counted before the throw, so failed runs count too.
        ++updates;
        throw std::runtime_error("flat tyre");
    }
};

TEST_F(SceneObjects, AFailingCallbackIsLoggedAndRunsAgainWithTheOthers) {
    auto& faulty = SceneObject::Create("faulty").AddComponent<Faulty>();
    SceneObject::Create("noter").AddComponent<Noter>();
    int logged = 0;
    Log::SetConsole(false);
    const int sink = Log::AddSink([&](const LogEntry& entry) { logged += entry.level == LogLevel::Exception; });
    App::Pump(2);
    // The sink writes to a local variable and has to go before that does.
    Log::RemoveSink(sink);
    Log::SetConsole(true);
    EXPECT_EQ(faulty.updates, 2);
    EXPECT_EQ(logged, 2);
    EXPECT_EQ(TakeSeen(), "a awake; a enable; a start; a update; a update; ");
}

// Nothing may stay behind, whatever is created, waited for, cancelled and destroyed.
TEST_F(SceneObjects, TenThousandFramesLeaveNothingBehind) {
    CancelSource source;
    for (int frame = 0; frame < 10000; ++frame) {
        auto& object = SceneObject::Create("short-lived");
        auto& noter = object.AddComponent<Noter>();
        NextFrame(noter.DestroyToken()).Forget();
        WaitUntil([] { return false; }, source.get_token()).Forget();
        // Stops the old source before replacing it, or its waits could never end, as their
        // condition is always false. Frames 1, 2 and 3 share a source that frame 3 stops.
        if (frame % 3 == 0) source = (source.request_stop(), CancelSource{});
        App::Pump();
        Destroy(&object);
        Seen.clear();
    }
    source.request_stop();
    // Gives cancelled waits and destroyed objects frames in which to leave before they are
    // counted.
    App::Pump(2);
    EXPECT_EQ(FramePoint::Update.WaitCount(), 0u);
    EXPECT_TRUE(Scenes::FindAll<Component>(true).empty());
}

}  // namespace
