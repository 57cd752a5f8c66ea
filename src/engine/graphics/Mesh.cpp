#include "engine/graphics/Mesh.h"

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/data/Bytes.h"

namespace {
constexpr std::uint32_t Signature = 0x3148534d;  // "MSH1"
const bool IsKindKnown = Assets::RegisterKind(
    "mesh", [](const std::string& key, std::string bytes) -> Asset* { return Mesh::Read(key, bytes); },
    Assets::MadeBy::Reader);
}  // namespace

const VertexLayout& VertexLayout::Cooked() {
    static const VertexLayout layout{
        sizeof(MeshVertex),
        {{VertexInput::Position, VertexNumber::Float, 3, offsetof(MeshVertex, position)},
         {VertexInput::Normal, VertexNumber::Byte, 4, offsetof(MeshVertex, normal)},
         {VertexInput::Uv, VertexNumber::Short, 2, offsetof(MeshVertex, uv)},
         {VertexInput::Colour, VertexNumber::UnsignedByteShare, 4, offsetof(MeshVertex, colour)}}};
    return layout;
}

const VertexLayout& VertexLayout::Dynamic() {
    static const VertexLayout layout{
        sizeof(DynamicVertex),
        {{VertexInput::Position, VertexNumber::Float, 3, offsetof(DynamicVertex, position)},
         {VertexInput::Normal, VertexNumber::Float, 3, offsetof(DynamicVertex, normal)},
         {VertexInput::Colour, VertexNumber::Float, 4, offsetof(DynamicVertex, colour)},
         {VertexInput::Uv, VertexNumber::Float, 2, offsetof(DynamicVertex, uv)}}};
    return layout;
}

Mesh::Mesh(MeshData data) { Set(std::move(data)); }

void Mesh::Set(MeshData data) {
    if (data.bounds.IsEmpty()) data.UpdateBounds();
    SetBytes(VertexLayout::Cooked(), std::as_bytes(std::span(data.vertices)), data.indices, data.bounds);
    if (!data.subMeshes.empty()) _subMeshes = std::move(data.subMeshes);
    _pieces = std::move(data.pieces);
    _closeUps = std::move(data.closeUps);
}

void Mesh::SetBytes(const VertexLayout& layout, std::span<const std::byte> vertices,
                    std::span<const std::uint32_t> indices, const Bounds& bounds) {
    _layout = &layout;
    _vertices.assign(vertices.begin(), vertices.end());
    _indices.assign(indices.begin(), indices.end());
    _subMeshes = {{"", 0, std::uint32_t(indices.size())}};
    _pieces.clear();
    _closeUps.clear();
    _bounds = bounds;
    if (OnDevice) OnDevice->isOutdated = true;
}

MeshTriangles Mesh::Triangles() const {
    if (_layout != &VertexLayout::Cooked()) return {};
    return {{reinterpret_cast<const MeshVertex*>(_vertices.data()), _vertices.size() / sizeof(MeshVertex)}, _indices};
}

std::string Mesh::Write(const MeshData& data) {
    ByteWriter out;
    out.Add(Signature);
    out.AddList(std::span(data.vertices));
    out.AddList(std::span(data.indices));
    out.Add(std::uint32_t(data.subMeshes.size()));
    for (const auto& part : data.subMeshes) {
        out.AddText(part.material);
        out.Add(part.firstIndex);
        out.Add(part.indexCount);
    }
    out.AddList(std::span(data.pieces));
    if (!data.closeUps.empty()) out.AddList(std::span(data.closeUps));
    return std::move(out.bytes);
}

Mesh* Mesh::Read(const std::string& key, std::string_view bytes) {
    try {
        ByteReader in(bytes);
        if (in.Get<std::uint32_t>() != Signature) throw std::runtime_error("it is no mesh");
        MeshData data;
        data.vertices = in.GetList<MeshVertex>();
        data.indices = in.GetList<std::uint32_t>();
        const auto damaged = [](const char* what) {
            throw std::runtime_error(std::string("the mesh is damaged: ") + what);
        };
        for (auto count = in.Get<std::uint32_t>(); count > 0; --count) {
            auto& part = data.subMeshes.emplace_back();
            part.material = in.GetText();
            part.firstIndex = in.Get<std::uint32_t>();
            part.indexCount = in.Get<std::uint32_t>();
            if (std::uint64_t(part.firstIndex) + part.indexCount > data.indices.size())
                damaged("a part goes beyond its triangles");
        }
        if (!in.IsAtEnd()) data.pieces = in.GetList<MeshPiece>();  // older packs know none
        if (!in.IsAtEnd()) data.closeUps = in.GetList<CloseUp>();
        for (const auto& piece : data.pieces)
            for (const auto& range : {piece.indices, piece.coarser})
                if (std::uint64_t(range.first) + range.count > data.indices.size())
                    damaged("a piece goes beyond its triangles");
        for (std::uint32_t least = 0; const auto& closeUp : data.closeUps) {
            if (closeUp.piece < least || closeUp.piece >= data.pieces.size())
                damaged("something stands in the place of no piece");
            least = closeUp.piece + 1;
        }
        for (const auto index : data.indices)
            if (index >= data.vertices.size()) damaged("it names a vertex that it lacks");
        for (const auto& vertex : data.vertices)
            if (!std::isfinite(vertex.position.x + vertex.position.y + vertex.position.z))
                damaged("a vertex lies nowhere");
        data.UpdateBounds();
        for (const auto& piece : data.pieces) data.bounds.Add(piece.bounds);  // light spreads beyond its corners
        return Object::New<Mesh>(std::move(data));
    } catch (const std::runtime_error& error) {
        throw AssetError(key, error.what());
    }
}
