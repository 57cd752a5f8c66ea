// Plain values one after the other, as packed files hold them. Reading checks every length.
#pragma once
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Values are stored in the machine's own layout and byte order, with no mark of their type, so a
// ByteReader has to take them back with the same types in the same order.
class ByteWriter {
public:
    template<class T>
        requires std::is_trivially_copyable_v<T>
    void Add(const T& value) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    // A 32-bit length comes first, with no terminator after the text: "abc" takes 7 bytes. In
    // AddList that number counts elements, not bytes.
    void AddText(std::string_view text) {
        Add(std::uint32_t(text.size()));
        bytes.append(text);
    }
    template<class T>
    void AddList(std::span<const T> values) {
        Add(std::uint32_t(values.size()));
        bytes.append(reinterpret_cast<const char*>(values.data()), values.size_bytes());
    }
    std::string bytes;
};

// Works on a view: the buffer must outlive the reader and the texts from GetText, which point into
// it. GetList copies.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : _rest(bytes) {}
    template<class T>
        requires std::is_trivially_copyable_v<T>
    T Get() {
        T value;
        // Copied because a value may lie at an address that is not aligned for T.
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    std::string_view GetText() {
        const auto size = Get<std::uint32_t>();
        return {Take(size), size};
    }
    template<class T>
    std::vector<T> GetList() {
        const std::size_t count = Get<std::uint32_t>(), size = count * sizeof(T);
        // Taken before the vector is made, so a count larger than the data throws before memory is
        // allocated for it.
        const char* data = Take(size);
        std::vector<T> values(count);
        if (count > 0) std::memcpy(values.data(), data, size);
        return values;
    }

    bool IsAtEnd() const { return _rest.empty(); }

private:
    const char* Take(std::size_t size) {
        if (size > _rest.size()) throw std::runtime_error("it ends too early");
        const char* data = _rest.data();
        _rest.remove_prefix(size);
        return data;
    }
    std::string_view _rest;
};
