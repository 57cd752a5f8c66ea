// Triangles for the graphics card. They are uploaded when they are first drawn after a change.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/graphics/DeviceCopy.h"
#include "engine/graphics/MeshData.h"

// What shaders know the parts of a vertex by: inPosition, inNormal, inUv, inColour, inUv1.
enum class VertexInput : std::uint8_t { Position, Normal, Uv, Colour, Uv1 };
enum class VertexNumber : std::uint8_t {
    Float,
    Byte,
    Short,
    UnsignedByteShare
};  // the last one: 0 to 255 reads as 0 to 1

struct VertexPart {
    VertexInput input;
    VertexNumber number;
    int count;
    int offset;  // bytes
};
struct VertexLayout {
    int size;  // bytes
    std::vector<VertexPart> parts;

    static const VertexLayout& Cooked();   // MeshVertex
    static const VertexLayout& Dynamic();  // DynamicVertex
};

// The vertex of meshes that code makes anew every frame.
struct DynamicVertex {
    Vec3 position{0};
    Vec3 normal{0, 1, 0};
    Vec4 colour{1};
    Vec2 uv{0};
};
static_assert(sizeof(DynamicVertex) == 48);

// What a cooked mesh consists of, for code that asks where its triangles lie.
struct MeshTriangles {
    std::span<const MeshVertex> vertices;
    std::span<const std::uint32_t> indices;
};

class Mesh final : public Asset {
public:
    Mesh() = default;
    explicit Mesh(MeshData data);

    void Set(MeshData data);
    // Any other vertices. One sub-mesh, unless others are set afterwards.
    template<class Vertex>
    void Set(const VertexLayout& layout, std::span<const Vertex> vertices, std::span<const std::uint32_t> indices,
             const Bounds& bounds) {
        SetBytes(layout, std::as_bytes(vertices), indices, bounds);
    }
    void Set(std::span<const DynamicVertex> vertices, std::span<const std::uint32_t> indices, const Bounds& bounds) {
        SetBytes(VertexLayout::Dynamic(), std::as_bytes(vertices), indices, bounds);
    }
    void SetSubMeshes(std::vector<SubMesh> subMeshes) { _subMeshes = std::move(subMeshes); }
    void Clear() { Set(std::span<const DynamicVertex>(), {}, {}); }

    const std::vector<SubMesh>& SubMeshes() const { return _subMeshes; }
    const std::vector<MeshPiece>& Pieces() const { return _pieces; }
    const std::vector<CloseUp>& CloseUps() const { return _closeUps; }
    const Bounds& GetBounds() const { return _bounds; }
    bool IsEmpty() const { return _indices.empty(); }
    MeshTriangles Triangles() const;  // none where its vertices are no cooked ones
    const VertexLayout& Layout() const { return *_layout; }
    std::span<const std::byte> Vertices() const { return _vertices; }  // as the layout says
    std::span<const std::uint32_t> Indices() const { return _indices; }

    // As packs hold it. Reading throws an error that names the mesh.
    static Mesh* Read(const std::string& key, std::string_view bytes);
    static std::string Write(const MeshData& data);

    mutable DeviceCopy::Holder OnDevice;  // for the graphics device

private:
    void SetBytes(const VertexLayout& layout, std::span<const std::byte> vertices,
                  std::span<const std::uint32_t> indices, const Bounds& bounds);

    const VertexLayout* _layout = &VertexLayout::Dynamic();
    std::vector<std::byte> _vertices;
    std::vector<std::uint32_t> _indices;
    std::vector<SubMesh> _subMeshes;
    std::vector<MeshPiece> _pieces;
    std::vector<CloseUp> _closeUps;
    Bounds _bounds;
};
