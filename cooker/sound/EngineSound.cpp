#include "cooker/sound/EngineSound.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "cooker/sound/Signal.h"

namespace cook {

// Two turns are one cycle, in which each cylinder fires once. A loop holds whole cycles, so it closes by itself.
static int CyclesInLoop(float rpm) { return std::max(4, int(std::lround(1.2f * rpm / 120))); }
static int FramesInCycle(float rpm) { return int(std::lround(120 / rpm * SoundRate)); }

AudioSamples MakeEngineLoop(const EngineVoice& voice, float rpm, float load) {
    const int cycles = CyclesInLoop(rpm);
    const auto cycleFrames = std::size_t(FramesInCycle(rpm));
    const auto frames = cycleFrames * std::size_t(cycles);
    const float effort = 0.35f + 0.65f * load;
    const float speed = (rpm - voice.IdleRpm) / (voice.TopRpm - voice.IdleRpm);

    // Each cylinder has its own strength, moment and length of pipe; each firing differs a little.
    struct Cylinder {
        float strength, moment, echo;
    };
    Noise character(std::uint32_t(voice.Cylinders) * 31 + 7);
    std::vector<Cylinder> cylinders;
    for (int i = 0; i < voice.Cylinders; ++i) {
        cylinders.push_back({1 + voice.Unevenness * character.Next(),
                             (float(i) + voice.Unevenness * 0.35f * character.Next()) / float(voice.Cylinders),
                             1 + 0.12f * voice.Unevenness * character.Next()});
    }

    // Run twice and keep the second round: by then the pipes ring as they will at the seam.
    std::vector<float> pulses(frames), pipe(frames * 2);
    Noise firing(5), hiss(9);
    for (int cycle = 0; cycle < cycles; ++cycle) {
        for (const auto& cylinder : cylinders) {
            const float start = (float(cycle) + cylinder.moment) * float(cycleFrames) + float(frames);
            const float strength = cylinder.strength * (1 + 0.025f * firing.Next());
            const float width = SoundRate * (0.00035f + 0.0009f * (1 - speed)) * (1.2f - 0.4f * load);
            const int length = int(width * 6);
            float torn = 0;
            for (int i = 0; i < length; ++i) {
                const float t = float(i) / width;
                const float push = t * std::exp(1 - t) * strength;
                torn += (hiss.Next() - torn) * 0.25f;
                const float crackle = 0.35f * voice.Rasp * load * std::exp(-t * 1.5f) * torn;
                const auto place = (std::size_t(start) + std::size_t(i)) % frames;
                pulses[place] += (push + crackle) * effort;
            }
        }
    }
    Filter low, mid, high, tone;
    low.Set(70 + 60 * speed, 0.55f);
    mid.Set(340 / (2 * voice.PipeLength) * 2.5f + 260 * speed, 0.5f);
    high.Set(1500 + 1800 * speed, 0.35f);
    tone.Set(900 + 5200 * effort * (0.35f + speed), 0.1f);
    const auto echoFrames = std::size_t(SoundRate * 2 * voice.PipeLength / 480);
    float average = 0;
    for (const float pulse : pulses) average += pulse / float(frames);
    for (std::size_t i = 0; i < pipe.size(); ++i) {
        const float in = pulses[i % frames] - average;
        const float echo = i >= echoFrames ? pipe[i - echoFrames] : 0;
        pipe[i] = in - 0.42f * echo;
        low.Step(pipe[i]);
        mid.Step(pipe[i]);
        high.Step(pipe[i]);
        float value =
            pipe[i] * 0.55f + low.band * voice.Body * 2.2f + mid.band * 0.9f + high.band * voice.Rasp * (0.4f + load);
        value = std::tanh(value * (0.8f + 1.6f * load * voice.Rasp + 0.6f * load)) * 0.9f;
        tone.Step(value);
        pulses[i % frames] = i < frames ? pulses[i % frames] : tone.low;
    }
    // What bends the wave leaves it beside its middle: that would thump when the loop begins and ends.
    const float middle = std::accumulate(pulses.begin(), pulses.end(), 0.0f) / float(frames);
    // Gears turn a whole number of times in a loop as well.
    Stereo sound(frames);
    const float whineTurns = std::round(float(cycles) * 2 * 11);
    for (std::size_t i = 0; i < frames; ++i) {
        const float phase = float(i) / float(frames) * whineTurns;
        const float whine = voice.Whine * 0.12f * speed * (std::sin(Turn * phase) + 0.4f * std::sin(Turn * phase * 2));
        sound.left[i] = sound.right[i] = pulses[i] - middle + whine;
    }
    // The same at each speed: by how much an engine grows louder with its revs, the car says. So quiet that volumes are
    // large: blends leave out what has less than a tenth, which would be heard to come and go.
    return FinishAsLoudAs(EngineLoudness(load), sound);
}

float EngineRpm(const EngineVoice& voice, float step) {
    return voice.IdleRpm + (voice.TopRpm - voice.IdleRpm) * step / (EngineSpeeds - 1);
}

std::string EngineLoopKey(const std::string& engine, bool isOn, int step) {
    return fmt::format("sounds/engines/{}_{}_{}", engine, isOn ? "on" : "off", step);
}

boost::json::array EngineBlend(const std::string& engine, bool isOn, const EngineVoice& voice) {
    // Each loop has its own speed at the middle of its zone, is bent from there, and soon gives way to the next. Both
    // then turn exactly alike, or their beats would drift apart. In step, two are louder than two noises: the ramps
    // make up for that.
    boost::json::array entries;
    constexpr float ramp = 0.4f, reach = (1 + ramp) / 2, zone = 100.0f / (EngineSpeeds - 1);
    for (int step = 0; step < EngineSpeeds; ++step) {
        const float rpm = EngineRpm(voice, float(step)), own = 120.0f * SoundRate / float(FramesInCycle(rpm));
        entries.push_back({{"AudioClip", EngineLoopKey(engine, isOn, step)},
                           {"Beats", CyclesInLoop(rpm)},
                           {"PitchStart", EngineRpm(voice, float(step) - reach) / own},
                           {"PitchEnd", EngineRpm(voice, float(step) + reach) / own},
                           {"Position", float(step) * zone},
                           {"RampUpZone", ramp * zone},
                           {"FullVolumeZone", (1 - ramp) * zone},
                           {"RampDownZone", ramp * zone},
                           {"RampUpEasing", "OutSine"},
                           {"RampDownEasing", "Linear"}});
    }
    return entries;
}

}  // namespace cook
