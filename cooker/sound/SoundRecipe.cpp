/*
 * Renders a recipe into samples. Each layer is added on top of the others in one stereo buffer,
 * then the sum goes through distortion, room, the loop or fade-out, and last the levelling, in
 * that order. Chance comes from generators seeded by the layer's place and the repeat's number, so
 * a recipe repeats exactly, but a layer with noise or scatter changes when it moves in the list.
 */
#include "cooker/sound/SoundRecipe.h"

#include <algorithm>

#include "cooker/sound/Signal.h"

namespace cook {

namespace {

// The phase counts in turns and may be negative or above 1, as modulation pushes it about: floor
// brings 1.25 and -0.75 both to 0.25. Noise ignores it and draws a new value at each call.
float ShapeAt(Wave shape, float phase, Noise& noise) {
    const float place = phase - std::floor(phase);
    switch (shape) {
        case Wave::Sine:
            return std::sin(Turn * place);
        case Wave::Triangle:
            return 4 * std::abs(place - 0.5f) - 1;
        case Wave::Saw:
            return 2 * place - 1;
        case Wave::Square:
            return place < 0.5f ? 0.8f : -0.8f;
        case Wave::Noise:
            return noise.Next();
    }
    return 0;
}

float LengthOf(const SoundLayer& layer) {
    return layer.Start + layer.Attack + layer.Hold + layer.Decay + layer.Every * float(layer.Times - 1);
}

void AddLayer(Stereo& sound, const SoundLayer& layer, std::uint32_t seed) {
    std::vector<float> tones{1};
    tones.insert(tones.end(), layer.Chord.begin(), layer.Chord.end());
    // Tones of different pitch add up by power, so four of them get half the level each.
    float level = layer.Level / std::sqrt(float(tones.size()));
    float pitch = 1;
    Noise chance(seed * 131 + 7);
    const auto stray = [&] { return layer.Scatter * chance.Next(); };
    for (int time = 0; time < layer.Times; ++time) {
        Noise noise(seed * 97 + std::uint32_t(time) + 1);
        // The draws from chance come in a fixed order, moment, loudness, pitch. Another order
        // would change each sound with scatter.
        const float delay = layer.Every * (float(time) + stray()), loudness = level * std::exp2(stray());
        const float higher = pitch * std::exp2(stray() / 4);
        Filter lowPass, highPass;
        std::vector<float> phases(tones.size());
        float bending = 0;
        // The first repeat can stray to before the start, and a negative float must not be cast to
        // an unsigned index.
        const auto first = std::size_t(std::max(0.0f, (layer.Start + delay) * SoundRate));
        const float length = layer.Attack + layer.Hold + layer.Decay;
        for (std::size_t i = 0; first + i < sound.Size() && float(i) < length * SoundRate; ++i) {
            const float t = float(i) / SoundRate;
            const float fall = std::max(0.0f, t - layer.Attack - layer.Hold);
            // The lower bounds keep an attack or decay of 0 from dividing by zero. When fall
            // reaches Decay the power gives 0.001, where the layer stops.
            const float envelope = std::min(1.0f, t / std::max(layer.Attack, 1e-4f)) *
                                   std::pow(0.001f, fall / std::max(layer.Decay, 1e-3f));
            // At t = Glide this is 1 - exp(-3), about 0.95. The pitch glides by ratio, so 440 to
            // 880 hertz is then at about 850.
            const float way = 1 - std::exp(-3 * t / std::max(layer.Glide, 1e-3f));
            float hertz = layer.PitchTo > 0 ? layer.Pitch * std::pow(layer.PitchTo / layer.Pitch, way) : layer.Pitch;
            hertz *= higher * (1 + layer.Vibrato * std::sin(Turn * layer.VibratoRate * t));
            bending += hertz * layer.ModulationRatio / SoundRate;
            const float bend = layer.Modulation * envelope * std::sin(Turn * bending);
            float value = 0;
            for (std::size_t tone = 0; tone < tones.size(); ++tone) {
                phases[tone] += hertz * tones[tone] / SoundRate;
                phases[tone] -= std::floor(phases[tone]);  // a long hum would drift out of tune
                value += ShapeAt(layer.Shape, phases[tone] + bend, noise);
            }
            // New filter settings every 16 samples are enough for a glide and save work. Step 0 is
            // among them, so the filters are set before their first use.
            if (i % 16 == 0) {
                lowPass.Set(layer.LowPassTo > 0 ? layer.LowPass * std::pow(layer.LowPassTo / layer.LowPass, way)
                                                : layer.LowPass,
                            layer.Resonance);
                highPass.Set(layer.HighPass, 0);
            }
            if (layer.LowPass < 20000 || layer.LowPassTo > 0) lowPass.Step(value), value = lowPass.low;
            if (layer.HighPass > 0) highPass.Step(value), value = highPass.high;
            value *= envelope * loudness;
            // The squares of both factors add up to 2 at each Pan from -1 to 1, which keeps the
            // power the same: 1 and 1 in the middle, 0 and 1.41 at the right.
            sound.left[first + i] += value * std::sqrt(1 - layer.Pan);
            sound.right[first + i] += value * std::sqrt(1 + layer.Pan);
        }
        level *= layer.Fading;
        pitch *= layer.Rising;
    }
}

}  // namespace

AudioSamples MakeSound(const SoundRecipe& recipe) {
    float length = recipe.Length;
    if (length <= 0) {
        for (const auto& layer : recipe.Layers) length = std::max(length, LengthOf(layer));
        // Leaves time for the reverberation: a room of 0.8 seconds adds 0.56.
        length += recipe.Room > 0 ? recipe.RoomTime * 0.7f : 0;
    }
    const auto frames = std::size_t(std::max(length, 0.01f) * SoundRate);
    // A loop is rendered a quarter longer than wanted, and MakeLoop gets the wanted count.
    Stereo sound(recipe.Loops ? frames + frames / 4 : frames);
    for (std::size_t i = 0; i < recipe.Layers.size(); ++i) AddLayer(sound, recipe.Layers[i], std::uint32_t(i + 1));
    if (recipe.Drive > 0) {
        // tanh keeps each sample within -1 to 1 however high the gain: a Drive of 0.5 multiplies
        // by 5 first.
        for (auto* side : {&sound.left, &sound.right})
            for (auto& sample : *side) sample = std::tanh(sample * (1 + recipe.Drive * 8));
    }
    AddRoom(sound, recipe.Room, recipe.RoomTime);
    if (recipe.Loops) {
        MakeLoop(sound, frames);
    } else {
        // No click at the end.
        const std::size_t fade = std::min<std::size_t>(frames, 480);
        for (std::size_t i = 0; i < fade; ++i) {
            const float share = float(i) / float(fade);
            sound.left[frames - 1 - i] *= share;
            sound.right[frames - 1 - i] *= share;
        }
    }
    return Finish(sound, recipe.Level, recipe.Stereo);
}

}  // namespace cook
