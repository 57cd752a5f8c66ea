/*
 * Makes reverberation one sample at a time: four damped feedback delays run side by side, and
 * their average passes through two all-pass delays in a row.
 */
#include "engine/audio/Echo.h"

#include <cmath>

Echo::Echo(int side) {
    constexpr int lengths[] = {1557, 1617, 1491, 1422}, blurs[] = {225, 556};
    for (std::size_t i = 0; i < 4; ++i) _lines[i].cells.resize(std::size_t(lengths[i] + side));
    for (std::size_t i = 0; i < 2; ++i) _blurs[i].cells.resize(std::size_t(blurs[i] + side));
}

void Echo::SetLength(float samples) {
    if (samples == _length) return;
    _length = samples;
    // Each round through a line takes its own length, so the factor is chosen to reach a
    // thousandth after the given samples: 1557 cells and 48000 samples give about 0.8.
    for (auto& line : _lines) line.kept = std::pow(0.001f, float(line.cells.size()) / samples);
}

float Echo::Step(float sample) {
    constexpr float nothing = 1e-18f;  // numbers that fade out entirely are slow to calculate with
    float sum = 0;
    for (auto& line : _lines) {
        float& cell = line.cells[line.place];
        sum += cell;
        line.damped += (cell - line.damped) * 0.6f;
        cell = sample + line.damped * line.kept + nothing;
        line.Advance();
    }
    sum *= 0.25f;
    for (auto& blur : _blurs) {
        float& cell = blur.cells[blur.place];
        const float out = cell - 0.5f * sum;
        cell = sum + 0.5f * out;
        sum = out;
        blur.Advance();
    }
    return sum;
}
