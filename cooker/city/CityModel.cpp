#include "cooker/city/CityModel.h"

#include <algorithm>
#include <numbers>
#include <set>

namespace cook {
namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

MeshVertex MakeVertex(Vec3 position, Vec3 normal, int layer, Vec2 uv, Vec3 light, int alpha) {
    MeshVertex vertex;
    vertex.position = position;
    normal = glm::length(normal) > 0 ? glm::normalize(normal) * 127.0f : Vec3{0, 127, 0};
    for (int k = 0; k < 3; ++k) vertex.normal[k] = std::int8_t(std::round(normal[k]));
    vertex.layer = std::int8_t(layer);
    // Pictures are stored from the top: v runs down there.
    const Vec2 stored = glm::clamp(Vec2(uv.x, -uv.y) * WorldLook::UvScale, -32767.0f, 32767.0f);
    for (int k = 0; k < 2; ++k) vertex.uv[k] = std::int16_t(std::round(stored[k]));
    for (int k = 0; k < 3; ++k) vertex.colour[k] = WorldLook::PackLight(light[k]);
    vertex.colour[3] = std::uint8_t(alpha);
    return vertex;
}

int AlphaOf(const CityModel::Look& look) {
    return look.shines ? 0 : look.isSkin ? WorldLook::SkinAlpha : look.paint > 0 ? look.paint * 32 : 255;
}

}  // namespace

CityModel::CityModel(Vec2 low, Vec2 high, float chunkSize) : _low(low), _chunkSize(chunkSize) {
    _columns = std::max(int(std::ceil((high.x - low.x) / chunkSize)), 1);
    _rows = std::max(int(std::ceil((high.y - low.y) / chunkSize)), 1);
    chunks.resize(std::size_t(_columns * _rows));
}

std::size_t CityModel::ChunkAt(Vec2 place) const {
    const int column = std::clamp(int((place.x - _low.x) / _chunkSize), 0, _columns - 1);
    const int row = std::clamp(int((place.y - _low.y) / _chunkSize), 0, _rows - 1);
    return std::size_t(row * _columns + column);
}

CityModel::Look CityModel::Of(Detail detail, Vec3 tint) {
    const Vec2 corner = Vec2(int(detail) % 4, int(detail) / 4) * 0.25f;
    return {CityLayer::Details, tint, corner + 0.002f, corner + 0.248f};
}

void CityModel::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Look& look, std::optional<Vec3> normal) {
    auto& mesh = Mesh();
    Vec3 front = normal.value_or(glm::cross(d - a, b - a));
    if (glm::length(front) < 1e-6f) front = glm::cross(c - b, a - b);
    const auto first = std::uint32_t(mesh.vertices.size());
    const Vec2 uvs[] = {look.uvLow, {look.uvHigh.x, look.uvLow.y}, look.uvHigh, {look.uvLow.x, look.uvHigh.y}};
    const Vec3 corners[] = {a, b, c, d};
    for (std::size_t k = 0; k < 4; ++k)
        mesh.vertices.push_back(MakeVertex(corners[k], front, look.layer.number, uvs[k], look.tint, AlphaOf(look)));
    for (const std::uint32_t k : {0, 2, 1, 0, 3, 2}) mesh.indices.push_back(first + k);
}

void CityModel::QuadBothSides(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Look& look) {
    Quad(a, b, c, d, look);
    Quad(b, a, d, c, look);
}

void CityModel::Triangle(Vec3 a, Vec3 b, Vec3 c, const Look& look) {
    auto& mesh = Mesh();
    const auto first = std::uint32_t(mesh.vertices.size());
    const Vec3 front = glm::cross(c - a, b - a);
    const Vec2 uvs[] = {look.uvLow, {look.uvHigh.x, look.uvLow.y}, {(look.uvLow.x + look.uvHigh.x) / 2, look.uvHigh.y}};
    const Vec3 corners[] = {a, b, c};
    for (std::size_t k = 0; k < 3; ++k)
        mesh.vertices.push_back(MakeVertex(corners[k], front, look.layer.number, uvs[k], look.tint, AlphaOf(look)));
    for (const std::uint32_t k : {0, 2, 1}) mesh.indices.push_back(first + k);
}

void CityModel::Box(const Frame3& frame, Vec3 low, Vec3 high, const Look& look, bool hasBottom) {
    const auto at = [&](int x, int y, int z) {
        return frame.At(x ? high.x : low.x, y ? high.y : low.y, z ? high.z : low.z);
    };
    Quad(at(0, 0, 0), at(1, 0, 0), at(1, 1, 0), at(0, 1, 0), look);
    Quad(at(1, 0, 0), at(1, 0, 1), at(1, 1, 1), at(1, 1, 0), look);
    Quad(at(1, 0, 1), at(0, 0, 1), at(0, 1, 1), at(1, 1, 1), look);
    Quad(at(0, 0, 1), at(0, 0, 0), at(0, 1, 0), at(0, 1, 1), look);
    Quad(at(0, 1, 0), at(1, 1, 0), at(1, 1, 1), at(0, 1, 1), look);
    if (hasBottom) Quad(at(0, 0, 1), at(1, 0, 1), at(1, 0, 0), at(0, 0, 0), look);
}

void CityModel::Beam(Vec3 from, Vec3 to, float radius, const Look& look) {
    const Vec3 way = glm::normalize(to - from);
    const Vec3 aside = std::abs(way.y) > 0.9f ? Vec3(1, 0, 0) : glm::normalize(glm::cross(way, Up));
    const Vec3 over = glm::cross(aside, way);
    const Vec3 corners[] = {aside + over, over - aside, -aside - over, aside - over};
    for (std::size_t k = 0; k < 4; ++k) {
        const Vec3 a = corners[k] * radius, b = corners[(k + 1) % 4] * radius;
        Quad(from + a, from + b, to + b, to + a, look, a + b);
        if (radius < WorldLook::ThinRadius && look.layer.number == LayerIndex(CityLayer::Plain).number && !look.shines)
            MakeThin({a, b, b, a}, radius);
    }
}

void CityModel::Cable(Vec3 from, Vec3 to, float radius, const Look& look, Vec3 across) {
    const Vec3 thick = across * radius;
    for (const auto& [a, b] : {std::pair{from, to}, {to, from}}) {
        Quad(a - thick, b - thick, b + thick, a + thick, look);
        MakeThin({-thick, -thick, thick, thick}, radius);
    }
}

// The last four corners move apart where they are seen from afar.
CityModel::AsPerson::~AsPerson() {
    for (auto& vertex : std::span(_model.Mesh().vertices).subspan(_first)) {
        vertex.uv[0] = std::int16_t((vertex.position.x - _feet.x) * WorldLook::UvScale);
        vertex.uv[1] = std::int16_t((vertex.position.z - _feet.z) * WorldLook::UvScale);
        if (vertex.colour[3] != WorldLook::SkinAlpha) vertex.colour[3] = WorldLook::PersonAlpha;
    }
}

void CityModel::MakeThin(const std::array<Vec3, 4>& outwards, float radius) {
    auto& vertices = Mesh().vertices;
    for (std::size_t k = 0; k < 4; ++k) {
        auto& vertex = vertices[vertices.size() - 4 + k];
        const Vec3 out = glm::normalize(outwards[k]) * 127.0f;
        for (int axis = 0; axis < 3; ++axis) vertex.normal[axis] = std::int8_t(std::round(out[axis]));
        vertex.uv[0] = std::int16_t(radius * WorldLook::UvScale);
        vertex.colour[3] = WorldLook::ThinAlpha;
    }
}

void CityModel::Drum(const Frame3& frame, float bottom, float top, float lowRadius, float highRadius, int sides,
                     const Look& look, bool hasLid) {
    const auto at = [&](int side, float radius, float height) {
        const float angle = float(side) * Turn / float(sides);
        return frame.At(std::cos(angle) * radius, height, std::sin(angle) * radius);
    };
    Look piece = look;
    for (int side = 0; side < sides; ++side) {
        const Vec3 a = at(side, lowRadius, bottom), b = at(side + 1, lowRadius, bottom);
        piece.uvLow.x = glm::mix(look.uvLow.x, look.uvHigh.x, float(side) / float(sides));
        piece.uvHigh.x = glm::mix(look.uvLow.x, look.uvHigh.x, float(side + 1) / float(sides));
        const Vec3 out = at(side, 1, 0) + at(side + 1, 1, 0) - frame.At(0, 0, 0) * 2.0f;
        Quad(a, b, at(side + 1, highRadius, top), at(side, highRadius, top), piece, out);
        if (hasLid && highRadius > 0.01f)
            Triangle(at(side, highRadius, top), at(side + 1, highRadius, top), frame.At(0, top, 0), look);
    }
}

void CityModel::Spire(const Frame3& frame, float foot, float tip, float radius, int sides, const Look& look) {
    const auto rim = [&](int side) {
        const float angle = float(tip > foot ? side : -side) * Turn / float(sides);
        return frame.At(std::cos(angle) * radius, foot, std::sin(angle) * radius);
    };
    for (int side = 0; side < sides; ++side) Triangle(rim(side), rim(side + 1), frame.At(0, tip, 0), look);
}

void CityModel::Sheet(std::span<const Corner> corners, int columns, bool isRound, const Look& look) {
    auto& mesh = Mesh();
    const int rows = int(corners.size()) / columns;
    const auto first = std::uint32_t(mesh.vertices.size());
    const auto at = [&](int column, int row) {
        column = isRound ? (column + columns) % columns : std::clamp(column, 0, columns - 1);
        return corners[std::size_t(std::clamp(row, 0, rows - 1) * columns + column)].place;
    };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const auto& [place, shade] = corners[std::size_t(row * columns + column)];
            Vec3 out = glm::cross(at(column, row + 1) - at(column, row - 1), at(column + 1, row) - at(column - 1, row));
            if (glm::length(out) < 1e-8f) {  // a tip: away from the ring beside it
                const int beside = row == 0 ? 1 : rows - 2;
                out = place - (at(0, beside) + at(columns / 2, beside)) * 0.5f;
            }
            const float up = glm::length(out) > 0 ? glm::normalize(out).y * 0.5f + 0.5f : 1;
            const Vec3 round = glm::mix(Vec3(0.5f, 0.46f, 0.66f), Vec3(1.3f, 1.2f, 1.06f), up);
            mesh.vertices.push_back(MakeVertex(place, out, look.layer.number, (look.uvLow + look.uvHigh) * 0.5f,
                                               look.tint * shade * (look.shines ? Vec3(1) : round), AlphaOf(look)));
        }
    const auto add = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        const Vec3& corner = mesh.vertices[a].position;
        const Vec3 across = glm::cross(mesh.vertices[b].position - corner, mesh.vertices[c].position - corner);
        if (glm::length(across) > 1e-9f) mesh.indices.insert(mesh.indices.end(), {a, b, c});
    };
    for (int row = 0; row + 1 < rows; ++row)
        for (int column = 0; column < (isRound ? columns : columns - 1); ++column) {
            const auto number = [&](int x, int y) { return first + std::uint32_t(y * columns + x % columns); };
            const std::uint32_t low = number(column, row), high = number(column + 1, row + 1);
            add(low, high, number(column + 1, row)), add(low, number(column, row + 1), high);
        }
}

void CityModel::Limb(std::span<const Ring> rings, int sides, Vec3 right, const Look& look, std::optional<Vec3> way) {
    std::vector<Corner> corners;
    for (std::size_t i = 0; i < rings.size(); ++i) {
        const Vec3 along =
            way.value_or(glm::normalize(rings[std::min(i + 1, rings.size() - 1)].middle - rings[i ? i - 1 : 0].middle));
        const Vec3 aside = glm::normalize(right - along * glm::dot(right, along)), ahead = glm::cross(aside, along);
        for (int side = 0; side < sides; ++side) {
            const float angle = float(side) * Turn / float(sides);
            corners.push_back({rings[i].middle + aside * (std::cos(angle) * rings[i].wide) +
                                   ahead * (std::sin(angle) * rings[i].deep),
                               rings[i].shade});
        }
    }
    Sheet(corners, sides, true, look);
}

void CityModel::Lathe(const Frame3& frame, std::initializer_list<Groove> grooves, int sides, const Look& look) {
    const auto ring = [&](const Groove& groove) {
        return Ring{frame.At(0, groove.height, 0), groove.radius, groove.radius};
    };
    for (const auto* groove = grooves.begin(); groove + 1 != grooves.end(); ++groove) {
        const Ring rings[] = {ring(groove[0]), ring(groove[1])};
        Limb(rings, sides, frame.Way(1, 0, 0), look, Up);
    }
}

void CityModel::Patch(std::span<const PatchCorner> corners, std::span<const std::uint32_t> triangles,
                      const Look& look) {
    auto& mesh = Mesh();
    const auto first = std::uint32_t(mesh.vertices.size());
    for (const auto& [place, normal, tint, uv] : corners)
        mesh.vertices.push_back(MakeVertex(place, normal, look.layer.number, uv, look.tint * tint, AlphaOf(look)));
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3)
        for (const std::size_t k : {0, 2, 1}) mesh.indices.push_back(first + triangles[i + k]);
}

void CityModel::Halo(Vec3 place, float radius, Vec3 light, WorldLook::HaloKind kind) {
    auto& mesh = chunks[_chunk].parts[std::size_t(Part::Halos)];
    const auto first = std::uint32_t(mesh.vertices.size());
    for (int k = 0; k < 4; ++k) {
        MeshVertex vertex = MakeVertex(place, Up, kind, {0, 0}, light, 255);
        vertex.normal[0] = k == 1 || k == 2 ? 127 : -127;
        vertex.normal[1] = k >= 2 ? 127 : -127;
        vertex.normal[2] = 0;
        vertex.uv[0] = std::int16_t(std::min(radius * 1000, 32767.0f));
        mesh.vertices.push_back(vertex);
    }
    for (const std::uint32_t k : {0, 2, 1, 0, 3, 2}) mesh.indices.push_back(first + k);
}

void CityModel::Cone(Vec3 lamp, Vec3 colour, float height) {
    auto& mesh = chunks[_chunk].parts[std::size_t(Part::Cones)];
    constexpr int Sides = 8;
    const auto first = std::uint32_t(mesh.vertices.size());
    for (int side = 0; side <= Sides; ++side) {
        const float angle = float(side) * Turn / Sides;
        const Vec3 out(std::cos(angle), 0, std::sin(angle));
        mesh.vertices.push_back(MakeVertex(lamp + out * 0.25f, out + Vec3(0, 0.25f, 0), 0, {1, 0}, colour, 255));
        mesh.vertices.push_back(MakeVertex(lamp + out * (height * 0.4f) - Vec3(0, height, 0), out + Vec3(0, 0.25f, 0),
                                           0, {0, 0}, colour, 255));
    }
    for (std::uint32_t side = 0; side < Sides; ++side)
        for (const std::uint32_t k : {0, 1, 3, 0, 3, 2}) mesh.indices.push_back(first + side * 2 + k);
}

void CityModel::AddGroundVertex(const GroundVertex& vertex, Vec2 start, int layer, Vec3 tint, bool isWater) {
    auto& vertices = chunks[_chunk].parts[std::size_t(Part::Ground)].vertices;
    vertices.push_back(MakeVertex(vertex.position, Up, layer, vertex.uv - start, Vec3{1}, isWater ? 0 : 255));
    for (int k = 0; k < 3; ++k) vertices.back().colour[k] = std::uint8_t(std::clamp(tint[k], 0.0f, 1.0f) * 255 + 0.5f);
}

void CityModel::GroundTriangle(const GroundVertex (&corners)[3], LayerIndex layer, Vec3 tint, bool isWater) {
    auto& mesh = chunks[_chunk].parts[std::size_t(Part::Ground)];
    // Whole repeats are taken off: only some of them fit.
    const Vec2 start = glm::floor(glm::min(corners[0].uv, glm::min(corners[1].uv, corners[2].uv)));
    for (const auto& corner : corners) {
        mesh.indices.push_back(std::uint32_t(mesh.vertices.size()));
        AddGroundVertex(corner, start, layer.number, tint, isWater);
    }
}

void CityModel::GroundRibbon(const std::vector<GroundVertex>& sides, const std::vector<float>& shades,
                             LayerIndex layer) {
    auto& mesh = chunks[_chunk].parts[std::size_t(Part::Ground)];
    const auto first = std::uint32_t(mesh.vertices.size());
    Vec2 start = sides.front().uv;
    for (const auto& side : sides) start = glm::min(start, side.uv);
    for (std::size_t i = 0; i < sides.size(); ++i)
        AddGroundVertex(sides[i], glm::floor(start), layer.number + WorldLook::LiesOnGround, Vec3(shades[i]), false);
    for (std::uint32_t i = 0; i + 3 < sides.size(); i += 2)
        for (const std::uint32_t corner : {0, 2, 3, 0, 3, 1}) mesh.indices.push_back(first + i + corner);
}

// Bridges cross streets: the ground that lies nearest counts.
std::optional<float> CityModel::GroundAt(Vec3 place, float off) const {
    std::optional<float> nearest;
    std::set<std::size_t> beside;
    for (const float x : {-1.0f, 0.0f, 1.0f})
        for (const float z : {-1.0f, 0.0f, 1.0f}) beside.insert(ChunkAt(Vec2(place.x, place.z) + Vec2(x, z) * 20.0f));
    for (const auto chunk : beside) {
        const auto& mesh = chunks[chunk].parts[std::size_t(Part::Ground)];
        for (std::size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            const auto corner = [&](std::size_t k) { return mesh.vertices[mesh.indices[i + k]].position; };
            if (mesh.vertices[mesh.indices[i]].layer >= WorldLook::LiesOnGround) continue;
            const Vec3 a = corner(0), ab = corner(1) - a, ac = corner(2) - a, ap = place - a;
            const float whole = ab.x * ac.z - ab.z * ac.x;
            if (std::abs(whole) < 1e-5f) continue;
            const float u = (ap.x * ac.z - ap.z * ac.x) / whole, v = (ab.x * ap.z - ab.z * ap.x) / whole;
            if (u < -0.001f || v < -0.001f || u + v > 1.001f) continue;
            const float height = a.y + u * ab.y + v * ac.y, away = std::abs(height - place.y);
            if (away < off && (!nearest || away < std::abs(*nearest - place.y))) nearest = height;
        }
    }
    return nearest;
}

Frame3 CityModel::OnDrawnGround(const Frame3& thing, Vec2 half) const {
    const auto at = [&](float x, float z) { return GroundAt(thing.At(x, 0, z)); };
    const auto right = at(half.x, 0), left = at(-half.x, 0), front = at(0, half.y), rear = at(0, -half.y);
    if (!right || !left || !front || !rear) return thing;
    const float aside = (*right - *left) / (2 * half.x), ahead = (*front - *rear) / (2 * half.y);
    Frame3 standing = thing;
    standing.origin.y = (*right + *left + *front + *rear) / 4;
    standing.slope = Vec2(thing.forward.y, -thing.forward.x) * aside + thing.forward * ahead;
    return standing;
}

}  // namespace cook
