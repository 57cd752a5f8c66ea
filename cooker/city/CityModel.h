// The triangles of a district or a room while they grow: in chunks, and apart by how far they are seen.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "cooker/city/paint/CityTextures.h"
#include "engine/render/WorldLook.h"

namespace cook {

enum class Part { Walls, Props, Life, Ground, Halos, Cones, Count };

// A lamp, a sign or a shop window, as it lights the ground.
struct GroundLight {
    Vec3 position;
    Vec3 colour;
    float radius;
};

// Turned about the upright axis; z forward.
struct Frame3 {
    Vec3 origin{0};
    Vec2 forward{0, 1};
    Vec2 slope{0};  // how much the ground rises to the east and to the north

    Vec3 At(float x, float y, float z) const {
        const Vec2 out(forward.y * x + forward.x * z, -forward.x * x + forward.y * z);
        return origin + Vec3(out.x, y + out.x * slope.x + out.y * slope.y, out.y);
    }
    Vec3 Way(float x, float y, float z) const { return At(x, y, z) - origin; }
};

// The corners of a halo hold its radius in millimetres.
inline float HaloRadius(const MeshVertex& corner) { return float(corner.uv[0]) / 1000; }

// Which picture of an array: each kind of place counts its own.
struct LayerIndex {
    std::int8_t number = 0;
    LayerIndex() = default;
    template<class Layer>
        requires std::is_enum_v<Layer>
    LayerIndex(Layer layer) : number(std::int8_t(layer)) {}
};

class CityModel {
public:
    struct Chunk {
        std::array<MeshData, std::size_t(Part::Count)> parts;
    };

    CityModel(Vec2 low, Vec2 high, float chunkSize);

    // What follows belongs to the chunk at this place.
    void GoTo(Vec3 place) { _chunk = ChunkAt({place.x, place.z}); }
    void GoTo(Vec2 place) { _chunk = ChunkAt(place); }
    // While it lives, things count as props, or as life: they are seen from nearby only.
    class AsProps {
    public:
        explicit AsProps(CityModel& model, Part part = Part::Props)
            : _model(model), _before(std::exchange(model._part, part)) {}
        ~AsProps() { _model._part = _before; }

    private:
        CityModel& _model;
        Part _before;
    };

    struct Look {
        LayerIndex layer = CityLayer::Plain;
        Vec3 tint{1};
        Vec2 uvLow{0}, uvHigh{0.25f};  // v upwards
        bool shines = false;           // as bright as its tint, whatever the light
        int paint = 0;                 // of close shapes: the tint is a shade of this colour where they stand
        bool isSkin = false;           // of people from afar
    };
    static Look Lit(Vec3 light) { return {CityLayer::Shine, light, {0, 0}, {0.1f, 0.1f}, true}; }
    static Look Painted(std::uint32_t hex, float share = 1) { return {CityLayer::Plain, Linear(hex) * (2 * share)}; }
    static Look Of(Detail detail, Vec3 tint = Vec3{1});
    // For close shapes: the colour with this number, from 1 on, that is given where they stand.
    static Look Given(int paint, Vec3 shade = Vec3{1}) { return {.tint = shade, .paint = paint}; }

    // Corners as seen from the front: bottom left, bottom right, top right, top left.
    void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Look& look) { Quad(a, b, c, d, look, std::nullopt); }
    void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Look& look, std::optional<Vec3> normal);
    void QuadBothSides(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Look& look);
    void Triangle(Vec3 a, Vec3 b, Vec3 c, const Look& look);  // counter-clockwise from the front
    void Box(const Frame3& frame, Vec3 low, Vec3 high, const Look& look, bool hasBottom = false);
    void Beam(Vec3 from, Vec3 to, float radius, const Look& look);
    void Cable(Vec3 from, Vec3 to, float radius, const Look& look, Vec3 across = Up);
    void Drum(const Frame3& frame, float bottom, float top, float lowRadius, float highRadius, int sides,
              const Look& look, bool hasLid = true);
    // Sides that meet in a tip, which may lie below.
    void Spire(const Frame3& frame, float foot, float tip, float radius, int sides, const Look& look);
    // A smooth sheet: corners in rows, as seen from the front: from left to right, and from below upwards. If it is
    // round, the last column meets the first. What faces up is brighter, what faces down darker and bluer.
    struct Corner {
        Vec3 place, shade{1};
    };
    void Sheet(std::span<const Corner> corners, int columns, bool isRound, const Look& look);
    // A round thing along a line: from below upwards, or from the hand to the shoulder. Its right is the same all
    // along. Its rings look along the line, or the way that is given.
    struct Ring {
        Vec3 middle;
        float wide, deep;  // half of it
        Vec3 shade{1};
    };
    void Limb(std::span<const Ring> rings, int sides, Vec3 right, const Look& look, std::optional<Vec3> way = {});
    // As a lathe makes it: rings upwards, with edges between them.
    struct Groove {
        float height, radius;
    };
    void Lathe(const Frame3& frame, std::initializer_list<Groove> grooves, int sides, const Look& look);
    // Corners with light and a picture's place of their own, and triangles, counter-clockwise from the front.
    struct PatchCorner {
        Vec3 place, normal, tint{1};
        Vec2 uv{0.1f};
    };
    void Patch(std::span<const PatchCorner> corners, std::span<const std::uint32_t> triangles, const Look& look);
    // While it lives, all that is added is one thing. Where its detail, in metres, is smaller than a pixel, that which
    // follows StandIn stands there alone.
    class AsThing {
    public:
        AsThing(CityModel& model, float detail) : _model(model), _detail(detail), _first(Next()) {}
        ~AsThing() {
            auto& mesh = _model.Mesh();
            if (_closeUp)
                mesh.closeUps.push_back(*_closeUp), mesh.closeUps.back().piece = std::uint32_t(mesh.pieces.size());
            const std::uint32_t end = Next(), standIn = _standIn.value_or(end);
            mesh.pieces.push_back(
                {.detail = _detail, .indices = {_first, standIn - _first}, .coarser = {standIn, end - standIn}});
        }
        void StandIn() { _standIn = Next(); }
        // What whoever is near sees instead of all this: one of the shapes of CloseShapes.h.
        void SeenNear(const CloseUp& closeUp) { _closeUp = closeUp; }

    private:
        std::uint32_t Next() const { return std::uint32_t(_model.Mesh().indices.size()); }

        CityModel& _model;
        float _detail;
        std::uint32_t _first;
        std::optional<std::uint32_t> _standIn;
        std::optional<CloseUp> _closeUp;
    };
    // While it lives, all that is added belongs to somebody who stands there and steps aside from cars.
    class AsPerson {
    public:
        AsPerson(CityModel& model, Vec3 feet) : _model(model), _feet(feet), _first(model.Mesh().vertices.size()) {}
        ~AsPerson();

    private:
        CityModel& _model;
        Vec3 _feet;
        std::size_t _first;
    };

    void Halo(Vec3 place, float radius, Vec3 light, WorldLook::HaloKind kind = WorldLook::Glow);
    void Light(Vec3 place, Vec3 colour, float radius) { lights.push_back({place, colour, radius}); }
    void Cone(Vec3 lamp, Vec3 colour, float height = 7.4f);

    // The ground keeps its normals up; triangles clockwise from above.
    struct GroundVertex {
        Vec3 position;
        Vec2 uv;
    };
    void GroundTriangle(const GroundVertex (&corners)[3], LayerIndex layer, Vec3 tint, bool isWater = false);
    // A band on the ground, given by its left and right sides in turn. It wears the ground's own picture, darker by a
    // shade for each of them: where that is 1, nobody sees it end.
    void GroundRibbon(const std::vector<GroundVertex>& sides, const std::vector<float>& shades, LayerIndex layer);

    // The same place on the ground as it is drawn, for something half as wide and long as told: its triangles are long,
    // and lie centimetres off its shape.
    Frame3 OnDrawnGround(const Frame3& thing, Vec2 half) const;
    // How high it is drawn there, if that is no further off than told.
    std::optional<float> GroundAt(Vec3 place, float off = 0.3f) const;

    std::vector<Chunk> chunks;
    std::vector<GroundLight> lights;
    std::vector<std::array<Vec2, 4>> footprints;  // of houses, counter-clockwise from above

private:
    void AddGroundVertex(const GroundVertex& vertex, Vec2 start, int layer, Vec3 tint, bool isWater);
    std::size_t ChunkAt(Vec2 place) const;
    void MakeThin(const std::array<Vec3, 4>& outwards, float radius);
    MeshData& Mesh() { return chunks[_chunk].parts[std::size_t(_part)]; }

    Vec2 _low;
    float _chunkSize;
    int _columns, _rows;
    std::size_t _chunk = 0;
    Part _part = Part::Walls;
};

}  // namespace cook
