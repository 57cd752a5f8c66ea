// Small parts that all generators of sound share.
#pragma once
#include <cmath>
#include <cstdint>
#include <numbers>
#include <vector>

#include "engine/audio/AudioClip.h"

namespace cook {

inline constexpr int SoundRate = 48000;
inline constexpr float Turn = 2 * std::numbers::pi_v<float>;

class Noise {
public:
    explicit Noise(std::uint32_t seed = 1) : _state(seed * 2654435761u | 1) {}
    float Next() {
        _state ^= _state << 13, _state ^= _state >> 17, _state ^= _state << 5;
        return float(_state >> 8) / 8388608.0f - 1;
    }

private:
    std::uint32_t _state;
};

// A state-variable filter: low, band and high pass at once.
class Filter {
public:
    void Set(float hertz, float resonance) {
        _g = std::tan(std::numbers::pi_v<float> * std::clamp(hertz, 10.0f, 0.45f * SoundRate) / SoundRate);
        _k = 2 - 1.98f * std::clamp(resonance, 0.0f, 1.0f);
    }
    void Step(float in) {
        const float a = 1 / (1 + _g * (_g + _k));
        const float v3 = in - _s2;
        band = a * (_s1 + _g * v3);
        low = _s2 + _g * band;
        high = in - _k * band - low;
        _s1 = 2 * band - _s1;
        _s2 = 2 * low - _s2;
    }
    float low = 0, band = 0, high = 0;

private:
    float _g = 0.1f, _k = 2, _s1 = 0, _s2 = 0;
};

struct Stereo {
    std::vector<float> left, right;
    explicit Stereo(std::size_t frames = 0) : left(frames), right(frames) {}
    std::size_t Size() const { return left.size(); }
};

void AddRoom(Stereo& sound, float share, float seconds);
// The end flows into the beginning: what follows the length is folded under the start.
void MakeLoop(Stereo& sound, std::size_t frames);
// The loudest sample reaches the level.
AudioSamples Finish(const Stereo& sound, float level, bool isStereo);
AudioSamples FinishAsLoudAs(float lufs, const Stereo& sound);  // for one channel

}  // namespace cook
