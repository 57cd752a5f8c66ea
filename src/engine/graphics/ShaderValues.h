// Values that shaders read by name: of a material, of a single renderer, of a command buffer or of everything that is
// drawn. Where several of them hold a value, the closest to the thing that is drawn wins, in this order: renderer,
// material, global.
#pragma once
#include <compare>
#include <cstddef>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "engine/math/Math.h"

class Texture;

// The number of a name. Finding it costs a look-up: keep it where it is used every frame.
//     static const PropertyId Opacity = "_Opacity";
class PropertyId {
public:
    PropertyId(std::string_view name);
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
    int Number() const { return _number; }
    const std::string& Name() const;
    friend auto operator<=>(PropertyId, PropertyId) = default;

private:
    int _number;
};

template<>
struct std::hash<PropertyId> {
    std::size_t operator()(PropertyId id) const noexcept { return std::size_t(id.Number()); }
};

class ShaderValues {
public:
    void SetFloat(PropertyId id, float value) { Write(id, Kind::Float, &value, 1); }
    void SetInt(PropertyId id, int value) { Write(id, Kind::Int, &value, 1); }
    void SetVector(PropertyId id, const Vec4& value) { Write(id, Kind::Vector, &value, 4); }
    void SetColour(PropertyId id, const Colour& value) { Write(id, Kind::Vector, &value, 4); }
    void SetMatrix(PropertyId id, const Mat4& value) { Write(id, Kind::Matrix, &value, 16); }
    void SetTexture(PropertyId id, const Texture* texture);  // none: what the shader starts with
    void SetFloats(PropertyId id, std::span<const float> values) {
        Write(id, Kind::Float, values.data(), values.size());
    }
    void SetVectors(PropertyId id, std::span<const Vec4> values) {
        Write(id, Kind::Vector, values.data(), values.size() * 4);
    }
    void SetMatrices(PropertyId id, std::span<const Mat4> values) {
        Write(id, Kind::Matrix, values.data(), values.size() * 16);
    }

    // What is not there reads as 0 or none.
    bool Has(PropertyId id) const { return Find(id) != nullptr; }
    float GetFloat(PropertyId id) const;
    int GetInt(PropertyId id) const;
    Vec4 GetVector(PropertyId id) const;
    Colour GetColour(PropertyId id) const;
    Texture* GetTexture(PropertyId id) const;
    std::span<const float> GetFloats(PropertyId id) const;  // of any kind, one after the other

    void SetAll(const ShaderValues& other);  // adds and replaces
    void Remove(PropertyId id);
    void Clear();
    bool IsEmpty() const { return _entries.empty(); }

    enum class Kind : std::uint8_t { Float, Int, Vector, Matrix, Texture };
    struct Entry {
        PropertyId id;
        Kind kind;
        std::uint32_t first, count;  // of _numbers, or the place in _textures
    };
    const Entry* Find(PropertyId id) const;
    const void* DataOf(const Entry& entry) const { return _numbers.data() + entry.first; }

private:
    void Write(PropertyId id, Kind kind, const void* data, std::size_t count);
    Entry& Place(PropertyId id, Kind kind, std::size_t count);

    std::vector<Entry> _entries;  // by id
    std::vector<float> _numbers;  // integers lie here bit by bit
    std::vector<Ref<Texture>> _textures;
};
