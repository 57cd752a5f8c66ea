/*
 * Measures a stretch of played sound and holds it against a goal. While a Hearing lives,
 * AudioOutput writes interleaved stereo into its vector. Judge stops that, saves the samples as a
 * wave, mixes them down to one channel for the clicks and the spectrum, and takes the loudness
 * from the stereo. Then it empties the vector and records on, so a verdict covers only what came
 * since the last.
 */
#include "tools/hearing.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <fstream>
#include <numbers>
#include <numeric>

#include "engine/audio/AudioOutput.h"
#include "engine/audio/Loudness.h"

namespace {

// Sudden bends of the wave that stand alone: what is rough all around hides them.
int CountClicks(const std::vector<float>& wave) {
    constexpr std::size_t around = 48;
    std::vector<float> bends(wave.size());
    for (std::size_t i = 2; i < wave.size(); ++i) bends[i] = std::abs(wave[i] - 2 * wave[i - 1] + wave[i - 2]);
    int clicks = 0;
    for (std::size_t i = around; i + around < wave.size(); ++i) {
        if (bends[i] < 0.01f) continue;
        float rough = 0;
        // The two nearest neighbours on each side are left out: one stray sample of height h bends
        // the wave three times in a row, by h, 2h and h, and would hide itself.
        for (std::size_t away = 3; away <= around; ++away) rough = std::max({rough, bends[i - away], bends[i + away]});
        // A click that rings on counts once, as the next 480 samples are skipped.
        if (bends[i] > 4 * rough) ++clicks, i += 10 * around;
    }
    return clicks;
}

// The energy of each frequency up to half the rate, in a window of the wave.
std::vector<float> Spectrum(const float* wave, std::size_t size) {
    // The size must be a power of two, since transform halves it down to one.
    std::vector<std::complex<float>> values(size);
    const auto transform = [](auto self, std::complex<float>* values, std::size_t size) -> void {
        if (size < 2) return;
        std::vector<std::complex<float>> odd(size / 2);
        // Needs no copy of the even values: index i is overwritten only once it has been read.
        for (std::size_t i = 0; i < size / 2; ++i) odd[i] = values[i * 2 + 1], values[i] = values[i * 2];
        std::ranges::copy(odd, values + size / 2);
        self(self, values, size / 2);
        self(self, values + size / 2, size / 2);
        for (std::size_t i = 0; i < size / 2; ++i) {
            const auto turned =
                values[size / 2 + i] * std::polar(1.0f, -2 * std::numbers::pi_v<float> * float(i) / float(size));
            values[size / 2 + i] = values[i] - turned;
            values[i] += turned;
        }
    };
    // Fades both ends of the window, so that cutting the wave there spreads less energy into other
    // frequencies.
    for (std::size_t i = 0; i < size; ++i)
        values[i] = wave[i] * (0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * float(i) / float(size)));
    transform(transform, values.data(), size);
    std::vector<float> energy(size / 2);
    for (std::size_t i = 0; i < size / 2; ++i) energy[i] = std::norm(values[i]);
    return energy;
}

float ShareBelowOneKhz(const std::vector<float>& wave) {
    // At a rate of 48000, for instance, 1000 * 4096 / 48000 gives 85, the first bin that no longer
    // counts as low.
    constexpr std::size_t window = 4096, oneKhz = 1000 * window / AudioOutput::Rate;
    // The tiny start keeps silence, or a wave shorter than one window, from dividing by zero; the
    // share is then 0.
    double low = 0, all = 1e-9;
    for (std::size_t start = 0; start + window <= wave.size(); start += window) {
        const auto energy = Spectrum(&wave[start], window);
        low += std::accumulate(energy.begin(), energy.begin() + oneKhz, 0.0);
        all += std::accumulate(energy.begin(), energy.end(), 0.0);
    }
    return float(low / all);
}

void Save(const std::string& file, const std::vector<float>& stereo) {
    AudioSamples samples{2, AudioOutput::Rate, {}};
    for (const float value : stereo) samples.data.push_back(std::int16_t(std::clamp(value, -1.0f, 1.0f) * 32767));
    std::ofstream(file, std::ios::binary) << AudioClip::WriteWave(samples);
}

}  // namespace

Hearing::Hearing() { AudioOutput::Record(&_heard); }
// The output must let go of _heard before the vector is destroyed.
Hearing::~Hearing() { AudioOutput::Record(nullptr); }

bool Hearing::Judge(const std::string& file, std::optional<SoundGoal> goal) {
    AudioOutput::Record(nullptr);
    Save(file, _heard);
    std::vector<float> wave(_heard.size() / 2);
    for (std::size_t i = 0; i < wave.size(); ++i) wave[i] = (_heard[i * 2] + _heard[i * 2 + 1]) / 2;
    const auto loudness = Loudness::Of(_heard);
    _heard.clear();
    AudioOutput::Record(&_heard);

    fmt::print(
        "sound: {:.1f} LUFS, a range of {:.1f} LU, {:.1f} at its loudest, peaks of {:.1f} dB; {} clicks, "
        "{:.0f} % below 1 kHz\n",
        loudness.integrated, loudness.range, loudness.loudest, loudness.truePeak, CountClicks(wave),
        ShareBelowOneKhz(wave) * 100);
    bool isGood = true;
    const auto expect = [&](bool holds, const std::string& what) {
        // A miss is printed and remembered, and the later checks still run.
        if (!holds) fmt::print(stderr, "{}\n", what);
        isGood &= holds;
    };
    expect(loudness.truePeak <= -1, "Peaks may reach -1 dB");
    if (!goal) return isGood;
    // A goal of -20 within 2 accepts -22 to -18.
    expect(std::abs(loudness.integrated - goal->lufs) <= goal->within,
           fmt::format("It should have {:.0f} LUFS, give or take {:.0f}", goal->lufs, goal->within));
    expect(loudness.range >= goal->leastRange,
           fmt::format("It should have a range of {:.0f} LU or more", goal->leastRange));
    return isGood;
}
