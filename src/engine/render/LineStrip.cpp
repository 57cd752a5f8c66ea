/*
 * Turns a row of points into a ribbon of triangles and draws a chosen stretch of it. SetPoints
 * only stores the points and their bounds; AddTo builds the mesh when they are new, when the
 * forward axis has changed, or each time if it faces the camera. ShowPart needs no new mesh, since
 * it merely selects a range of indices.
 */
#include "engine/render/LineStrip.h"

#include "engine/render/DrawList.h"

REGISTER_TYPE(LineStrip);

void LineStrip::SetPoints(std::vector<Vec3> points) {
    _points = std::move(points);
    _bounds = {};
    for (const Vec3& point : _points) _bounds.Add({point - Width, point + Width});
    _isBuilt = false;
}

// Each point gives two vertices, to the right and to the left of the way.
void LineStrip::Build(Vec3 flat, Vec3 eye) {
    // A loop repeats its first point as a last row, so that the texture can end at 1 there.
    const int count = int(_points.size()), rows = IsLoop ? count + 1 : count;
    float length = 0, travelled = 0;
    // Adding count lets -1 wrap: with 4 points, (-1 + 4) % 4 = 3.
    const auto point = [&](int index) { return _points[std::size_t((index + count) % count)]; };
    for (int i = 1; i < rows; ++i) length += glm::distance(point(i - 1), point(i));
    std::vector<DynamicVertex> vertices;
    std::vector<std::uint32_t> indices;
    for (int i = 0; i < rows; ++i) {
        if (i > 0) travelled += glm::distance(point(i - 1), point(i));
        const Vec3 before = IsLoop || i > 0 ? point(i - 1) : point(i),
                   after = IsLoop || i + 1 < count ? point(i + 1) : point(i);
        const Vec3 normal = FacesCamera ? eye - point(i) : flat;
        Vec3 side = glm::cross(normal, after - before);
        const float sideLength = glm::length(side);
        // Where the neighbours coincide there is no direction, and the ribbon shrinks to nothing
        // instead of dividing by zero.
        side *= sideLength > 1e-6f ? Width / 2 / sideLength : 0;
        const float along = length > 0 ? travelled / length : 0;
        vertices.push_back({point(i) + side, normal, Vec4{1}, {along, 0}});
        vertices.push_back({point(i) - side, normal, Vec4{1}, {along, 1}});
        if (i == 0) continue;
        const auto first = std::uint32_t(i * 2 - 2);
        for (const std::uint32_t corner : {0, 1, 2, 1, 3, 2}) indices.push_back(first + corner);
    }
    // A second round of indices lets a range cross the seam. With 4 pieces, ShowPart(0.75, 1.25)
    // draws pieces 3 and 4, the latter being the first again.
    if (IsLoop) {
        const auto once = indices;
        indices.insert(indices.end(), once.begin(), once.end());
    }
    if (!_mesh) _mesh = MakeOwned<Mesh>();
    _mesh->Set(vertices, indices, _bounds);
    _isBuilt = true;
}

void LineStrip::AddTo(DrawList& list) {
    if (_points.size() < 2) return;
    const Vec3 flat = Owner().ForwardAxis();
    if (!_isBuilt || FacesCamera || flat != _builtFlat) Build(_builtFlat = flat, list.GetView().eye);
    const auto pieces = float(_points.size() - (IsLoop ? 0 : 1));
    // Rounds outwards to whole pieces: of 4, shares 0.3 to 0.6 give pieces 1 and 2.
    const float first = std::max(std::floor(_shownFrom * pieces), 0.0f),
                end = std::min(std::ceil(_shownTo * pieces), IsLoop ? 2 * pieces : pieces);
    if (first >= end) return;
    constexpr int corners = 6;  // of two triangles
    _mesh->SetSubMeshes({{{}, std::uint32_t(first) * corners, std::uint32_t(end - first) * corners}});
    list.Add(*this, *_mesh, Mat4{1});
}
