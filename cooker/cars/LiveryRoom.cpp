/*
 * Measures how much of the livery's texture is claimed by triangles that lie apart on the car.
 * Each triangle with a livery is drawn into a grid of places, and a place counts when its previous
 * holder's middle is more than 0.35 m away.
 */
#include "cooker/cars/LiveryRoom.h"

#include <algorithm>
#include <utility>

namespace cook {

constexpr int Side = 350;       // places across the texture
constexpr float Apart = 0.35f;  // metres

float SharedLiveryRoom(const CarMesh& mesh, const Atlas& atlas) {
    std::vector<const Face*> takenBy(Side * Side);
    const auto middleOf = [](const Face& face) {
        return (face.corners[0].position + face.corners[1].position + face.corners[2].position) / 3.0f;
    };
    int shared = 0;
    for (const auto& face : mesh.faces) {
        if (!face.finish.HasLivery()) continue;
        Vec2 at[3];
        for (int i = 0; i < 3; ++i) at[i] = atlas.Find(face.island, face.corners[i].metres) * float(Side);
        const Vec2 low = glm::max(glm::min(at[0], glm::min(at[1], at[2])), Vec2{0});
        const Vec2 high = glm::min(glm::max(at[0], glm::max(at[1], at[2])) + 1.0f, Vec2{Side});
        const auto side = [&](int i, Vec2 p) {
            const Vec2 along = at[(i + 1) % 3] - at[i], to = p - at[i];
            return (along.x * to.y - along.y * to.x) / std::max(glm::length(along), 1e-6f);
        };
        for (int y = int(low.y); y < int(high.y); ++y) {
            for (int x = int(low.x); x < int(high.x); ++x) {
                const Vec2 place = Vec2(x, y) + 0.5f;
                const float a = side(0, place), b = side(1, place), c = side(2, place), edge = 0.1f;
                // Either winding counts. The margin of a tenth of a place keeps neighbours from
                // both claiming their common edge, and triangles without area claim nothing.
                if (!(a > edge && b > edge && c > edge) && !(a < -edge && b < -edge && c < -edge)) continue;
                // The latest triangle takes the place over, so a third one is compared with the
                // second, not the first.
                const auto* other = std::exchange(takenBy[std::size_t(y * Side + x)], &face);
                shared += other && glm::distance(middleOf(*other), middleOf(face)) > Apart;
            }
        }
    }
    return float(shared) / (Side * Side);
}

}  // namespace cook
