// The triangles that a mesh collider stands on, shared by all that use them. Edges between triangles that lie flat
// against each other are known, so that nothing catches on them. They are known within one mesh only: what cars slide
// along (a wall, a kerb) should not be cut in the middle.
//
// As an asset it is of the kind "collision". Generators write one with Write.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/graphics/MeshData.h"

class btCollisionShape;

class CollisionMesh final : public Asset {
public:
    // Triangles run clockwise seen from the front, as everywhere.
    CollisionMesh(std::vector<Vec3> vertices, std::vector<std::uint32_t> indices);
    explicit CollisionMesh(const MeshData& mesh);
    ~CollisionMesh() override;

    const std::vector<Vec3>& Vertices() const { return _vertices; }
    const std::vector<std::uint32_t>& Indices() const { return _indices; }

    static std::string Write(std::span<const Vec3> vertices, std::span<const std::uint32_t> indices);
    static CollisionMesh* Read(const std::string& key, std::string_view bytes);  // throws AssetError

private:
    friend class MeshCollider;
    void Prepare();  // the tree and the edges: by whoever reads it, or else when first needed
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale);

    struct Triangles;
    std::vector<Vec3> _vertices;
    std::vector<std::uint32_t> _indices;
    std::unique_ptr<Triangles> _triangles;
};
