/*
 * Measures loudness by filtering each side as the ear would, then summing its power in steps of
 * 0.1 s. Blocks of several steps are averaged from these, gated to drop pauses, and turned into
 * LUFS at the end. The true peak goes its own way, from the unfiltered samples. Averages are taken
 * of powers, not of decibels, which would weigh quiet blocks too heavily.
 */
#include "engine/audio/Loudness.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/audio/AudioOutput.h"

namespace {

constexpr std::size_t Step = AudioOutput::Rate / 10;  // blocks overlap by steps of 0.1 s

// Zero power has no logarithm; -200 lies far below Silence, so the gates drop it.
float ToLufs(double power) { return power > 0 ? float(-0.691 + 10 * std::log10(power)) : -200; }

// The head shadows low tones less than high ones, and the ear hardly hears the lowest. The numbers hold for 48 kHz.
class Ear {
public:
    double Step(double in) {
        const double head =
            _head.Step(in, 1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
        return _depth.Step(head, 1, -2, 1, -1.99004745483398, 0.99007225036621);
    }

private:
    struct Stage {
        double one = 0, two = 0;
        double Step(double in, double b0, double b1, double b2, double a1, double a2) {
            // Both halves of the filter share this one state, so two past values are enough for
            // each stage.
            const double state = in - a1 * one - a2 * two;
            const double out = b0 * state + b1 * one + b2 * two;
            // The older value must be overwritten first, or both would hold the new state.
            two = one, one = state;
            return out;
        }
    };
    Stage _head, _depth;
};

// The power that the ear gets in each step of 0.1 s, both sides together.
std::vector<double> StepPowers(std::span<const float> stereo) {
    // A last step that is not full is left out, so a recording under 0.1 s gives no powers.
    std::vector<double> powers(stereo.size() / 2 / Step);
    for (std::size_t side = 0; side < 2; ++side) {
        // Each side starts with a fresh filter; otherwise the end of the left would ring into the
        // right.
        Ear ear;
        for (std::size_t i = 0; i < powers.size() * Step; ++i) {
            const double heard = ear.Step(stereo[i * 2 + side]);
            powers[i / Step] += heard * heard / double(Step);
        }
    }
    return powers;
}

// Ten steps in blocks of 4 give 7 overlapping blocks. With stepsBetween equal to stepsEach they
// lie end to end, and an incomplete last one is dropped.
std::vector<double> BlockPowers(const std::vector<double>& steps, std::size_t stepsEach, std::size_t stepsBetween = 1) {
    std::vector<double> blocks;
    for (std::size_t first = 0; first + stepsEach <= steps.size(); first += stepsBetween) {
        double sum = 0;
        for (std::size_t i = 0; i < stepsEach; ++i) sum += steps[first + i];
        blocks.push_back(sum / double(stepsEach));
    }
    return blocks;
}

double Mean(const std::vector<double>& powers) {
    double sum = 0;
    for (const double power : powers) sum += power;
    return powers.empty() ? 0 : sum / double(powers.size());
}

// Without silence, and without what is so much quieter than the rest that nobody notices it.
std::vector<double> WithoutPauses(std::vector<double> powers, float belowMean) {
    std::erase_if(powers, [](double power) { return ToLufs(power) <= Loudness::Silence; });
    // The mean is taken after silence has gone, so long pauses do not pull the second limit down.
    const float least = ToLufs(Mean(powers)) - belowMean;
    std::erase_if(powers, [&](double power) { return ToLufs(power) <= least; });
    return powers;
}

// The wave between two samples, at three more places.
float TruePeak(std::span<const float> stereo) {
    constexpr int places = 4, reach = 16;
    std::array<std::array<float, 2 * reach>, places> weights{};
    for (int place = 0; place < places; ++place)
        for (int i = 0; i < 2 * reach; ++i) {
            // At place 0 and i 15 this is 0 and the weight 1, while the other weights there are
            // practically 0: the first place gives the sample itself. The other places lie a
            // quarter, a half and three quarters of the way to the next sample.
            const double away = double(i - reach + 1) - double(place) / places;
            const double turn = std::numbers::pi * away;
            // Fades the endless sine curve to 0 at 16 samples away, where the table stops.
            const double window = 0.5 + 0.5 * std::cos(turn / reach);
            weights[std::size_t(place)][std::size_t(i)] = float(away == 0 ? 1 : std::sin(turn) / turn * window);
        }
    float peak = 0;
    const auto frames = std::ptrdiff_t(stereo.size() / 2);
    for (int side = 0; side < 2; ++side)
        for (std::ptrdiff_t frame = 0; frame < frames; ++frame) {
            const float sample = std::abs(stereo[std::size_t(frame * 2 + side)]);
            const float next = frame + 1 < frames ? std::abs(stereo[std::size_t(frame * 2 + 2 + side)]) : 0;
            // Saves the costly sums where both neighbours are under half of the peak found so far.
            if (std::max(sample, next) < peak / 2) continue;  // the top lies elsewhere
            for (const auto& weight : weights) {
                float sum = 0;
                for (std::ptrdiff_t i = 0; i < 2 * reach; ++i)
                    if (const auto at = frame + i - reach + 1; at >= 0 && at < frames)
                        sum += weight[std::size_t(i)] * stereo[std::size_t(at * 2 + side)];
                peak = std::max(peak, std::abs(sum));
            }
        }
    // The floor keeps the logarithm finite: silence gives -120 dB.
    return 20 * std::log10(std::max(peak, 1e-6f));
}

}  // namespace

Loudness Loudness::Of(std::span<const float> stereo) {
    Loudness loudness;
    const auto steps = StepPowers(stereo);
    const auto moments = BlockPowers(steps, 4);
    if (!moments.empty()) loudness.loudest = std::max(Silence, ToLufs(*std::ranges::max_element(moments)));
    // If the gates leave nothing, the default, Silence, stands.
    if (const auto heard = WithoutPauses(moments, 10); !heard.empty()) loudness.integrated = ToLufs(Mean(heard));
    if (auto parts = WithoutPauses(BlockPowers(steps, 30), 20); !parts.empty()) {
        std::ranges::sort(parts);
        const auto at = [&](double share) {
            // With 21 sorted parts, 0.95 picks index 19 and 0.1 picks index 2, so a few extreme
            // parts do not set the range.
            return ToLufs(parts[std::size_t(std::lround(share * double(parts.size() - 1)))]);
        };
        loudness.range = at(0.95) - at(0.1);
    }
    loudness.truePeak = TruePeak(stereo);
    return loudness;
}

std::vector<float> Loudness::Course(std::span<const float> stereo, float seconds) {
    // Rounded to whole steps, at least one: 0.25 s becomes 3 steps, 0.3 s.
    const auto steps = std::size_t(std::max(1.0f, std::round(seconds * 10)));
    std::vector<float> course;
    for (const double power : BlockPowers(StepPowers(stereo), steps, steps))
        course.push_back(std::max(Silence, ToLufs(power)));
    return course;
}
