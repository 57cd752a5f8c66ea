// The compact form in which car events, trick states and replay records travel between players. Peers with other
// builds read it, so it is fixed byte by byte:
//
// - Numbers are little endian, without padding: bool 1 byte, integers and enumerations 4, floats 4, vectors three
//   floats, shares their number from 0 to 100.
// - A record is the number of its members in one byte, then the members; 255 stands for none. A reader takes fewer
//   members than it knows, so that records can grow at their end.
// - A car event has a byte before it that says which it is, 255 for none.
// - A definition is a byte for whether there is one, then its id as a text.
// - A list is the number of its entries, -1 for none, then the entries.
#pragma once
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/data/Fields.h"

struct CompactBinaryError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class CompactBinary {
public:
    using Bytes = std::vector<std::uint8_t>;

    template<class T>
    static Bytes Serialise(const T& value) {
        Bytes bytes;
        Write(TableOf<T>(), &value, bytes);
        return bytes;
    }
    // Throws CompactBinaryError where the bytes are damaged.
    template<class T>
    static T Deserialise(std::span<const std::uint8_t> bytes) {
        T value{};
        Read(TableOf<T>(), &value, bytes);
        return value;
    }

    // Piece by piece: adds to the bytes, or takes from their start.
    static void Write(const TypeTable& type, const void* value, Bytes& bytes);
    static void Read(const TypeTable& type, void* value, std::span<const std::uint8_t>& bytes);

    // A number of its own size.
    template<class T>
    static void Put(Bytes& bytes, T value) {
        const auto* first = reinterpret_cast<const std::uint8_t*>(&value);
        bytes.insert(bytes.end(), first, first + sizeof(T));
    }
    template<class T>
    static T Take(std::span<const std::uint8_t>& bytes) {
        T value;
        std::memcpy(&value, Take(bytes, sizeof(T)).data(), sizeof(T));
        return value;
    }
    static std::span<const std::uint8_t> Take(std::span<const std::uint8_t>& bytes, std::size_t count) {
        if (bytes.size() < count) throw CompactBinaryError("The record ends too early");
        const auto taken = bytes.first(count);
        bytes = bytes.subspan(count);
        return taken;
    }
};
