#include "cooker/city/Sights.h"

#include "cooker/Parallel.h"

namespace cook {
namespace {

constexpr float SquareSize = 24;
constexpr int Pixels = 256;  // of a side of the picture all around
constexpr float Near = 0.3f;
constexpr float AlwaysSeen = 70;  // metres: whatever begins nearer, also above the picture's upper end
constexpr float Reach[] = {0, 210, 120, 0, 0, 180};  // of each part, a little more than it is drawn; 0: everything

// One quarter of what an eye sees, and how near everything there is.
class Picture {
public:
    Picture(Vec3 eye, int quarter) : _eye(eye) {
        const Vec2 ahead[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
        _ahead = ahead[quarter], _right = {_ahead.y, -_ahead.x};
    }

    bool MayShow(const Bounds& bounds) const {
        // Beside the quarter, or behind it, with all corners.
        bool isLeft = true, isRight = true;
        for (int k = 0; k < 4; ++k) {
            const Vec2 way(Vec2(k & 1 ? bounds.max.x : bounds.min.x, k & 2 ? bounds.max.z : bounds.min.z) -
                           Vec2(_eye.x, _eye.z));
            const float ahead = glm::dot(way, _ahead), right = glm::dot(way, _right);
            isLeft &= right<-ahead, isRight &= right> ahead;
        }
        return !isLeft && !isRight;
    }

    void Draw(const MeshData& mesh, int thing) {
        EachTriangle(mesh, [&](Vec3 a, Vec3 b, Vec3 c) {
            EachRow(a, b, c, [&](int at, int count, float nearness, float step) {
                for (int i = at; i < at + count; ++i, nearness += step)
                    if (nearness > _nearness[std::size_t(i)])
                        _nearness[std::size_t(i)] = nearness, _thing[std::size_t(i)] = thing;
                return false;
            });
        });
    }
    void CollectInto(std::vector<std::uint64_t>& seen) const {
        for (const int thing : _thing)
            if (thing >= 0) seen[std::size_t(thing) / 64] |= std::uint64_t(1) << thing % 64;
    }

    bool Shows(const MeshData& mesh) {
        bool isSeen = false;
        EachTriangle(mesh, [&](Vec3 a, Vec3 b, Vec3 c) {
            if (!isSeen)
                EachRow(a, b, c, [&](int at, int count, float nearness, float step) {
                    for (int i = at; i < at + count && !isSeen; ++i, nearness += step)
                        isSeen = nearness > _nearness[std::size_t(i)];
                    return isSeen;
                });
        });
        return isSeen;
    }
    // Halos lie before what they belong to, and reach beyond it.
    bool ShowsHalo(Vec3 centre, float radius) const {
        const Vec3 place = Seen(centre);
        if (place.z < Near) return glm::length(centre - _eye) < radius + 1;
        const Vec2 middle = (Vec2(place) / place.z + 1.0f) * (Pixels * 0.5f);
        const float size = std::max(radius / place.z * Pixels * 0.5f, 1.0f);
        const float nearness = 1 / std::max(place.z - radius * 1.1f - 0.5f, Near);
        for (const Vec2& corner : {Vec2(0, 0), {-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
            const IVec2 pixel(glm::floor(middle + corner * size));
            if (pixel.x >= 0 && pixel.y >= 0 && pixel.x < Pixels && pixel.y < Pixels &&
                nearness > _nearness[std::size_t(pixel.y * Pixels + pixel.x)])
                return true;
        }
        return false;
    }

private:
    Vec3 Seen(Vec3 point) const {
        const Vec3 way = point - _eye;
        const Vec2 level(way.x, way.z);
        return {glm::dot(level, _right), -way.y, glm::dot(level, _ahead)};
    }

    template<class Take>
    void EachTriangle(const MeshData& mesh, const Take& take) const {
        for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
            Vec3 corners[3];
            int before = 0;
            for (std::size_t k = 0; k < 3; ++k) {
                corners[k] = Seen(mesh.vertices[mesh.indices[i + k]].position);
                before += corners[k].z >= Near;
            }
            if (before == 3) {
                take(corners[0], corners[1], corners[2]);
            } else if (before > 0) {
                Vec3 shape[4];
                int count = 0;
                for (int k = 0; k < 3; ++k) {
                    const Vec3 from = corners[k], to = corners[(k + 1) % 3];
                    if (from.z >= Near) shape[count++] = from;
                    if ((from.z >= Near) != (to.z >= Near))
                        shape[count++] = glm::mix(from, to, (Near - from.z) / (to.z - from.z));
                }
                for (int k = 2; k < count; ++k) take(shape[0], shape[k - 1], shape[k]);
            }
        }
    }

    // The pixels of a triangle that faces the eye: in each row the first one, how many, how near the first one is, and
    // by how much that grows from one to the next.
    template<class Take>
    static void EachRow(Vec3 a, Vec3 b, Vec3 c, const Take& take) {
        const auto onScreen = [](Vec3 point) {
            return Vec3((Vec2(point) / point.z + 1.0f) * (Pixels * 0.5f), 1 / point.z);
        };
        const Vec3 corners[] = {onScreen(a), onScreen(b), onScreen(c)};
        const Vec3 p = corners[1] - corners[0], q = corners[2] - corners[0];
        const float area = p.x * q.y - p.y * q.x;
        if (area <= 1e-6f) return;
        const float across = (p.z * q.y - q.z * p.y) / area, down = (q.z * p.x - p.z * q.x) / area;
        const float top = std::min({corners[0].y, corners[1].y, corners[2].y});
        const float bottom = std::max({corners[0].y, corners[1].y, corners[2].y});
        const int first = int(std::ceil(std::clamp(top - 0.5f, 0.0f, float(Pixels))));
        const int end = int(std::ceil(std::clamp(bottom - 0.5f, 0.0f, float(Pixels))));
        for (int row = first; row < end; ++row) {
            const float y = float(row) + 0.5f;
            float left = 1e9f, right = -1e9f;
            for (int k = 0; k < 3; ++k) {
                const Vec3 &from = corners[k], &to = corners[(k + 1) % 3];
                if ((from.y <= y) == (to.y <= y)) continue;
                const float x = from.x + (to.x - from.x) * (y - from.y) / (to.y - from.y);
                left = std::min(left, x), right = std::max(right, x);
            }
            const int from = int(std::ceil(std::clamp(left - 0.5f, 0.0f, float(Pixels))));
            const int count = int(std::ceil(std::clamp(right - 0.5f, 0.0f, float(Pixels)))) - from;
            const float nearness =
                corners[0].z + (float(from) + 0.5f - corners[0].x) * across + (y - corners[0].y) * down;
            if (count > 0 && take(row * Pixels + from, count, nearness, across)) return;
        }
    }

    Vec3 _eye;
    Vec2 _ahead, _right;
    std::vector<float> _nearness = std::vector<float>(Pixels * Pixels, 0);
    std::vector<int> _thing = std::vector<int>(Pixels * Pixels, -1);
};

void LookAround(const CityModel& model, Vec3 eye, std::vector<std::uint64_t>& seen) {
    const auto isKnown = [&](int thing) { return seen[std::size_t(thing) / 64] >> thing % 64 & 1; };
    const auto take = [&](int thing) { seen[std::size_t(thing) / 64] |= std::uint64_t(1) << thing % 64; };
    const auto each = [&](std::initializer_list<Part> parts, const auto& work) {
        for (std::size_t chunk = 0; chunk < model.chunks.size(); ++chunk)
            for (const auto part : parts)
                if (const auto& mesh = model.chunks[chunk].parts[std::size_t(part)]; !mesh.indices.empty())
                    work(mesh, SightNumber(chunk, part), part);
    };
    const auto distance = [&](const MeshData& mesh) {
        return glm::distance(glm::clamp(eye, mesh.bounds.min, mesh.bounds.max), eye);
    };
    each({Part::Walls, Part::Props, Part::Life, Part::Ground, Part::Halos, Part::Cones},
         [&](const MeshData& mesh, int thing, Part) {
             if (distance(mesh) < AlwaysSeen) take(thing);
         });
    for (int quarter = 0; quarter < 4; ++quarter) {
        Picture picture(eye, quarter);
        each({Part::Walls, Part::Ground}, [&](const MeshData& mesh, int thing, Part) {
            if (picture.MayShow(mesh.bounds)) picture.Draw(mesh, thing);
        });
        picture.CollectInto(seen);
        // Small things hide nothing: some are drawn only nearby.
        each({Part::Props, Part::Life, Part::Cones}, [&](const MeshData& mesh, int thing, Part part) {
            if (!isKnown(thing) && distance(mesh) < Reach[int(part)] && picture.MayShow(mesh.bounds) &&
                picture.Shows(mesh))
                take(thing);
        });
        each({Part::Halos}, [&](const MeshData& mesh, int thing, Part) {
            for (std::size_t i = 0; i < mesh.vertices.size() && !isKnown(thing); i += 4) {
                const auto& corner = mesh.vertices[i];
                if (picture.ShowsHalo(corner.position, float(corner.uv[0]) / 1000)) take(thing);
            }
        });
    }
}

}  // namespace

Owned<SightMap> FindSights(const CityModel& model, Vec2 low, Vec2 high, const EyeGround& ground) {
    auto map = MakeOwned<SightMap>();
    map->Corner = low;
    map->SquareSize = SquareSize;
    map->Columns = int(std::ceil((high.x - low.x) / SquareSize));
    map->Things = int(model.chunks.size() * std::size_t(Part::Count));
    const int rows = int(std::ceil((high.y - low.y) / SquareSize));
    const auto squares = std::size_t(map->Columns * rows), words = map->WordsEach();
    std::vector<std::vector<std::uint64_t>> own(squares);
    map->Floors.assign(squares, SightMap::Unknown);

    EachAtOnce(squares, [&](std::size_t i) {
        const Vec2 corner = low + Vec2(int(i) % map->Columns, int(i) / map->Columns) * SquareSize;
        for (const Vec2& share : {Vec2(0.25f, 0.25f), {0.75f, 0.25f}, {0.25f, 0.75f}, {0.75f, 0.75f}}) {
            const Vec2 place = corner + share * SquareSize;
            const auto height = ground(place);
            if (!height) continue;
            own[i].resize(words);
            map->Floors[i] = std::min(map->Floors[i], *height - 2);
            for (const float above : {1.2f, SightMap::Height - 2})
                LookAround(model, {place.x, *height + above, place.y}, own[i]);
        }
    });

    // Between the places that were tried lie others: whatever is seen from next to a square counts there, too.
    map->Seen.assign(squares * words, 0);
    for (std::size_t i = 0; i < squares; ++i)
        for (int down = -1; down <= 1; ++down)
            for (int right = -1; right <= 1; ++right) {
                const IVec2 other(int(i) % map->Columns + right, int(i) / map->Columns + down);
                if (other.x < 0 || other.y < 0 || other.x >= map->Columns || other.y >= rows) continue;
                const auto& seen = own[std::size_t(other.y * map->Columns + other.x)];
                for (std::size_t word = 0; word < seen.size(); ++word) map->Seen[i * words + word] |= seen[word];
            }
    return map;
}

}  // namespace cook
