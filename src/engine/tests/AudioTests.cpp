/*
 * Tests sound from single voices up to the device, mostly by rendering it into memory and
 * measuring it. Tone makes the input, Hear moves the output on by some seconds and returns what it
 * rendered, and Loudness and Steepest judge that. Where the result of Hear is thrown away, the
 * call is there to let time pass, so that fades, filters and levels settle before the next
 * measurement. The fixture resets the application before and after its tests, while the tests of
 * broadcast loudness and of the device do without it.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <atomic>
#include <numbers>

#include "engine/assets/Assets.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Loudness.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"
#include "engine/scene/SceneObject.h"

namespace {

// A sine at 48000 samples a second; a level of 0.5 reaches 16383 of 32767.
AudioSamples Tone(float hertz, float seconds, float level = 0.5f) {
    AudioSamples samples;
    for (int i = 0; i < int(seconds * 48000); ++i)
        samples.data.push_back(std::int16_t(32767 * level * std::sin(2 * std::numbers::pi * hertz * i / 48000)));
    return samples;
}

// The root mean square of one side of interleaved stereo, 0 for left and 1 for right. It needs at
// least one pair of samples, as it divides by their number.
float Loudness(const std::vector<float>& stereo, int side) {
    double sum = 0;
    for (std::size_t i = std::size_t(side); i < stereo.size(); i += 2) sum += stereo[i] * stereo[i];
    return float(std::sqrt(sum / double(stereo.size() / 2)));
}

// A frame is two floats: 0.1 seconds give 4800 frames and 9600 floats.
std::vector<float> Hear(float seconds) {
    std::vector<float> stereo(std::size_t(seconds * 48000) * 2);
    AudioOutput::Render(stereo.data(), int(stereo.size() / 2));
    return stereo;
}

class Audio : public testing::Test {
protected:
    void SetUp() override { App::Reset(), AudioSource::SetListener({}); }
    void TearDown() override { App::Reset(); }
};

TEST_F(Audio, AClipStartsAtExactlyItsTimeAndEnds) {
    // Leaves the output at an uneven time, so the start has to be counted from there.
    Hear(0.0371f);
    AudioSamples click;
    click.data.assign(480, 16384);
    const double start = AudioOutput::Time() + 0.01;
    const auto voice = AudioOutput::Play(std::make_shared<AudioSamples>(click), {}, 0, start);
    const auto heard = Hear(0.05f);
    const auto first =
        std::find_if(heard.begin(), heard.end(), [](float sample) { return sample != 0; }) - heard.begin();
    // Half the index is the frame: 0.01 seconds at 48000 are 480. The click is as long again, so
    // it is over after 20 of the 50 ms, and its voice must be gone.
    EXPECT_EQ(first / 2, 480);
    EXPECT_FALSE(AudioOutput::IsPlaying(voice));
    EXPECT_EQ(AudioOutput::VoiceCount(), 0);
}

// The largest step from one sample to the next.
float Steepest(const std::vector<float>& stereo) {
    float steepest = 0;
    // Goes in twos, so that left is compared with left; the right side is not looked at.
    for (std::size_t i = 2; i < stereo.size(); i += 2)
        steepest = std::max(steepest, std::abs(stereo[i] - stereo[i - 2]));
    return steepest;
}

TEST_F(Audio, NothingClicks) {
    const auto tone = std::make_shared<AudioSamples>(Tone(200, 1, 0.9f));
    AudioOutput::VoiceState loop;
    loop.loops = true;
    Hear(0.01f);
    // 200 hertz repeat every 5 ms, so 1.25 ms in, the wave is at its top, and a start without a
    // fade would leap there from 0.
    const auto voice = AudioOutput::Play(tone, loop, 0.00125);  // at the top of the wave
    auto heard = Hear(0.1f);
    const auto append = [&](float seconds) {
        const auto more = Hear(seconds);
        heard.insert(heard.end(), more.begin(), more.end());
    };
    // 0.50375 seconds are 100 whole waves and three quarters of another, the furthest that a jump
    // can lead from the top.
    AudioOutput::Seek(voice, 0.50375);  // to its foot
    append(0.1f);
    EXPECT_LT(heard[0], 0.01f);
    // The tone itself climbs by at most 0.9 * 2 pi * 200 / 48000, about 0.024 a sample.
    EXPECT_LT(Steepest(heard), 0.04f) << "as steep as the tone itself";
    // Ten at once are far too loud.
    std::vector<AudioOutput::Voice> many;
    for (int i = 0; i < 9; ++i) many.push_back(AudioOutput::Play(tone, loop, 0.00125));
    // Keeps the last frame, so that the step into the next rendering is measured too.
    heard.erase(heard.begin(), heard.end() - 2);
    append(0.1f);
    for (const auto each : many) AudioOutput::Stop(each);
    append(0.0201f);
    // Ten such tones in step would climb by about 0.24 a sample.
    EXPECT_LT(Steepest(heard), 0.3f) << "no steeper than ten tones bent to what can be heard";
    EXPECT_LT(*std::ranges::max_element(heard), 1.0f);
    AudioOutput::Stop(voice);
    append(0.02f);
    EXPECT_EQ(heard.back(), 0);
    EXPECT_EQ(AudioOutput::VoiceCount(), 0);
}

TEST_F(Audio, RestsWithoutAClickAndGoesOnWhereItWas) {
    const auto voice = AudioOutput::Play(std::make_shared<AudioSamples>(Tone(200, 1)), {});
    auto heard = Hear(0.1f);
    AudioOutput::SetResting(true);
    const auto rest = Hear(10);
    heard.insert(heard.end(), rest.begin(), rest.end());
    EXPECT_LT(Steepest(heard), 0.02f) << "as steep as the tone itself";
    // The first 1000 floats, about 10 ms, are left for the fade; after them there must be exact
    // silence.
    EXPECT_EQ(Loudness({rest.begin() + 1000, rest.end()}, 0), 0);
    // Ten seconds went by in the output, but the voice still stands where it was put to rest, and
    // most of its one second is left to be heard.
    EXPECT_NEAR(AudioOutput::Position(voice), 0.1, 0.01);
    AudioOutput::SetResting(false);
    EXPECT_LT(Loudness(Hear(0.05f), 0), 0.05f) << "softly";
    EXPECT_GT(Loudness(Hear(0.8f), 0), 0.1f);
}

TEST_F(Audio, GroupsFollowTheirParametersAndSnapshotsLeaveOthersAlone) {
    const auto mixer = MakeOwned<AudioMixer>();
    mixer->Groups = {{"Master", ""}, {"Effects", "Master"}};
    mixer->Parameters = {{"EffectsVolume", "Effects", MixerQuantity::Volume, 0},
                         {"Muffle", "Master", MixerQuantity::LowPass, 22000}};
    mixer->Snapshots = {{"Muffled", {{"Muffle", 400.0f}}}};
    AudioOutput::VoiceState state;
    state.group = mixer->GroupIndex("Effects");
    state.loops = true;
    mixer->Update(0);
    AudioOutput::Play(std::make_shared<AudioSamples>(Tone(4000, 0.5f)), state);
    const float open = Loudness(Hear(0.2f), 0);
    // A sine with its top at 0.5 has a root mean square of 0.5 / sqrt(2), about 0.354.
    EXPECT_NEAR(open, 0.35f, 0.02f);

    // About -6.02 decibels halve the level. The snapshot doesn't name this parameter, so its
    // transition must not touch it.
    mixer->SetFloat("EffectsVolume", -6.0206f);
    mixer->TransitionTo("Muffled", 1);
    mixer->Update(0.5f);
    // Halfway through, the filter stands at the geometric mean, about 2966 hertz, and not at
    // 11200, the arithmetic one.
    EXPECT_NEAR(mixer->GetFloat("Muffle"), std::sqrt(22000.0f * 400), 1);
    mixer->Update(0.5f);
    Hear(0.1f);
    // The 0.5 is the volume that was set. Two poles leave about a hundredth of a tone ten times
    // above their frequency, well below the 0.05 allowed here.
    EXPECT_LT(Loudness(Hear(0.2f), 0), open * 0.5f * 0.05f) << "two poles at 400 hertz leave little of 4000";
    mixer->SetFloat("Muffle", 22000);
    mixer->Update(0);
    Hear(0.1f);
    EXPECT_NEAR(Loudness(Hear(0.2f), 0), open / 2, 0.01f) << "the volume stayed where it was set";
}

TEST_F(Audio, AGroupStepsBackForAnother) {
    const auto mixer = MakeOwned<AudioMixer>();
    mixer->Groups = {{.Name = "Music", .YieldsTo = "News", .YieldsBy = 6, .YieldsAt = -17}, {.Name = "News"}};
    mixer->Update(0);
    const auto tone = std::make_shared<AudioSamples>(Tone(440, 1));
    const auto play = [&](const char* group, float left, float right) {
        return AudioOutput::Play(tone, {mixer->GroupIndex(group), left, right, 1, true});
    };
    // Music sounds on the left alone and News on the right alone, so the left side shows how far
    // Music steps back, with nothing of News mixed in.
    play("Music", 1, 0);
    const float alone = Loudness(Hear(0.5f), 0);
    const auto quiet = play("News", 0, 0.283f);  // half as loud as it takes
    Hear(0.5f);
    // 0.841 is 1.5 decibels down, a quarter of the 6 that Music yields at most.
    EXPECT_NEAR(Loudness(Hear(0.2f), 0), alone * 0.841f, 0.02f) << "a quarter of the way";
    AudioOutput::Stop(quiet);
    const auto loud = play("News", 0, 1);
    Hear(0.3f);
    // The full 6 decibels halve the level.
    EXPECT_NEAR(Loudness(Hear(0.2f), 0), alone / 2, 0.01f);
    AudioOutput::Stop(loud);
    // Music needs time to come back once News is silent.
    Hear(3);
    EXPECT_NEAR(Loudness(Hear(0.2f), 0), alone, 0.01f);
}

TEST_F(Audio, PlacesAnswerWhileTheirSnapshotHolds) {
    const auto mixer = MakeOwned<AudioMixer>();
    mixer->Groups = {{"World"}};
    mixer->Parameters = {{"Room", "World", MixerQuantity::Room}, {"RoomTime", "World", MixerQuantity::RoomTime, 1}};
    mixer->Snapshots = {{"Hall", {{"Room", 0.5f}}}, {"Outside", {{"Room", 0}}}};
    const auto clap = std::make_shared<AudioSamples>(Tone(800, 0.05f));
    const auto heardAfterwards = [&](const char* place) {
        mixer->TransitionTo(place, 0);
        mixer->Update(0);
        // Lets what the last place left behind run through before the clap.
        Hear(0.1f);
        AudioOutput::Play(clap, {0});
        Hear(0.1f);
        // The clap lasts 0.05 seconds and the first 0.1 are thrown away, so what is measured here
        // is the room's answer alone.
        return Loudness(Hear(0.2f), 0);
    };
    EXPECT_EQ(heardAfterwards("Outside"), 0);
    EXPECT_GT(heardAfterwards("Hall"), 0.005f);
    // Asked again after the hall, since an echo that is kept in store could still sound here.
    EXPECT_EQ(heardAfterwards("Outside"), 0) << "nothing of the hall is left";
}

// Signals whose figures the standards name.
TEST(TheLoudness, IsWhatBroadcastersMeasure) {
    const auto at = [](std::vector<std::pair<float, float>> parts, float right = 1) {  // seconds, dB of full scale
        std::vector<float> stereo;
        for (const auto& [seconds, level] : parts)
            for (int i = 0; i < int(seconds * 48000); ++i) {
                const float sample = float(std::pow(10, level / 20) * std::sin(2 * std::numbers::pi * 997 * i / 48000));
                stereo.insert(stereo.end(), {sample, sample * right});
            }
        // The leading colons reach the engine's Loudness; the plain name means the helper above.
        return ::Loudness::Of(stereo);
    };
    EXPECT_NEAR(at({{3, -23}}).integrated, -23, 0.1);
    // One side carries half the power of two, which is 3 decibels less.
    EXPECT_NEAR(at({{3, -23}}, 0).integrated, -26, 0.1) << "one side only";
    // -72 lies under the absolute gate of -70, and -36 under the relative one, 10 below the
    // average, so the 12 seconds at -23 alone count.
    EXPECT_NEAR(at({{2, -72}, {2, -36}, {12, -23}, {2, -36}}).integrated, -23, 0.2) << "pauses don't count";
    EXPECT_NEAR(at({{10, -20}, {10, -30}}).range, 10, 1);
    EXPECT_NEAR(at({{2, -40}, {2, -20}}).loudest, -20, 0.1);
    // Nothing passes the absolute gate, so the result is the constant itself and can be compared
    // exactly.
    EXPECT_EQ(at({{1, -120}}).integrated, ::Loudness::Silence);

    std::vector<float> between;  // its tops lie between the samples
    for (int i = 0; i < 4800; ++i) {
        // Half a pi a sample, begun at a quarter pi, puts all samples near 0.354 on either side of
        // zero, while the wave between them reaches 0.5, about -6 decibels.
        const float sample = 0.5f * std::sin(float(std::numbers::pi) * (float(i) / 2 + 0.25f));
        between.insert(between.end(), {sample, sample});
    }
    EXPECT_NEAR(::Loudness::Of(between).truePeak, -6, 0.3);
}

TEST_F(Audio, SourcesAreHeardFromTheirPlaceUntilTheyAreSwitchedOff) {
    auto* clip = Object::New<AudioClip>(Tone(440, 0.3f));
    auto& source = SceneObject::Create("horn").AddComponent<AudioSource>();
    source.Clip = clip;
    source.Loop = true;
    source.SpatialBlend = 1;
    source.Owner().SetPosition({10, 0, 0});
    source.Play();
    const auto right = Hear(0.1f);
    EXPECT_GT(Loudness(right, 1), Loudness(right, 0) * 2);
    source.Owner().SetPosition({0, 0, 500});
    // Frames have to pass for the voice to follow its source.
    App::Pump(2);
    EXPECT_LT(Loudness(Hear(0.1f), 0), 1e-4f);
    // Being too far away to be heard doesn't end a source.
    EXPECT_TRUE(source.IsPlaying());
    source.Owner().SetActive(false);
    Hear(0.1f);
    EXPECT_EQ(AudioOutput::VoiceCount(), 0);
    clip->Retire();
}

TEST(AudioDevices, AreLookedForUntilThereIsOne) {
    const auto uses = [](const char* driver) {
        // With this priority the hint also wins over a driver named in the environment.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
    };
    const auto waitFor = [](const std::function<bool()>& isTrue) {
        for (int i = 0; i < 30'000 && !isTrue(); ++i) SDL_Delay(1);
        EXPECT_TRUE(isTrue());
    };
    // Atomic, as entries may come from another thread than the one that waits here.
    std::atomic<int> complaints = 0;
    const int sink = Log::AddSink([&](const LogEntry&) { ++complaints; });
    uses("one that nobody has");
    AudioDevice::Open();
    waitFor([&] { return complaints > 0; });
    EXPECT_FALSE(AudioDevice::IsOpen());
    SDL_Delay(1500);  // another try
    uses("dummy");
    waitFor(&AudioDevice::IsOpen);
    const double before = AudioOutput::Time();
    // The output's time moves on when something asks it for samples, so this shows that the device
    // really plays.
    waitFor([&] { return AudioOutput::Time() > before; });
    // The tries that failed in the meantime must not have complained again.
    EXPECT_EQ(complaints, 1);
    AudioDevice::Close();
    EXPECT_FALSE(AudioDevice::IsOpen());
    // The sink refers to the local count, so it has to go before that does.
    Log::RemoveSink(sink);
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
}

TEST_F(Audio, WavesAreReadBackAndDamagedOnesRefused) {
    auto samples = Tone(100, 0.01f);
    // Another rate than that of Tone, so it must have come from the file.
    samples.rate = 44100;
    const auto file = AudioClip::WriteWave(samples);
    auto* clip = AudioClip::Read("beep", file);
    EXPECT_EQ(clip->Samples()->data, samples.data);
    EXPECT_EQ(clip->Samples()->rate, 44100);
    clip->Retire();
    // Nothing at all, a bare beginning, a file cut after 40 bytes, and Ogg by its first letters
    // alone: none may give a clip.
    for (const std::string& damaged :
         {std::string(), std::string("RIFF"), file.substr(0, 40), std::string("OggS but not really")})
        EXPECT_THROW(AudioClip::Read("beep", damaged), AssetError);
}

}  // namespace
