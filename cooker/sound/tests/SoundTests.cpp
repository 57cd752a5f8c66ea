#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "cars/sound/BlendedAudioSource.h"
#include "cooker/sound/EngineSound.h"
#include "cooker/sound/MusicRecipe.h"
#include "cooker/sound/Signal.h"
#include "cooker/sound/SoundRecipe.h"
#include "engine/assets/Content.h"
#include "engine/audio/AudioReader.h"
#include "engine/audio/Loudness.h"
#include "engine/audio/VorbisFile.h"

namespace {

using namespace cook;

// How strong one frequency is in the samples, from 0 to about 1.
float Strength(const AudioSamples& samples, float hertz) {
    double real = 0, imaginary = 0;
    for (std::size_t i = 0; i < samples.data.size(); ++i) {
        const double angle = 2 * std::numbers::pi * hertz * double(i) / samples.rate;
        real += samples.data[i] * std::cos(angle);
        imaginary += samples.data[i] * std::sin(angle);
    }
    return float(std::hypot(real, imaginary) * 2 / double(samples.data.size()) / 32768);
}

int LargestStep(const AudioSamples& samples) {
    int largest = 0;
    for (std::size_t i = 1; i < samples.data.size(); ++i)
        largest = std::max(largest, std::abs(samples.data[i] - samples.data[i - 1]));
    return largest;
}

TEST(Sounds, ARecipeGivesItsToneLevelAndASilentEnd) {
    SoundRecipe recipe;
    recipe.Layers = {{.Hold = 0.2f, .Decay = 0.1f, .Pitch = 880}};
    const auto samples = MakeSound(recipe);
    EXPECT_GT(Strength(samples, 880), 0.3f);
    EXPECT_LT(Strength(samples, 660), 0.02f);
    EXPECT_NEAR(*std::ranges::max_element(samples.data), 0.7f * 32767, 400);
    EXPECT_NEAR(samples.data.back(), 0, 10);
    EXPECT_EQ(MakeSound(recipe).data, samples.data);
}

TEST(Sounds, RepeatsStrayFromTheirMomentsWhereTheyAreToldTo) {
    const auto waits = [](float scatter) {  // samples from click to click
        SoundRecipe recipe;
        recipe.Layers = {{.Attack = 0, .Decay = 0.01f, .Pitch = 2000, .Times = 12, .Every = 0.1f, .Scatter = scatter}};
        const auto samples = MakeSound(recipe);
        std::set<std::size_t> waits;
        for (std::size_t i = 0, last = 0; i < samples.data.size(); ++i)
            if (std::abs(samples.data[i]) > 2000) {
                if (last) waits.insert((i - last) / 48);
                last = i, i += 2400;
            }
        return waits.size();
    };
    EXPECT_LE(waits(0), 2u);
    EXPECT_GE(waits(0.4f), 6u);
}

TEST(Sounds, EngineLoopsFireAtTheirSpeedAndCloseWithoutAClick) {
    for (const int cylinders : {4, 6, 8, 10}) {
        EngineVoice voice;
        voice.Cylinders = cylinders;
        for (const float rpm : {1200.0f, 6000.0f}) {
            const auto loop = MakeEngineLoop(voice, rpm, 1);
            const float firing = rpm / 120 * float(cylinders);
            EXPECT_GT(Strength(loop, firing), 4 * Strength(loop, firing * 1.37f)) << cylinders << " at " << rpm;
            EXPECT_LE(std::abs(loop.data.front() - loop.data.back()), LargestStep(loop) + 1);
        }
    }
}

// Between two loops as well, whatever moment each of them began with.
TEST(Sounds, AnEngineIsAsLoudAtAllRevs) {
    const EngineVoice voice;
    auto entries = EngineBlend("any", true, voice);
    std::vector<AudioSamples> loops;
    for (int step = 0; step < EngineSpeeds; ++step)
        loops.push_back(MakeEngineLoop(voice, EngineRpm(voice, float(step)), 1));
    Noise chance;
    for (const float revs : {0.0f, 12.5f, 37.5f, 50.0f, 62.5f, 87.5f, 100.0f}) {
        std::vector<float> heard(std::size_t(4 * SoundRate * 2));
        for (std::size_t step = 0; step < loops.size(); ++step) {
            entries[step].as_object().erase("AudioClip");
            BlendedAudioSource::Entry entry;
            ContentInput().Read(entry, entries[step]);
            const auto input = Percent::OfTotal(revs, 100);
            const float volume = entry.EvaluateVolume(input), pitch = entry.EvaluatePitch(input);
            const auto& wave = loops[step].data;
            const float start = (1 + chance.Next()) * 20000;
            for (std::size_t i = 0; i < heard.size(); ++i)
                heard[i] += volume * wave[std::size_t(start + float(i / 2) * pitch) % wave.size()] / 32768.0f;
        }
        EXPECT_NEAR(Loudness::Of(heard).integrated, -12, 1.5f) << "at " << revs << " %";
    }
}

// Wherever a voice reads next, also where a loop begins anew.
TEST(Sounds, MusicIsUnpackedWhileItPlays) {
    AudioSamples samples{.channels = 2, .rate = 24000, .data = {}};
    for (int i = 0; i < 30 * samples.rate; ++i)
        for (const float pitch : {0.02f, 0.031f})
            samples.data.push_back(std::int16_t(9000 * std::sin(float(i) * pitch)));
    const auto file = EncodeVorbis(samples, 0.4f);
    VorbisFile whole(file);
    std::vector<std::int16_t> expected;
    while (whole.Read(expected)) continue;

    const Owned<AudioClip> clip(AudioClip::Read("music", file));
    EXPECT_NEAR(clip->Length(), 30, 0.01f);
    EXPECT_TRUE(clip->Samples()->data.empty());
    AudioReader reader(clip->Samples());
    const auto last = clip->Samples()->Frames() - 1;
    for (const std::int64_t frame :
         {0l, 1l, 0l, 9000l, 9001l, 9000l, 300000l, 299999l, 20l, long(last), 0l, long(last)})
        for (const int channel : {0, 1})
            EXPECT_EQ(reader.At(frame, channel), expected[std::size_t(frame * 2 + channel)]) << frame;
}

}  // namespace
