/*
 * Checks sounds by measuring their samples: the strength of a frequency, the steps between
 * samples, the gaps between clicks and the loudness. Recipes and engine loops are measured
 * straight from the functions that make them. The engine fixture goes further and plays a car's
 * blended loops through the app while recording its output, so it needs the content folder and the
 * global asset registry. Music is compared with a plain decoding of the same file.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>
#include <set>

#include "cars/sound/BlendedAudioSource.h"
#include "cooker/sound/EngineSound.h"
#include "cooker/sound/MusicRecipe.h"
#include "cooker/sound/Signal.h"
#include "cooker/sound/SoundRecipe.h"
#include "engine/assets/FolderSource.h"
#include "engine/assets/Template.h"
#include "engine/audio/AudioReader.h"
#include "engine/audio/Loudness.h"
#include "engine/audio/VorbisFile.h"
#include "engine/data/Json.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"

namespace {

using namespace cook;

// How strong one frequency is in the samples, from 0 to about 1.
float Strength(const AudioSamples& samples, float hertz) {
    // One term of a Fourier transform. Taking both cosine and sine makes the result independent of
    // the phase, and the last line scales a full-scale sine to about 1. Each entry counts as one
    // moment, so the samples must have one channel.
    double real = 0, imaginary = 0;
    for (std::size_t i = 0; i < samples.data.size(); ++i) {
        const double angle = 2 * std::numbers::pi * hertz * double(i) / samples.rate;
        real += samples.data[i] * std::cos(angle);
        imaginary += samples.data[i] * std::sin(angle);
    }
    return float(std::hypot(real, imaginary) * 2 / double(samples.data.size()) / 32768);
}

// The largest jump between neighbours, which tells how big a jump at a loop's seam may be before
// it stands out.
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
    // The tone fades during its decay, so its mean strength lies well below the peak of 0.7. 660
    // hertz is not in the recipe and shows that the measure tells tones apart.
    EXPECT_GT(Strength(samples, 880), 0.3f);
    EXPECT_LT(Strength(samples, 660), 0.02f);
    // The default Level of 0.7 is the peak: 0.7 * 32767 is about 22937.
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
                // The first click has none before it and only sets last. Waits are sorted into
                // bins of 48 samples.
                if (last) waits.insert((i - last) / 48);
                // Skips the rest of this click, which would otherwise count as further ones.
                last = i, i += 2400;
            }
        return waits.size();
    };
    // Even steady clicks may fall into two bins, as rounding can move one by a sample: 4800 / 48
    // is 100, but 4799 / 48 is 99.
    EXPECT_LE(waits(0), 2u);
    EXPECT_GE(waits(0.4f), 6u);
}

TEST(Sounds, EngineLoopsFireAtTheirSpeedAndCloseWithoutAClick) {
    for (const int cylinders : {4, 6, 8, 10}) {
        EngineVoice voice;
        voice.Cylinders = cylinders;
        for (const float rpm : {1200.0f, 6000.0f}) {
            const auto loop = MakeEngineLoop(voice, rpm, 1);
            // A cylinder of a four-stroke engine fires once in two turns, hence 120 and not 60:
            // four cylinders at 1200 rpm give 40 hertz.
            const float firing = rpm / 120 * float(cylinders);
            // 1.37 is no whole multiple, so this looks between the overtones of the firing: 54.8
            // hertz against 40.
            EXPECT_GT(Strength(loop, firing), 4 * Strength(loop, firing * 1.37f)) << cylinders << " at " << rpm;
            // Played in a loop, the last sample is followed by the first, so that step may be no
            // larger than those inside, give or take one for rounding.
            EXPECT_LE(std::abs(loop.data.front() - loop.data.back()), LargestStep(loop) + 1);
        }
    }
}

// The engine of a car as the game plays it.
class EngineSounds : public testing::Test {
protected:
    // Cuts the game's car sound down to its three engine children and gives the two blended ones
    // entries for the test voice. The clips go in under the same name, "any", that EngineBlend is
    // given, and before the car is instantiated from the template.
    EngineSounds() {
        App::Reset();
        Assets::AddSource(_content);
        auto sound = ParseJson(Files::Read("content/cars/CarSound.template.json"), true).as_object();
        boost::json::array engine;
        for (auto& child : sound["children"].as_array()) {
            const auto name = child.at("name").as_string();
            auto& source = child.at("components").at(0).as_object();
            if (name == "Loop")
                source.erase("Mixer");  // it is silent before the game sets its volumes
            else if (name == "Onload" || name == "Offload")
                source["Entries"] = EngineBlend("any", name == "Onload", _voice);
            else
                continue;
            engine.push_back(child);
        }
        sound["children"] = engine;
        for (int step = 0; step < EngineSpeeds; ++step)
            for (const bool isOn : {true, false}) {
                _keys.push_back(EngineLoopKey("any", isOn, step));
                Assets::Add(_keys.back(), Object::New<AudioClip>(
                                              MakeEngineLoop(_voice, EngineRpm(_voice, float(step)), isOn ? 1 : 0)));
            }
        _keys.push_back("any/sound");
        Assets::Add(_keys.back(), Template::Read(_keys.back(), boost::json::serialize(sound)));
        auto& car = InstantiateAsset(_keys.back());
        _on = car.FindChild("Onload")->GetComponent<BlendedAudioSource>();
        _off = car.FindChild("Offload")->GetComponent<BlendedAudioSource>();
    }
    // Undoes the constructor backwards: the app is reset first, then the template, which was added
    // last, goes before the clips, and the content folder goes at the end.
    ~EngineSounds() override {
        App::Reset();
        for (const auto& key : _keys | std::views::reverse) Assets::Remove(key);
        Assets::RemoveSource(_content.get());
    }

    // The volumes of the two rows add up to 1. The app is pumped 60 times for each second, so 0.6
    // seconds are 36 frames.
    void Run(float revs, float load, float seconds) {
        _on->Volume = load, _off->Volume = 1 - load;
        _on->Input = _off->Input = Percent::OfTotal(revs, 100);
        App::Pump(int(seconds * 60));
    }
    float Heard(float revs, float load) {
        std::vector<float> heard;
        // The output writes into a local vector, so recording must end before this returns.
        AudioOutput::Record(&heard);
        Run(revs, load, 0.6f);
        AudioOutput::Record(nullptr);
        return Loudness::Of(heard).integrated;
    }
    // Of loops that add up.
    float Wanted(float revs, float load) const {
        const auto part = [&](const Ref<BlendedAudioSource>& row, float share) {
            return row->_masterVolume.Evaluate(revs / 100) * std::pow(10.0f, EngineLoudness(share) / 20);
        };
        // Adds amplitudes, not powers, as for loops that run in step. Two equal rows at half load
        // thus give 0 dB against one alone. Out of step they would come out about 3 dB lower, more
        // than the 2.5 the test allows.
        return 20 * std::log10(load * part(_on, 1) + (1 - load) * part(_off, 0));
    }

    const EngineVoice _voice;
    const std::shared_ptr<AssetSource> _content = MakeFolderSource("content");
    std::vector<std::string> _keys;
    Ref<BlendedAudioSource> _on, _off;
};

// Between two loops as well, and on a throttle that is half open, whatever moment they began with.
TEST_F(EngineSounds, AreAsLoudAtAllRevs) {
    // The app is not reset between rounds, so the loops stand at other places each time the same
    // revs return.
    for (int times = 0; times < 3; ++times)
        for (const float revs : {0.0f, 12.5f, 37.5f, 50.0f, 62.5f, 87.5f, 100.0f})
            for (const float load : {0.0f, 0.5f, 1.0f})
                EXPECT_NEAR(Heard(revs, load), Wanted(revs, load), 2.5f) << "at " << revs << " %, load " << load;
    // Nor do they drift apart while the revs stand still.
    Run(62.5f, 1, 20);
    EXPECT_NEAR(Heard(62.5f, 1), Wanted(62.5f, 1), 2.5f);
}

// Wherever a voice reads next, also where a loop begins anew.
TEST(Sounds, MusicIsUnpackedWhileItPlays) {
    AudioSamples samples{.channels = 2, .rate = 24000, .data = {}};
    for (int i = 0; i < 30 * samples.rate; ++i)
        for (const float pitch : {0.02f, 0.031f})
            samples.data.push_back(std::int16_t(9000 * std::sin(float(i) * pitch)));
    const auto file = EncodeVorbis(samples, 0.4f);
    // Vorbis loses detail, so the reader is held against the file decoded from front to back and
    // not against the sine waves.
    VorbisFile whole(file);
    std::vector<std::int16_t> expected;
    while (whole.Read(expected)) continue;

    const Owned<AudioClip> clip(AudioClip::Read("music", file));
    EXPECT_NEAR(clip->Length(), 30, 0.01f);
    // The clip keeps no unpacked samples, so the reader has to decode what it is asked for.
    EXPECT_TRUE(clip->Samples()->data.empty());
    AudioReader reader(clip->Samples());
    const auto last = clip->Samples()->Frames() - 1;
    // Steps forward and back by one, far jumps both ways, and from the last frame to the first as
    // a loop does.
    for (const std::int64_t frame :
         {0l, 1l, 0l, 9000l, 9001l, 9000l, 300000l, 299999l, 20l, long(last), 0l, long(last)})
        for (const int channel : {0, 1})
            EXPECT_EQ(reader.At(frame, channel), expected[std::size_t(frame * 2 + channel)]) << frame;
}

}  // namespace
