/*
 * Tests loading with a source whose texts name the notes that they need. Reading a text counts up
 * readings, and making a note from it appends the key to made, so the two steps can be told apart
 * and their order checked. A test begins with an empty made and a source of its own, and ends with
 * the check that no asset is still held.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/assets/Assets.h"
#include "engine/assets/BackgroundLoading.h"
#include "engine/frame/App.h"
#include "engine/tests/PumpUntil.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

std::vector<std::string> made;

class Note final : public Asset {
public:
    std::vector<Asset*> needed;
    ~Note() override {
        // Gives back the holds that LoadNow took, so letting go of "top" lets go of the whole
        // chain below it.
        for (auto* asset : needed) Assets::Release(asset);
    }
};
// "slow" takes its time; any other text is the key of a note that it needs.
const bool KnowsNotes = Assets::RegisterKind("note", [](const std::string& key, std::string text) -> Asset* {
    auto note = MakeOwned<Note>();
    if (text == "slow")
        std::this_thread::sleep_for(std::chrono::milliseconds(15));
    else if (!text.empty())
        note->needed.push_back(&Assets::LoadNow<Note>(text));
    // Comes after LoadNow, so a key is noted once those it needs are made: "bottom", then
    // "middle", then "top".
    made.push_back(key);
    return note.release();
});

class Notes final : public AssetSource {
public:
    std::map<std::string, std::string, std::less<>> texts;
    // Atomic, as Read may run on another thread than the test that waits for the count.
    mutable std::atomic<int> readings = 0;
    std::optional<Found> Read(std::string_view key) const override {
        const auto found = texts.find(key);
        if (found == texts.end()) return std::nullopt;
        ++readings;
        const auto& text = found->second;
        // The last part names what the text needs, so that it can be read before the note is made;
        // "" and "slow" need nothing.
        return Found{"note", text, text.empty() || text == "slow" ? std::vector<std::string>() : std::vector{text}};
    }
    std::vector<std::string> Keys() const override { return {}; }
};

class AssetTests : public testing::Test {
protected:
    void SetUp() override { App::Reset(), Assets::AddSource(notes), made.clear(); }
    void TearDown() override {
        EXPECT_THAT(Assets::HeldKeys(), ElementsAre());
        Assets::RemoveSource(notes.get());
    }
    template<class T>
    void Finish(const Task<T>& task) {
        // Gives up after 2000 frames, so a load that never ends fails the test instead of hanging
        // it.
        for (int i = 0; i < 2000 && !task.IsDone(); ++i) {
            App::Pump();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(task.IsDone());
    }
    std::shared_ptr<Notes> notes = std::make_shared<Notes>();
};

TEST_F(AssetTests, UrgentOnesComeFirstWithinTheFramesShare) {
    for (const char* key : {"a", "b", "c", "d"}) notes->texts[key] = "slow";
    BackgroundLoading::SetPriority(LoadingPriority::Low);
    std::vector<Task<HeldAsset<Note>>> loads;
    // The last argument is the urgency: "c" has 1 and goes first, though it was asked for third.
    for (const char* key : {"a", "b", "c", "d"}) loads.push_back(Assets::Load<Note>(key, {}, key[0] == 'c' ? 1 : 0));
    while (notes->readings < 4) std::this_thread::yield();
    std::this_thread::sleep_for(std::chrono::milliseconds(300));  // the readings reach the main thread
    App::Pump();
    // At low priority one note of 15 ms uses up the frame's share, so the other three have to
    // wait.
    ASSERT_THAT(made, ElementsAre("c"));
    BackgroundLoading::SetPriority(LoadingPriority::High);
    PumpUntil([] { return made.size() == 4; });
    EXPECT_THAT(made, UnorderedElementsAre("c", "a", "b", "d"));  // equal ones as their readings end
    BackgroundLoading::SetPriority(LoadingPriority::Normal);
}

TEST_F(AssetTests, WhatOneNeedsIsReadAheadAndReleasedWithIt) {
    notes->texts = {{"top", "middle"}, {"middle", "bottom"}, {"bottom", ""}};
    // Two loads of the same key share their work: three readings, not six.
    std::optional first(Assets::Load<Note>("top")), second(Assets::Load<Note>("top"));
    Finish(*second);
    EXPECT_THAT(made, ElementsAre("bottom", "middle", "top"));
    EXPECT_EQ(notes->readings, 3);
    HeldAsset<Note> copy = first->Result();
    EXPECT_THAT(copy->References(), ElementsAre("middle"));
    // The copy has a hold of its own, so all three notes stay until it is emptied too.
    first.reset(), second.reset();
    EXPECT_EQ(Assets::HeldKeys().size(), 3u);
    copy = {};
    EXPECT_TRUE(Assets::HeldKeys().empty());
}

// Where nobody sees frames, they are no steps of loading.
TEST_F(AssetTests, OneNeedsNoFrameForEachThatItNeedsWhenHurried) {
    notes->texts = {{"top", "middle"}, {"middle", "bottom"}, {"bottom", ""}};
    BackgroundLoading::Clock = [] { return std::chrono::steady_clock::time_point(); };  // time for all of it
    BackgroundLoading::BeginHurrying();
    const auto top = Assets::Load<Note>("top");
    // This single frame has to bring in the whole chain.
    App::Pump();
    BackgroundLoading::EndHurrying();
    BackgroundLoading::Clock = &std::chrono::steady_clock::now;
    EXPECT_TRUE(top.IsDone());
}

TEST_F(AssetTests, CancelledAndFailedLoadsLeaveNothing) {
    notes->texts = {{"a", ""}, {"circle", "round"}, {"round", "circle"}, {"broken", "nowhere"}};
    CancelSource source;
    const auto cancelled = Assets::Load<Note>("a", source.get_token());
    source.request_stop();
    EXPECT_TRUE(cancelled.WasCancelled());
    const auto broken = Assets::Load<Note>("broken");
    Finish(broken);
    EXPECT_THROW(broken.Result(), AssetError);
    // "nowhere" has no text, so "broken" fails before it is made, and the cancelled "a" isn't made
    // either.
    EXPECT_THAT(made, ElementsAre());
    // "circle" and "round" need each other, so without a refusal LoadNow would call itself without
    // end.
    EXPECT_THROW(Assets::LoadNow<Note>("circle"), AssetError);
}

}  // namespace
