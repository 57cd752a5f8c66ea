// How loud a recording is to the ear, as broadcasters measure it: ITU-R BS.1770 and EBU Tech 3342.
#pragma once
#include <span>
#include <vector>

struct Loudness {
    static constexpr float Silence = -70;  // nothing below counts

    float integrated = Silence;  // LUFS, of all that is not silent
    float loudest = Silence;     // of any 0.4 s
    float range = 0;             // LU between its quiet and its loud parts, of 3 s each
    float truePeak = -120;       // dB of full scale, between the samples too

    // Left and right samples at AudioOutput's rate.
    static Loudness Of(std::span<const float> stereo);
    // Of each piece of so many seconds, one after the other.
    static std::vector<float> Course(std::span<const float> stereo, float seconds);
};
