/*
 * Mixes the playing voices into interleaved stereo, block by block, as Render asks for it. Each
 * voice is resampled and added to the bus of its group, or straight to the output where it has
 * none. The buses then run from last to first through echo, low-pass and volume into their
 * parents, and a limiter ends the chain. The other public functions work on the shared State under
 * its mutex, and the next block picks up what they changed. Volumes glide across a block, and a
 * stopped voice that can be heard fades before it is removed.
 */
#include "engine/audio/AudioOutput.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <mutex>
#include <optional>
#include <unordered_map>

#include "engine/audio/AudioReader.h"
#include "engine/audio/Echo.h"

namespace {

struct Sounding {
    AudioReader reader;
    AudioOutput::VoiceState state;
    double position = 0;        // in the clip's frames
    std::int64_t start = 0;     // in frames of the audio clock
    float left = 0, right = 0;  // as heard now: they follow the state without a click
    float fade = 1;             // from 0 where it begins in the middle of its wave, to 0 where it is stopped there
    bool isNew = true;
    bool isStopping = false;
};

// Besides its settings a bus carries its volume, filter poles, echoes and loudness from block to
// block, so SetGroups keeps existing buses by their index.
struct Bus {
    AudioOutput::Group settings;
    float volume = 1;
    float filter[2][2] = {};  // two poles for each side
    std::optional<std::array<Echo, 2>> echoes;
    float room = 0;
    float loudness = 0;  // of the last block
    float yielded = 0;   // decibels
    std::vector<float> samples;
};

struct State {
    std::mutex mutex;
    std::unordered_map<AudioOutput::Voice, Sounding> voices;
    std::vector<Bus> buses;
    std::int64_t frames = 0;
    AudioOutput::Voice last = 0;
    float limiter = 1;
    bool isResting = false;
    std::vector<float>* record = nullptr;
};
// Never destroyed, because the device's thread may still call Render while the program ends.
State& Now() {
    static auto& state = *new State;
    return state;
}

constexpr int BlockFrames = 256;
constexpr float FadePerFrame = 1.0f / 256;

// Adds a voice to a block; says false when it has ended.
bool Mix(Sounding& voice, float* out, int frames, std::int64_t now) {
    // The frames of this block before the voice starts: with a start at 1,000 and a block at 896,
    // 104 of 256 stay silent. A voice stopped before it starts is dropped at once.
    const int silent = int(std::clamp<std::int64_t>(voice.start - now, 0, frames));
    if (silent == frames) return !voice.isStopping;
    auto& reader = voice.reader;
    const auto& samples = reader.Samples();
    const auto length = samples.Frames();
    // Clip frames per output frame: a clip with half the output's rate moves on by 0.5 at pitch 1.
    const double step = std::max(0.0, double(voice.state.pitch) * samples.rate / AudioOutput::Rate);
    // The first block takes the volumes as they are, since there is nothing to glide from. A clip
    // played once from its start keeps its own attack, without a fade.
    if (std::exchange(voice.isNew, false)) {
        voice.left = voice.state.left, voice.right = voice.state.right;
        voice.fade = voice.position > 0 || voice.state.loops ? 0 : 1;
    }
    const int sounding = frames - silent;
    // Far away: only its time passes.
    if (std::max({voice.left, voice.right, voice.state.left, voice.state.right}) == 0) {
        voice.position += step * sounding;
        if (voice.state.loops && voice.position >= double(length))
            voice.position = std::fmod(voice.position, double(length));
        return !voice.isStopping && voice.position < double(length);
    }
    const float leftStep = (voice.state.left - voice.left) / float(sounding),
                rightStep = (voice.state.right - voice.right) / float(sounding);
    const float fadeStep = voice.isStopping ? -FadePerFrame : FadePerFrame;
    constexpr float scale = 1.0f / 32768;
    for (int i = silent; i < frames; ++i) {
        auto frame = std::int64_t(voice.position);
        if (frame >= length) {
            if (!voice.state.loops) return false;
            // Keeps the fraction: 100.5 in a loop of 100 frames goes on at 0.5.
            voice.position = std::fmod(voice.position, double(length));
            frame = std::int64_t(voice.position);
        }
        // How far the position lies between two frames: at 4.25, between samples of 100 and 200,
        // `hear` gets 125 before scaling.
        const float share = float(voice.position - double(frame));
        // After the last frame a loop leads over to its first; a clip played once repeats the
        // last.
        const auto next = frame + 1 < length ? frame + 1 : voice.state.loops ? 0 : frame;
        const auto hear = [&](int channel) {
            const int here = reader.At(frame, channel), there = reader.At(next, channel);
            return (float(here) + float(there - here) * share) * scale;
        };
        const float left = hear(0), right = samples.channels == 2 ? hear(1) : left;
        voice.left += leftStep;
        voice.right += rightStep;
        voice.fade = std::clamp(voice.fade + fadeStep, 0.0f, 1.0f);
        out[i * 2] += left * voice.left * voice.fade;
        out[i * 2 + 1] += right * voice.right * voice.fade;
        voice.position += step;
    }
    return !voice.isStopping || voice.fade > 0;
}

void AddEchoes(Bus& bus, int frames) {
    if (bus.room == 0 && bus.settings.room == 0) return bus.echoes.reset();
    if (!bus.echoes) bus.echoes.emplace(std::array{Echo(Echo::Left), Echo(Echo::Right)});
    for (auto& echo : *bus.echoes) echo.SetLength(bus.settings.roomTime * AudioOutput::Rate);
    const float step = (bus.settings.room - bus.room) / float(frames);
    for (int i = 0; i < frames; ++i) {
        bus.room += step;
        for (std::size_t side = 0; side < 2; ++side) {
            float& sample = bus.samples[std::size_t(i) * 2 + side];
            sample = (*bus.echoes)[side].Mix(sample, bus.room);
        }
    }
    // Set exactly, so that rounding in the steps cannot keep the test for 0 above from being met.
    bus.room = bus.settings.room;
}

// Quick to step back, slow to return.
float Yield(const std::vector<Bus>& buses, Bus& bus, int frames) {
    const auto& settings = bus.settings;
    if (settings.yieldsTo < 0) return 1;
    // Buses are finished from last to first, so this is the current block's loudness where the
    // other group has the higher index, and the previous block's where it has the lower.
    float heard = buses[std::size_t(settings.yieldsTo)].loudness;
    // The other group's own volume is already in its loudness. Those of its ancestors are
    // multiplied in up to this bus's own parent, whose volume touches both alike.
    for (int i = buses[std::size_t(settings.yieldsTo)].settings.parent; i >= 0 && i != settings.parent;
         i = buses[std::size_t(i)].settings.parent)
        heard *= buses[std::size_t(i)].settings.volume;
    // Grows with the square: with yieldsBy 12 and yieldsAt 0.1, a loudness of 0.05 gives a share
    // of 0.5 and so 3 decibels.
    const float share = std::min(1.0f, heard / settings.yieldsAt), wanted = settings.yieldsBy * share * share;
    const float seconds = wanted > bus.yielded ? 0.05f : 0.5f;
    bus.yielded += (wanted - bus.yielded) * (1 - std::exp(-float(frames) / (seconds * AudioOutput::Rate)));
    return std::pow(10.0f, -bus.yielded / 20);
}

void FinishBus(Bus& bus, float yielding, float* out, int frames) {
    AddEchoes(bus, frames);
    const float cutOff = std::clamp(bus.settings.lowPass, 20.0f, 24000.0f);
    // How much of the way to its input each pole goes per frame. At 1 it follows at once, and the
    // filter changes nothing.
    const float share = cutOff >= 20000 ? 1 : 1 - std::exp(-6.2831853f * cutOff / AudioOutput::Rate);
    const float step = (bus.settings.volume * yielding - bus.volume) / float(frames);
    float power = 0;
    for (int i = 0; i < frames; ++i) {
        bus.volume += step;
        for (int side = 0; side < 2; ++side) {
            float value = bus.samples[std::size_t(i * 2 + side)];
            for (auto& pole : bus.filter[side]) value = pole += (value - pole) * share;
            value *= bus.volume;
            power += value * value;
            out[i * 2 + side] += value;
        }
    }
    bus.loudness = std::sqrt(power / float(frames * 2));
}

// Leaves what is not too loud as it is.
constexpr float Loud = 0.8f, Loudest = 0.88f;
// A sample of 1.0 comes out at about 0.879, which is 0.8 + 0.08 * tanh(2.5). However loud the
// input, the result does not pass 0.88.
float Bend(float sample) {
    constexpr float free = Loud, rest = Loudest - free;
    const float beyond = std::abs(sample) - free;
    return beyond <= 0 ? sample : std::copysign(free + rest * std::tanh(beyond / rest), sample);
}

void RenderBlock(State& state, float* out, int frames) {
    std::fill_n(out, frames * 2, 0.0f);
    for (auto& bus : state.buses) bus.samples.assign(std::size_t(frames) * 2, 0);
    for (auto entry = state.voices.begin(); entry != state.voices.end();) {
        auto& voice = entry->second;
        const bool hasBus = voice.state.group >= 0 && voice.state.group < int(state.buses.size());
        float* target = hasBus ? state.buses[std::size_t(voice.state.group)].samples.data() : out;
        entry = Mix(voice, target, frames, state.frames) ? std::next(entry) : state.voices.erase(entry);
    }
    // A bus adds itself to its parent's samples, which must be complete when the parent is
    // finished. So a parent needs a lower index than its children.
    for (auto bus = state.buses.rbegin(); bus != state.buses.rend(); ++bus) {
        const int parent = bus->settings.parent;
        FinishBus(*bus, Yield(state.buses, *bus, frames),
                  parent >= 0 ? state.buses[std::size_t(parent)].samples.data() : out, frames);
    }
    // A limiter in place of clipping: quick to duck, slow to come back. What is too loud before it has ducked is bent.
    float peak = 0;
    for (int i = 0; i < frames * 2; ++i) peak = std::max(peak, std::abs(out[i]));
    // A peak of 1.6 asks for 0.5, which is reached by the end of this block; the way back to 1
    // then takes 125 blocks of 0.004 each. Resting asks for 0 and so fades everything out within
    // one block.
    const float wanted = state.isResting ? 0 : peak > Loud ? Loud / peak : 1;
    const float next = std::min(wanted, state.limiter + 0.004f);
    for (int i = 0; i < frames * 2; ++i)
        out[i] = Bend(out[i] * (state.limiter + (next - state.limiter) * float(i / 2) / float(frames)));
    state.limiter = next;
    state.frames += frames;
}

}  // namespace

double AudioOutput::Time() {
    const std::scoped_lock lock(Now().mutex);
    return double(Now().frames) / Rate;
}

void AudioOutput::Render(float* stereo, int frames) {
    auto& state = Now();
    while (frames > 0) {
        // Locked for each block anew, so that other threads can get in during a long request.
        const std::scoped_lock lock(state.mutex);
        const int block = std::min(frames, BlockFrames);
        // Once all has faded out, nothing is mixed and the clock stands still, so the voices later
        // go on from where they were.
        if (state.isResting && state.limiter == 0)
            std::fill_n(stereo, block * 2, 0.0f);
        else
            RenderBlock(state, stereo, block);
        if (state.record) state.record->insert(state.record->end(), stereo, stereo + block * 2);
        stereo += block * 2;
        frames -= block;
    }
}

void AudioOutput::SetResting(bool isResting) {
    const std::scoped_lock lock(Now().mutex);
    Now().isResting = isResting;
}

void AudioOutput::Record(std::vector<float>* stereo) {
    const std::scoped_lock lock(Now().mutex);
    Now().record = stereo;
}

void AudioOutput::SetGroups(std::vector<Group> groups) {
    auto& state = Now();
    const std::scoped_lock lock(state.mutex);
    const auto known = state.buses.size();
    state.buses.resize(groups.size());
    for (std::size_t i = 0; i < groups.size(); ++i) {
        // A new bus starts at its volume, while a known one glides to it in FinishBus.
        if (i >= known) state.buses[i].volume = groups[i].volume;
        state.buses[i].settings = groups[i];
    }
}

AudioOutput::Voice AudioOutput::Play(std::shared_ptr<const AudioSamples> samples, const VoiceState& voice,
                                     double offset, double atTime) {
    auto& state = Now();
    Sounding sounding;
    sounding.position = offset * samples->rate;
    sounding.reader = AudioReader(std::move(samples));
    sounding.state = voice;
    const std::scoped_lock lock(state.mutex);
    // A time that has already passed means now.
    sounding.start = std::max(state.frames, std::int64_t(std::llround(atTime * Rate)));
    state.voices.emplace(++state.last, std::move(sounding));
    return state.last;
}

template<class Act>
static void With(AudioOutput::Voice voice, Act act) {
    // The lock is held while `act` runs, and std::mutex cannot be taken twice by one thread, so
    // `act` must not call the public functions. A voice that has ended is passed over without an
    // error.
    const std::scoped_lock lock(Now().mutex);
    if (const auto found = Now().voices.find(voice); found != Now().voices.end()) act(found->second);
}

void AudioOutput::Change(Voice voice, const VoiceState& state) {
    With(voice, [&](Sounding& sounding) { sounding.state = state; });
}
void AudioOutput::Stop(Voice voice) {
    With(voice, [](Sounding& sounding) { sounding.isStopping = true; });
}
bool AudioOutput::IsPlaying(Voice voice) {
    bool isPlaying = false;
    // A voice that is fading out no longer counts here, though VoiceCount still includes it.
    With(voice, [&](const Sounding& sounding) { isPlaying = !sounding.isStopping; });
    return isPlaying;
}
double AudioOutput::Position(Voice voice) {
    double seconds = 0;
    With(voice, [&](const Sounding& sounding) { seconds = sounding.position / sounding.reader.Samples().rate; });
    return seconds;
}
void AudioOutput::Seek(Voice voice, double seconds) {
    With(voice, [&](Sounding& sounding) {
        if (!sounding.isNew && !sounding.isStopping) {
            // Where it was fades away under another name.
            auto& left = Now().voices.emplace(++Now().last, sounding).first->second;
            // Adding the copy leaves `sounding` valid, since an unordered_map does not move its
            // elements when it grows. The copy fades out while the voice fades in at its new
            // place, over 256 frames.
            left.isStopping = true;
            sounding.fade = 0;
        }
        sounding.position = std::max(0.0, seconds) * sounding.reader.Samples().rate;
    });
}
int AudioOutput::VoiceCount() {
    const std::scoped_lock lock(Now().mutex);
    return int(Now().voices.size());
}
// `last` is not set back, so a number handed out before cannot reach a later voice. A recording
// goes on as well.
void AudioOutput::Reset() {
    auto& state = Now();
    const std::scoped_lock lock(state.mutex);
    state.voices.clear();
    state.buses.clear();
    state.frames = 0;
    state.limiter = 1;
    state.isResting = false;
}
