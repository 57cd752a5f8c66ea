// What of a place is seen from where, found out while it was cooked: nothing is drawn that houses and hills hide.
#pragma once
#include <span>

#include "engine/assets/Asset.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

// The ground in squares, each with a bit for every thing that is seen from there.
class SightMap final : public Asset {
public:
    static constexpr float Height = 9;  // metres above a square's lowest ground up to which eyes see no more than that

    Vec2 Corner{0};
    float SquareSize = 1;
    int Columns = 1;
    int Things = 0;
    std::vector<float> Floors;        // of each square; Unknown: whoever is there may see everything
    std::vector<std::uint64_t> Seen;  // words of each square, one after the other
    static constexpr float Unknown = 1e9f;

    std::size_t WordsEach() const { return (std::size_t(Things) + 63) / 64; }
    // None where everything may be seen.
    std::span<const std::uint64_t> From(Vec3 eye) const;

    std::string Write() const;
    static SightMap* Read(const std::string& key, std::string_view bytes);  // throws AssetError
};

class Sightlines final : public ListedComponent<Sightlines> {
public:
    Ref<SightMap> Map;
    FIELDS(Sightlines, Map)

    // What an eye sees of the renderers that have a SightNumber.
    class View {
    public:
        bool Shows(int sightNumber) const {
            const auto bit = std::size_t(sightNumber);
            return sightNumber < 0 || bit / 64 >= _seen.size() || (_seen[bit / 64] >> bit % 64 & 1);
        }

    private:
        friend class Sightlines;
        std::span<const std::uint64_t> _seen;
    };
    static View From(Vec3 eye);
};
