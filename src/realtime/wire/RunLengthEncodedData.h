// Runs of equal values, up to 255 long.
#pragma once
#include "cars/simulation/CarInput.h"

// Run says how a value is packed: static Packed Pack(const T&), static T Unpack(Packed).
template<class T, class Packed, class Run>
class RunLengthEncodedPackableData {
public:
    // Encode leaves 1 to 255 here. A run of 0 that comes in a message decodes to nothing.
    std::uint8_t Length = 0;
    Packed _packedValue{};

    T Value() const { return Run::Unpack(_packedValue); }

    static std::vector<Run> Encode(const std::vector<T>& values) {
        std::vector<Run> runs;
        for (const T& value : values) {
            const Packed packed = Run::Pack(value);
            // Emptiness is tested first, since back() needs an element. A full run is closed
            // because one more would wrap the byte to 0. Packed forms are compared, so values that
            // pack alike share a run.
            if (runs.empty() || runs.back().Length == 255 || runs.back()._packedValue != packed)
                runs.emplace_back()._packedValue = packed;
            ++runs.back().Length;
        }
        return runs;
    }
    static std::vector<T> Decode(const std::vector<Run>& runs) {
        std::vector<T> values;
        for (const Run& run : runs) values.insert(values.end(), run.Length, run.Value());
        return values;
    }
};

// Names itself as Run, which lets the base call its Pack and Unpack statically.
class RunLengthEncodedCarInput final
    : public RunLengthEncodedPackableData<CarInput, std::int32_t, RunLengthEncodedCarInput> {
public:
    static std::int32_t Pack(const CarInput& input) { return CarInputPacker::Pack(input); }
    static CarInput Unpack(std::int32_t packed) { return CarInputPacker::Unpack(packed); }
};
