/*
 * Checks the music player by what OnTrackChanged reports. Make builds a player from JSON and
 * writes each reported name into heard, with "silence" for a null track; Hear empties that text,
 * pumps frames and returns what came in between.
 */
#include "world/sound/MusicPlayer.h"

#include <gtest/gtest.h>

#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/tests/PumpUntil.h"
#include "gamedata/tests/TestDatabase.h"

namespace {

// Two tracks of ten seconds.
class TheMusic : public testing::Test {
protected:
    void SetUp() override {
        App::Reset();
        for (const char* key : {"test/a", "test/b"})
            Assets::Add(key, Object::New<AudioClip>(AudioSamples{1, 48000, std::vector<std::int16_t>(480000)}));
    }
    void TearDown() override {
        // The app is reset first, while the template and the assets that the player uses still
        // exist.
        App::Reset();
        _template.reset();
        for (const char* key : {"test/tracks", "test/a", "test/b"}) Assets::Remove(key);
    }
    MusicPlayer& Make(const std::string& tracks) {
        Assets::Add("test/tracks",
                    DataAsset::Read("test/tracks", R"({ "type": "TrackList", "Tracks": [)" + tracks + "] }"));
        // At a rate of 10 a full fade takes a tenth of a second, or six frames at 60 a second, so
        // short pumps are enough.
        _template.reset(Template::Read("test/player", R"({
            "name": "Music", "AudioSource": {},
            "MusicPlayer": { "TrackList": "test/tracks", "AudioSource": ".", "VolumeChangeRate": 10 }
        })"));
        auto& player = InstantiateAsset<MusicPlayer>(*_template);
        player.OnTrackChanged.Add([this](const Track* track) { heard += (track ? track->Name : "silence") + " "; });
        return player;
    }
    std::string Hear(int frames) {
        heard.clear();
        App::Pump(frames);
        return heard;
    }
    const LogLines log;
    std::string heard;

private:
    Owned<Template> _template;
};

TEST_F(TheMusic, GoesOnUntilItIsStopped) {
    auto& player = Make(R"({ "Name": "A", "Audio": "test/a" }, { "Name": "B", "Audio": "test/b" })");
    player.NextSong();  // nothing plays
    EXPECT_EQ(Hear(30), "");
    player.StartMusic();
    const auto first = Hear(6);
    // The order is shuffled, so either track may come first.
    ASSERT_TRUE(first == "A " || first == "B ") << first;
    player.NextSong(), player.NextSong();
    // With two tracks a second step would bring the first one back.
    EXPECT_EQ(Hear(12), first == "A " ? "B " : "A ");  // both in one frame are one
    player.StopMusic();
    EXPECT_EQ(Hear(30), "silence ");
    EXPECT_FALSE(player.CurrentTrack());
}

TEST_F(TheMusic, PassesOverWhatIsMissing) {
    auto& player = Make(R"({ "Name": "A", "Audio": "test/a" }, { "Name": "Lost", "Audio": "test/lost" })");
    player.StartMusic();
    // If the missing track comes first, the other follows only after the pause for a failure, so
    // the test waits for it and counts no frames.
    PumpUntil([&] { return !heard.empty(); });
    App::Pump(60 * 8);
    EXPECT_TRUE(heard.starts_with("A "));
    EXPECT_FALSE(heard.contains("Lost"));
    EXPECT_LE(std::ranges::count_if(log.lines, [](const auto& line) { return line.contains("test/lost"); }), 2);
}

TEST_F(TheMusic, IsSilentWithoutTracks) {
    auto& player = Make("");
    // StartMusic turns back at the empty list before it queues anything.
    player.StartMusic();
    EXPECT_EQ(Hear(30), "");
    EXPECT_FALSE(player.IsPlaying());
}

}  // namespace
