#include "engine/graphics/ShaderValues.h"

#include <algorithm>
#include <cstring>
#include <deque>
#include <unordered_map>

#include "engine/graphics/Texture.h"

namespace {
struct NameTable {
    std::deque<std::string> names;  // they stay where they are
    std::unordered_map<std::string_view, int> numbers;
};
NameTable& Names() {
    static auto& table = *new NameTable;
    return table;
}
}  // namespace

PropertyId::PropertyId(std::string_view name) {
    auto& table = Names();
    if (const auto found = table.numbers.find(name); found != table.numbers.end()) {
        _number = found->second;
        return;
    }
    _number = int(table.names.size());
    table.numbers.emplace(table.names.emplace_back(name), _number);
}

const std::string& PropertyId::Name() const { return Names().names[std::size_t(_number)]; }

const ShaderValues::Entry* ShaderValues::Find(PropertyId id) const {
    const auto found = std::ranges::lower_bound(_entries, id, {}, &Entry::id);
    return found != _entries.end() && found->id == id ? &*found : nullptr;
}

ShaderValues::Entry& ShaderValues::Place(PropertyId id, Kind kind, std::size_t count) {
    if (auto* found = const_cast<Entry*>(Find(id))) {
        if (found->kind == kind && found->count == count) return *found;
        Remove(id);
    }
    const auto first = kind == Kind::Texture ? _textures.size() : _numbers.size();
    if (kind == Kind::Texture)
        _textures.resize(first + 1);
    else
        _numbers.resize(first + count);
    const auto place = std::ranges::lower_bound(_entries, id, {}, &Entry::id);
    return *_entries.insert(place, {id, kind, std::uint32_t(first), std::uint32_t(count)});
}

void ShaderValues::Write(PropertyId id, Kind kind, const void* data, std::size_t count) {
    const auto& entry = Place(id, kind, count);
    if (count > 0) std::memcpy(_numbers.data() + entry.first, data, count * sizeof(float));
}

void ShaderValues::SetTexture(PropertyId id, const Texture* texture) {
    if (!texture) return Remove(id);
    _textures[Place(id, Kind::Texture, 1).first] = const_cast<Texture*>(texture);
}

void ShaderValues::Remove(PropertyId id) {
    const auto* found = Find(id);
    if (!found) return;
    const Entry gone = *found;
    const bool isTexture = gone.kind == Kind::Texture;
    if (isTexture)
        _textures.erase(_textures.begin() + gone.first);
    else
        _numbers.erase(_numbers.begin() + gone.first, _numbers.begin() + gone.first + gone.count);
    _entries.erase(_entries.begin() + (found - _entries.data()));
    for (auto& entry : _entries) {
        if ((entry.kind == Kind::Texture) == isTexture && entry.first > gone.first) entry.first -= gone.count;
    }
}

void ShaderValues::Clear() {
    _entries.clear();
    _numbers.clear();
    _textures.clear();
}

void ShaderValues::SetAll(const ShaderValues& other) {
    if (IsEmpty()) {
        *this = other;
        return;
    }
    for (const auto& entry : other._entries) {
        if (entry.kind == Kind::Texture)
            SetTexture(entry.id, other._textures[entry.first].Get());
        else
            Write(entry.id, entry.kind, other.DataOf(entry), entry.count);
    }
}

std::span<const float> ShaderValues::GetFloats(PropertyId id) const {
    const auto* entry = Find(id);
    if (!entry || entry->kind == Kind::Texture) return {};
    return {_numbers.data() + entry->first, entry->count};
}

int ShaderValues::GetInt(PropertyId id) const {
    const auto* entry = Find(id);
    const auto numbers = GetFloats(id);
    if (numbers.empty()) return 0;
    int value = 0;
    std::memcpy(&value, numbers.data(), sizeof value);
    return entry->kind == Kind::Int ? value : int(numbers[0]);
}

float ShaderValues::GetFloat(PropertyId id) const {
    const auto* entry = Find(id);
    if (entry && entry->kind == Kind::Int) return float(GetInt(id));
    const auto numbers = GetFloats(id);
    return numbers.empty() ? 0 : numbers[0];
}

Vec4 ShaderValues::GetVector(PropertyId id) const {
    const auto numbers = GetFloats(id);
    return numbers.size() < 4 ? Vec4{0} : Vec4{numbers[0], numbers[1], numbers[2], numbers[3]};
}

Colour ShaderValues::GetColour(PropertyId id) const {
    const Vec4 value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

Texture* ShaderValues::GetTexture(PropertyId id) const {
    const auto* entry = Find(id);
    return entry && entry->kind == Kind::Texture ? _textures[entry->first].Get() : nullptr;
}
