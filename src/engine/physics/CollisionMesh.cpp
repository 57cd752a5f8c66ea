/*
 * Turns triangles into Bullet shapes, and into bytes and back. Prepare builds a search tree and
 * edge information once, and the shapes from MakeShape borrow both. They point into this mesh, so
 * it must outlive them and its arrays must stay as they are. Read checks counts, indices and
 * coordinates before it creates a mesh.
 */
#include "engine/physics/CollisionMesh.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <btBulletCollisionCommon.h>

#include <cstring>

#include "engine/assets/Assets.h"

namespace {
constexpr char Signature[4] = {'C', 'O', 'L', '1'};
// Kept for its side effect: initialising it registers the reader.
const bool IsKindKnown = Assets::RegisterKind(
    "collision", [](const std::string& key, std::string bytes) -> Asset* { return CollisionMesh::Read(key, bytes); },
    Assets::MadeBy::Reader);
}  // namespace

struct CollisionMesh::Triangles {
    // Declared before the shape that refers to it, and so destroyed after it.
    btTriangleIndexVertexArray array;
    std::unique_ptr<btBvhTriangleMeshShape> shape;  // owns the tree that the others share
    btTriangleInfoMap edges;
};

CollisionMesh::CollisionMesh(std::vector<Vec3> vertices, std::vector<std::uint32_t> indices)
    : _vertices(std::move(vertices)), _indices(std::move(indices)) {}

CollisionMesh::CollisionMesh(const MeshData& mesh) : _indices(mesh.indices) {
    _vertices.reserve(mesh.vertices.size());
    for (const auto& vertex : mesh.vertices) _vertices.push_back(vertex.position);
}

CollisionMesh::~CollisionMesh() = default;

void CollisionMesh::Prepare() {
    // An empty mesh stays without triangles; MakeShape then returns null and its collider is not
    // attached.
    if (_triangles || _indices.empty()) return;
    _triangles = std::make_unique<Triangles>();
    btIndexedMesh part;
    part.m_numTriangles = int(_indices.size() / 3);
    // Bullet keeps these pointers and copies nothing, so neither vector may grow or move its
    // contents afterwards.
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(_indices.data());
    part.m_triangleIndexStride = 3 * sizeof(std::uint32_t);
    part.m_numVertices = int(_vertices.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(_vertices.data());
    part.m_vertexStride = sizeof(Vec3);
    _triangles->array.addIndexedMesh(part, PHY_INTEGER);
    _triangles->shape = std::make_unique<btBvhTriangleMeshShape>(&_triangles->array, true);
    btGenerateInternalEdgeInfo(_triangles->shape.get(), &_triangles->edges);
}

std::unique_ptr<btCollisionShape> CollisionMesh::MakeShape(Vec3 scale) {
    Prepare();
    if (!_triangles) return nullptr;
    // The shared tree was built at scale one and would not fit scaled triangles.
    if (glm::distance(scale, Vec3{1}) > 1e-4f) throw std::logic_error("a mesh that is not convex cannot be scaled");
    // `false` builds no tree. The shape borrows the shared one and does not free it, so many
    // colliders cost one tree.
    auto shape = std::make_unique<btBvhTriangleMeshShape>(&_triangles->array, true, false);
    shape->setOptimizedBvh(_triangles->shape->getOptimizedBvh());
    shape->setTriangleInfoMap(&_triangles->edges);
    return shape;
}

std::string CollisionMesh::Write(std::span<const Vec3> vertices, std::span<const std::uint32_t> indices) {
    // Signature, two counts, vertices, indices, in the machine's byte order. With 12 bytes to a
    // vertex, a single triangle takes 4 + 8 + 36 + 12 = 60 bytes.
    const std::uint32_t counts[] = {std::uint32_t(vertices.size()), std::uint32_t(indices.size())};
    std::string bytes(Signature, sizeof(Signature));
    bytes.append(reinterpret_cast<const char*>(counts), sizeof(counts));
    bytes.append(reinterpret_cast<const char*>(vertices.data()), vertices.size_bytes());
    bytes.append(reinterpret_cast<const char*>(indices.data()), indices.size_bytes());
    return bytes;
}

CollisionMesh* CollisionMesh::Read(const std::string& key, std::string_view bytes) {
    std::uint32_t counts[2];
    constexpr std::size_t header = sizeof(Signature) + sizeof(counts);
    if (bytes.size() < header || std::memcmp(bytes.data(), Signature, sizeof(Signature)) != 0)
        throw AssetError(key, "it is no collision mesh");
    std::memcpy(counts, bytes.data() + sizeof(Signature), sizeof(counts));
    // In 64 bits the products cannot wrap round, so a huge count cannot seem to fit. The length is
    // compared before the vectors are made, so a damaged count claims no memory.
    const std::uint64_t vertexBytes = std::uint64_t(counts[0]) * sizeof(Vec3);
    const std::uint64_t indexBytes = std::uint64_t(counts[1]) * sizeof(std::uint32_t);
    if (header + vertexBytes + indexBytes != bytes.size() || counts[1] % 3 != 0)
        throw AssetError(key, "the collision mesh is damaged: its length does not fit its counts");
    std::vector<Vec3> vertices(counts[0]);
    std::vector<std::uint32_t> indices(counts[1]);
    if (vertexBytes > 0) std::memcpy(vertices.data(), bytes.data() + header, vertexBytes);
    if (indexBytes > 0) std::memcpy(indices.data(), bytes.data() + header + vertexBytes, indexBytes);
    for (const auto index : indices)
        if (index >= counts[0]) throw AssetError(key, "the collision mesh is damaged: it names a vertex that it lacks");
    // One infinite or undefined coordinate spoils the sum, so one test covers three. Finite ones
    // so large that their sum overflows are refused too.
    for (const Vec3& vertex : vertices)
        if (!std::isfinite(vertex.x + vertex.y + vertex.z))
            throw AssetError(key, "the collision mesh is damaged: a vertex lies nowhere");
    auto* mesh = Object::New<CollisionMesh>(std::move(vertices), std::move(indices));
    mesh->Prepare();
    return mesh;
}
