// What comes back from the walls of a place: four delays that feed themselves, blurred by two short ones. Each side of
// the listener has its own, a little different.
#pragma once
#include <array>
#include <vector>

class Echo {
public:
    static constexpr int Left = 0, Right = 23;
    explicit Echo(int side);

    void SetLength(float samples);  // until it is gone

    // The sample with a share of echo.
    float Mix(float sample, float share) { return sample + (Step(sample) * 1.5f - sample * 0.3f) * share; }

private:
    struct Line {
        std::vector<float> cells;
        std::size_t place = 0;
        float damped = 0, kept = 0;
        void Advance() { place = place + 1 == cells.size() ? 0 : place + 1; }
    };
    float Step(float sample);

    std::array<Line, 4> _lines;
    std::array<Line, 2> _blurs;
    float _length = 0;
};
