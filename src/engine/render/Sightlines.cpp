#include "engine/render/Sightlines.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/data/Bytes.h"

REGISTER_TYPE(Sightlines);

static const bool IsKindKnown = Assets::RegisterKind(
    "sights", [](const std::string& key, std::string bytes) -> Asset* { return SightMap::Read(key, bytes); });

std::span<const std::uint64_t> SightMap::From(Vec3 eye) const {
    const Vec2 square = glm::floor((Vec2(eye.x, eye.z) - Corner) / SquareSize);
    const Vec2 end(Columns, Floors.size());
    if (!(square.x >= 0 && square.x < end.x && square.y >= 0 && square.y < end.y)) return {};
    const auto index = std::size_t(square.y) * std::size_t(Columns) + std::size_t(square.x);
    if (index >= Floors.size()) return {};
    const float floor = Floors[index];
    if (eye.y < floor || eye.y > floor + Height) return {};
    return std::span(Seen).subspan(index * WordsEach(), WordsEach());
}

std::string SightMap::Write() const {
    ByteWriter out;
    out.Add(Corner.x);
    out.Add(Corner.y);
    out.Add(SquareSize);
    out.Add(Columns);
    out.Add(Things);
    out.AddList(std::span(Floors));
    out.AddList(std::span(Seen));
    return std::move(out.bytes);
}

SightMap* SightMap::Read(const std::string& key, std::string_view bytes) {
    try {
        auto map = MakeOwned<SightMap>();
        ByteReader in(bytes);
        map->Corner.x = in.Get<float>();
        map->Corner.y = in.Get<float>();
        map->SquareSize = in.Get<float>();
        map->Columns = in.Get<int>();
        map->Things = in.Get<int>();
        map->Floors = in.GetList<float>();
        map->Seen = in.GetList<std::uint64_t>();
        if (map->Columns < 1 || map->Floors.size() % std::size_t(map->Columns) != 0 || !(map->SquareSize > 0) ||
            map->Things < 0 || map->Seen.size() != map->Floors.size() * map->WordsEach())
            throw std::runtime_error("its squares do not fit together");
        return map.release();
    } catch (const std::runtime_error& error) {
        throw AssetError(key, error.what());
    }
}

Sightlines::View Sightlines::From(Vec3 eye) {
    View view;
    if (!All().empty() && All().back()->Map) view._seen = All().back()->Map->From(eye);
    return view;
}
