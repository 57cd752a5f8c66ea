// Numbers cut to the bits that they need within their range. What lies outside is moved to its edge: it would spill
// into its neighbour's bits.
#pragma once
#include <array>
#include <cmath>

#include "cars/replay/CompactBinary.h"
#include "engine/math/Math.h"

class FloatCompressor {
public:
    FloatCompressor(float min, float max, float precision)
        : _min(min), _max(max), _bitCount(int(std::ceil(std::log10((max - min) / precision) / 0.30103f))) {}

    int BitCount() const { return _bitCount; }
    std::uint32_t MaxUint() const { return (1u << _bitCount) - 1; }
    // Cut off, not rounded, all in single precision.
    std::uint32_t Compress(float value) const {
        if (!(value > _min)) return 0;  // no number, too
        return value < _max ? std::uint32_t((value - _min) / (_max - _min) * float(MaxUint())) : MaxUint();
    }
    float Decompress(std::uint32_t packed) const {
        return _min + (_max - _min) * (float(packed & MaxUint()) / float(MaxUint()));
    }

private:
    float _min, _max;
    int _bitCount;
};

// Packs its components side by side, the first in the lowest bits, into as few bytes as hold them, but two.
template<int N>
class VectorCompressor {
public:
    using Vector = glm::vec<N, float>;

    VectorCompressor(Vector min, Vector max, Vector precision)
        : VectorCompressor(min, max, precision, std::make_integer_sequence<int, N>()) {}
    VectorCompressor(Vector range, Vector precision) : VectorCompressor(-range, range, precision) {}

    int BitCount() const {
        int sum = 0;
        for (const auto& component : _components) sum += component.BitCount();
        return sum;
    }
    void WriteCompressed(const Vector& vector, CompactBinary::Bytes& bytes) const {
        std::uint64_t packed = 0;
        int shift = 0;
        for (int i = 0; i < N; shift += _components[i++].BitCount())
            packed |= std::uint64_t(_components[i].Compress(vector[i])) << shift;
        for (int i = 0; i < ByteCount(); ++i) bytes.push_back(std::uint8_t(packed >> (8 * i)));
    }
    Vector ReadCompressed(std::span<const std::uint8_t>& bytes) const {
        std::uint64_t packed = 0;
        int shift = 0;
        for (const std::uint8_t byte : CompactBinary::Take(bytes, std::size_t(ByteCount()))) {
            packed |= std::uint64_t(byte) << shift;
            shift += 8;
        }
        Vector vector;
        for (int i = 0; i < N; packed >>= _components[i++].BitCount())
            vector[i] = _components[i].Decompress(std::uint32_t(packed));
        return vector;
    }

private:
    template<int... I>
    VectorCompressor(Vector min, Vector max, Vector precision, std::integer_sequence<int, I...>)
        : _components{FloatCompressor(min[I], max[I], precision[I])...} {}
    int ByteCount() const { return std::max(2, (BitCount() + 7) / 8); }

    std::array<FloatCompressor, N> _components;
};
using Vector2Compressor = VectorCompressor<2>;
using Vector3Compressor = VectorCompressor<3>;
using Vector4Compressor = VectorCompressor<4>;
