/*
 * Builds a textured strip along a list of points, two triangles for each stretch. AddTo computes
 * the two corners at each point and carries the end of one quad over as the start of the next, so
 * neighbours share an edge. In tight bends KeepBeforeStart first pulls in corners that would fold
 * back over the quad before.
 */
#include "map/layout/RacePathBand.h"

#include "foundation/VectorUtility.h"

namespace {

// Both edges of the band at a point, and where across it they count.
struct End {
    Vec2 corners[2];
    float across[2] = {0, 1};
};

// Moves corners that lie behind the start's edge onto it.
void KeepBeforeStart(End& end, const End& start) {
    const Vec2 edge = VectorUtility::DirectionTo(start.corners[1], start.corners[0]);
    const float width = glm::distance(end.corners[0], end.corners[1]);
    for (int side = 0; side < 2; ++side) {
        Vec2& corner = end.corners[side];
        const Vec2 out = VectorUtility::DirectionTo(start.corners[1], corner);
        // The sign of the cross product tells the side: zero or more lies on or ahead of the
        // start's edge and stays.
        if (edge.x * out.y - edge.y * out.x >= 0) continue;
        const Vec2 onEdge = start.corners[1] + edge * glm::dot(corner - start.corners[1], edge);
        // The move as a share of the band's width. In a band 10 wide, a corner moved by 2 counts
        // as 0.2 on side 0 and as 0.8 on side 1.
        const float moved = width > 0 ? glm::distance(corner, onEdge) / width : 0;
        end.across[side] = side == 0 ? moved : 1 - moved;
        corner = onEdge;
    }
}

}  // namespace

void RacePathBand::AddTo(UiMesh& mesh, const ActivityUiData::RacePathData& way) const {
    const auto& points = way.Positions;
    const int count = int(points.size());
    if (count == 0) return;
    // On a closed way the tiles shrink until a whole number fits, so no seam shows: length 100
    // with tiles of 30 takes 4 tiles of 25.
    const float tile = way.IsClosed ? way.PathLength / std::ceil(way.PathLength / TileDistance) : TileDistance;
    const auto at = [&](int i) {
        if (way.IsClosed) return points[std::size_t((i + count) % count)];
        return points[std::size_t(std::clamp(i, 0, count - 1))];
    };
    const auto endAt = [&](int i) {
        // Goes from the point before to the one after, so the edge at a bend lies midway between
        // both directions.
        const Vec2 along = VectorUtility::DirectionTo(at(i - 1), at(i + 1));
        const Vec2 aside = Vec2(-along.y, along.x) * Width * 0.5f, point = at(i);
        return End{{point - aside, point + aside}};
    };
    const auto add = [&](const End& end, int side, int i) {
        // Taken from the index, not measured: of 4 points on a length of 200, point 1 is at 50.
        // The closing quad passes count itself and so ends at the full length, not at 0.
        const float distance = float(i) / float(count) * way.PathLength, across = end.across[side];
        UiVertex vertex{Vec3(end.corners[side], 0), Tint};
        vertex.uv0 = {across, distance / tile, 0, 0};
        vertex.uv1 = {across, distance, 0, 0};
        return mesh.Add(vertex);
    };
    const End first = endAt(0);
    End start = first;
    for (int i = 0; i < count; ++i) {
        End end = endAt((i + 1) % count);
        if (FixTightCorners && i > 0) KeepBeforeStart(end, start);
        // Joins the ring exactly, even if the corners have just been moved.
        if (way.IsClosed && i == count - 1) std::ranges::copy(first.corners, end.corners);
        const End from{{start.corners[0], start.corners[1]}};
        const auto a = add(from, 0, i), b = add(from, 1, i), c = add(end, 1, i + 1), d = add(end, 0, i + 1);
        mesh.AddTriangle(a, b, c);
        mesh.AddTriangle(a, c, d);
        start = end;
    }
}
