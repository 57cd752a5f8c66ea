#include <gtest/gtest.h>

#include "cars/sound/AudioSourceRandomizer.h"
#include "cars/sound/BlendedAudioSource.h"
#include "engine/frame/App.h"
#include "engine/scene/SceneObject.h"

namespace {

class SoundParts : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
    static Owned<AudioClip> Clip(float seconds = 1) {
        return MakeOwned<AudioClip>(
            AudioSamples{1, 48000, std::vector<std::int16_t>(std::size_t(seconds * 48000), 1000)});
    }
};

TEST_F(SoundParts, AClipComesOnceInAFifthOfASecondWhoeverAsks) {
    const auto clip = Clip(0.01f);
    std::vector<AudioSourceRandomizer*> both;
    for (int i = 0; i < 2; ++i) {
        auto& object = SceneObject::Create("impact");
        auto& randomizer = object.AddComponent<AudioSourceRandomizer>();
        randomizer._target = &object.AddComponent<AudioSource>();
        randomizer._sounds = {{clip.get(), 1}};
        both.push_back(&randomizer);
    }
    both[0]->TriggerSound();
    both[1]->TriggerSound();
    EXPECT_TRUE(both[0]->_target->IsPlaying());
    EXPECT_FALSE(both[1]->_target->IsPlaying());
    App::Pump(13);
    both[1]->TriggerSound();
    EXPECT_TRUE(both[1]->_target->IsPlaying());
}

TEST_F(SoundParts, EachLoopOfABlendHasItsZone) {
    BlendedAudioSource::Entry entry;
    entry.PitchEnd = 2;
    const std::pair<float, std::pair<float, float>> cases[] = {
        {30, {0, 1}}, {35, {0, 1}}, {40, {0.5f, 1 + 1 / 6.0f}}, {50, {1, 1.5f}}, {64.9f, {0.03f, 2}}, {70, {0, 2}}};
    for (const auto& [input, wanted] : cases) {
        EXPECT_NEAR(entry.EvaluateVolume(Percent::OfTotal(input, 100)), wanted.first, 0.01f) << input;
        EXPECT_NEAR(entry.EvaluatePitch(Percent::OfTotal(input, 100)), wanted.second, 0.01f) << input;
    }

    const auto low = Clip(), high = Clip();
    auto& object = SceneObject::Create("engine");
    object.SetActive(false);
    auto& blend = object.AddComponent<BlendedAudioSource>();
    blend._audioSourceTemplate = &SceneObject::Create("template", &object).AddComponent<AudioSource>();
    entry.AudioClip = low.get();
    blend._entries = {entry, entry};
    blend._entries[1].AudioClip = high.get();
    blend.Input = Percent::OfTotal(50, 100);
    object.SetActive(true);
    App::Pump();
    const auto sources = object.GetAllInChildren<AudioSource>();
    ASSERT_EQ(sources.size(), 2u);
    for (const auto* source : sources) {
        EXPECT_TRUE(source->IsPlaying());
        EXPECT_FLOAT_EQ(source->Volume, 0.5f) << "equally loud clips share the volume";
    }
    blend.Input = Percent::OfTotal(90, 100);
    App::Pump(2);
    EXPECT_FALSE(sources[0]->IsPlaying());
}

}  // namespace
