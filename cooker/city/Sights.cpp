#include "cooker/city/Sights.h"

#include "cooker/Parallel.h"

namespace cook {
namespace {

constexpr float SquareSize = 24;
constexpr int Pixels = 256;  // of a side of the picture all around
constexpr float Near = 0.3f;
constexpr float AlwaysSeen = 25;                     // metres: whatever begins nearer
constexpr float Steepest = 0.7f;                     // how far up the pictures reach all around, for each metre away
constexpr float Small = 4;                           // pixels: what is smaller may fall between them
constexpr float Reach[] = {0, 250, 160, 0, 0, 210};  // of each part, a little more than it is drawn; 0: everything

struct Piece {
    const MeshData* mesh;
    MeshPiece own;
    Part part;
    int number;

    std::span<const std::uint32_t> Indices() const {
        return std::span(mesh->indices).subspan(own.indices.first, own.indices.count);
    }
};

std::vector<Piece> PiecesOf(const CityModel& model) {
    std::vector<Piece> pieces;
    for (const auto& chunk : model.chunks)
        for (std::size_t part = 0; part < chunk.parts.size(); ++part)
            for (const auto& piece : chunk.parts[part].pieces)
                pieces.push_back({&chunk.parts[part], piece, Part(part), int(pieces.size())});
    return pieces;
}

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

    void Draw(const Piece& piece) {
        EachTriangle(piece, [&](Vec3 a, Vec3 b, Vec3 c) {
            EachRow(a, b, c, [&](int at, int count, float nearness, float step) {
                for (int i = at; i < at + count; ++i, nearness += step)
                    if (nearness > _nearness[std::size_t(i)])
                        _nearness[std::size_t(i)] = nearness, _thing[std::size_t(i)] = piece.number;
                return false;
            });
        });
    }
    void CollectInto(std::vector<std::uint64_t>& seen) const {
        for (const int thing : _thing)
            if (thing >= 0) seen[std::size_t(thing) / 64] |= std::uint64_t(1) << thing % 64;
    }

    // Small and not hidden by anything that lies before all of it.
    bool MayShowBetweenPixels(const Piece& piece) const {
        Vec2 low(INFINITY), high(-INFINITY);
        float nearest = INFINITY;
        for (int k = 0; k < 8; ++k) {
            const Bounds& bounds = piece.own.bounds;
            const Vec3 corner = Seen({k & 1 ? bounds.max.x : bounds.min.x, k & 2 ? bounds.max.y : bounds.min.y,
                                      k & 4 ? bounds.max.z : bounds.min.z});
            if (corner.z < Near) return false;
            const Vec2 place = (Vec2(corner) / corner.z + 1.0f) * (Pixels * 0.5f);
            low = glm::min(low, place), high = glm::max(high, place);
            nearest = std::min(nearest, corner.z);
        }
        if (std::min(high.x - low.x, high.y - low.y) > Small) return false;
        bool faces = false;
        EachTriangle(piece, [&](Vec3 a, Vec3 b, Vec3 c) { faces |= glm::dot(glm::cross(b, c), a) > 0; });
        if (!faces) return false;
        const IVec2 from = glm::clamp(IVec2(glm::floor(low)) - 1, 0, Pixels - 1),
                    to = glm::clamp(IVec2(glm::floor(high)) + 1, 0, Pixels - 1);
        for (int y = from.y; y <= to.y; ++y)
            for (int x = from.x; x <= to.x; ++x)
                if (_nearness[std::size_t(y * Pixels + x)] <= 1 / nearest) return true;
        return false;
    }

    bool Shows(const Piece& piece) {
        bool isSeen = false;
        EachTriangle(piece, [&](Vec3 a, Vec3 b, Vec3 c) {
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
    void EachTriangle(const Piece& piece, const Take& take) const {
        const auto indices = piece.Indices();
        for (std::size_t i = 0; i < indices.size(); i += 3) {
            Vec3 corners[3];
            int before = 0;
            for (std::size_t k = 0; k < 3; ++k) {
                corners[k] = Seen(piece.mesh->vertices[indices[i + k]].position);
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

void LookAround(std::span<const Piece> pieces, Vec3 eye, std::vector<std::uint64_t>& seen) {
    const auto isKnown = [&](const Piece& piece) {
        return seen[std::size_t(piece.number) / 64] >> piece.number % 64 & 1;
    };
    const auto take = [&](const Piece& piece) {
        seen[std::size_t(piece.number) / 64] |= std::uint64_t(1) << piece.number % 64;
    };
    const auto distance = [&](const Piece& piece) {
        return glm::distance(glm::clamp(eye, piece.own.bounds.min, piece.own.bounds.max), eye);
    };
    const auto isSolid = [](const Piece& piece) { return piece.part == Part::Walls || piece.part == Part::Ground; };
    const auto isAbovePictures = [&](const Bounds& bounds) {
        const Vec3 nearest = glm::clamp(eye, bounds.min, bounds.max) - eye;
        return bounds.max.y - eye.y > glm::length(Vec2(nearest.x, nearest.z)) * Steepest;
    };
    for (const auto& piece : pieces)
        if (distance(piece) < AlwaysSeen || isAbovePictures(piece.own.bounds)) take(piece);
    for (int quarter = 0; quarter < 4; ++quarter) {
        Picture picture(eye, quarter);
        for (const auto& piece : pieces)
            if (isSolid(piece) && picture.MayShow(piece.own.bounds)) picture.Draw(piece);
        picture.CollectInto(seen);
        for (const auto& piece : pieces)
            if (isSolid(piece) && !isKnown(piece) && picture.MayShow(piece.own.bounds) &&
                picture.MayShowBetweenPixels(piece))
                take(piece);
        // Small things hide nothing: some are drawn only nearby.
        for (const auto& piece : pieces) {
            if (isSolid(piece) || isKnown(piece)) continue;
            if (piece.part == Part::Halos) {
                const auto indices = piece.Indices();
                for (std::size_t i = 0; i < indices.size() && !isKnown(piece); i += 6) {
                    const auto& corner = piece.mesh->vertices[indices[i]];
                    if (picture.ShowsHalo(corner.position, HaloRadius(corner))) take(piece);
                }
            } else if (distance(piece) < Reach[int(piece.part)] && picture.MayShow(piece.own.bounds) &&
                       picture.Shows(piece)) {
                take(piece);
            }
        }
    }
}

}  // namespace

int SightNumber(const CityModel& model, std::size_t chunk, Part part) {
    std::size_t before = 0;
    for (std::size_t i = 0; i <= chunk; ++i)
        for (std::size_t k = 0; k < std::size_t(i < chunk ? Part::Count : part); ++k)
            before += model.chunks[i].parts[k].pieces.size();
    return int(before);
}

Owned<SightMap> FindSights(const CityModel& model, Vec2 low, Vec2 high, const EyeGround& ground) {
    auto map = MakeOwned<SightMap>();
    map->Corner = low;
    map->SquareSize = SquareSize;
    map->Columns = int(std::ceil((high.x - low.x) / SquareSize));
    const auto pieces = PiecesOf(model);
    map->Things = int(pieces.size());
    const int rows = int(std::ceil((high.y - low.y) / SquareSize));
    const auto squares = std::size_t(map->Columns * rows), words = map->WordsEach();
    map->Floors.assign(squares, SightMap::Unknown);

    // Four places in each square are tried, and between them lie others: whatever is seen from a place of the next
    // square counts as well, where that lies close by.
    const int across = map->Columns * 2, down = rows * 2;
    std::vector<std::vector<std::uint64_t>> own(std::size_t(across * down));
    std::vector<float> floors(own.size(), SightMap::Unknown);
    EachAtOnce(own.size(), [&](std::size_t i) {
        const Vec2 place = low + (Vec2(int(i) % across, int(i) / across) + 0.5f) * (SquareSize / 2);
        const auto height = ground(place);
        if (!height) return;
        floors[i] = *height - 2;
        own[i].resize(words);
        for (const float above : {1.2f, SightMap::Height - 2})
            LookAround(pieces, {place.x, *height + above, place.y}, own[i]);
    });
    map->Seen.assign(squares * words, 0);
    for (std::size_t i = 0; i < squares; ++i)
        for (int y = -1; y <= 2; ++y)
            for (int x = -1; x <= 2; ++x) {
                const IVec2 other(int(i) % map->Columns * 2 + x, int(i) / map->Columns * 2 + y);
                if (other.x < 0 || other.y < 0 || other.x >= across || other.y >= down) continue;
                const auto place = std::size_t(other.y * across + other.x);
                if (x >= 0 && x < 2 && y >= 0 && y < 2) map->Floors[i] = std::min(map->Floors[i], floors[place]);
                for (std::size_t word = 0; word < own[place].size(); ++word)
                    map->Seen[i * words + word] |= own[place][word];
            }
    return map;
}

}  // namespace cook
