#include "cooker/city/Surroundings.h"

#include "cooker/Parallel.h"
#include "cooker/city/Sky.h"
#include "engine/render/ReflectionProbe.h"

namespace cook {
namespace {

constexpr int Side = 256;  // drawn twice as large as it is kept
constexpr float Near = 0.4f;

struct Face {
    Vec3 ahead, right, down;
};
constexpr Face Faces[] = {{{1, 0, 0}, {0, 0, -1}, {0, -1, 0}}, {{-1, 0, 0}, {0, 0, 1}, {0, -1, 0}},
                          {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}},   {{0, -1, 0}, {1, 0, 0}, {0, 0, -1}},
                          {{0, 0, 1}, {1, 0, 0}, {0, -1, 0}},  {{0, 0, -1}, {-1, 0, 0}, {0, -1, 0}}};

// A corner as a face sees it, with what is spread over the triangle.
struct Corner {
    Vec3 place;  // right, down, ahead
    Vec2 uv;
    Vec3 light;
};
Corner Between(const Corner& a, const Corner& b) {
    const float t = (Near - a.place.z) / (b.place.z - a.place.z);
    return {glm::mix(a.place, b.place, t), glm::mix(a.uv, b.uv, t), glm::mix(a.light, b.light, t)};
}

class Picture {
public:
    Canvas canvas{Side, Side};

    template<class Shade>
    void Draw(const std::array<Corner, 3>& triangle, const Shade& shade) {
        std::vector<Corner> shape;  // what lies before the eye
        for (std::size_t k = 0; k < 3; ++k) {
            const Corner &from = triangle[k], &to = triangle[(k + 1) % 3];
            if (from.place.z >= Near) shape.push_back(from);
            if ((from.place.z >= Near) != (to.place.z >= Near)) shape.push_back(Between(from, to));
        }
        for (std::size_t k = 2; k < shape.size(); ++k) Fill(shape[0], shape[k - 1], shape[k], shade);
    }

private:
    template<class Shade>
    void Fill(const Corner& a, const Corner& b, const Corner& c, const Shade& shade) {
        const auto onScreen = [](const Corner& corner) {
            return (Vec2(corner.place) / corner.place.z + 1.0f) * (Side * 0.5f);
        };
        const Vec2 p = onScreen(a), q = onScreen(b), r = onScreen(c);
        const auto turn = [](Vec2 u, Vec2 v, Vec2 w) { return (v.x - u.x) * (w.y - u.y) - (v.y - u.y) * (w.x - u.x); };
        const float area = turn(p, q, r);
        if (std::abs(area) < 1e-4f) return;
        const Vec2 low = glm::clamp(glm::floor(glm::min(p, glm::min(q, r))), 0.0f, float(Side));
        const Vec2 high = glm::clamp(glm::ceil(glm::max(p, glm::max(q, r))), 0.0f, float(Side));
        for (int y = int(low.y); y < int(high.y); ++y)
            for (int x = int(low.x); x < int(high.x); ++x) {
                const Vec2 at(float(x) + 0.5f, float(y) + 0.5f);
                Vec3 share = Vec3(turn(q, r, at), turn(r, p, at), turn(p, q, at)) / area;
                if (share.x < 0 || share.y < 0 || share.z < 0) continue;
                share /= Vec3(a.place.z, b.place.z, c.place.z);
                const float nearness = share.x + share.y + share.z;
                float& seen = _nearness[std::size_t(y * Side + x)];
                if (nearness <= seen) continue;
                seen = nearness;
                share /= nearness;
                canvas.At(x, Side - 1 - y) = Vec4(shade(a.uv * share.x + b.uv * share.y + c.uv * share.z,
                                                        a.light * share.x + b.light * share.y + c.light * share.z),
                                                  1);
            }
    }
    std::vector<float> _nearness = std::vector<float>(Side * Side, 0);
};

}  // namespace

std::vector<Canvas> LookAround(const CityModel& model, const std::vector<Canvas>& layers, Vec3 eye,
                               const std::function<Vec3(Vec3 way)>& background,
                               const std::function<Vec3(Vec2 place)>& groundAt) {
    std::vector<Canvas> sides;
    for (const auto& face : Faces) {
        Picture picture;
        picture.canvas.Paint(picture.canvas.All(), [&](int x, int y, Vec4) {
            const Vec2 at = (Vec2(x, Side - 1 - y) + 0.5f) * (2.0f / Side) - 1.0f;
            const Vec3 way = glm::normalize(face.ahead + face.right * at.x + face.down * at.y);
            return Vec4(background(way), 1);
        });
        for (const auto& chunk : model.chunks)
            for (const auto part : {Part::Walls, Part::Ground}) {
                const auto& mesh = chunk.parts[std::size_t(part)];
                if (mesh.indices.empty()) continue;
                const Vec3 nearest = glm::clamp(eye, mesh.bounds.min, mesh.bounds.max);
                if (glm::distance(nearest, eye) > 260) continue;
                for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
                    std::array<Corner, 3> corners;
                    const auto& first = mesh.vertices[mesh.indices[i]];
                    for (std::size_t k = 0; k < 3; ++k) {
                        const auto& vertex = mesh.vertices[mesh.indices[i + k]];
                        const Vec3 way = vertex.position - eye;
                        corners[k].place = {glm::dot(way, face.right), glm::dot(way, face.down),
                                            glm::dot(way, face.ahead)};
                        corners[k].uv = Vec2(vertex.uv[0], vertex.uv[1]) / WorldLook::UvScale;
                        for (int c = 0; c < 3; ++c) corners[k].light[c] = WorldLook::UnpackLight(vertex.colour[c]);
                    }
                    if (part == Part::Ground) {
                        const Vec2 middle =
                            (OnGround(first.position) + OnGround(mesh.vertices[mesh.indices[i + 1]].position)) * 0.5f;
                        const Vec3 ground = groundAt(middle);
                        picture.Draw(corners, [&](Vec2, Vec3) { return ground; });
                        continue;
                    }
                    const auto& texture = layers[std::size_t(first.layer)];
                    const float glows = first.colour[3] ? 1.0f : 0.0f;
                    picture.Draw(corners, [&](Vec2 uv, Vec3 light) {
                        const Vec2 whole = uv - glm::floor(uv);
                        const Vec4& texel =
                            texture.At(std::min(int(whole.x * float(texture.width)), texture.width - 1),
                                       std::clamp(texture.height - 1 - int(whole.y * float(texture.height)), 0,
                                                  texture.height - 1));
                        return Vec3(texel) * glm::mix(light, Vec3{1.6f}, texel.a * glows);
                    });
                }
            }
        const float factor = ReflectionProbe::HdrDecodeValues().x;
        Canvas side(Side / 2, Side / 2);
        side.Paint(side.All(), [&](int x, int y, Vec4) {
            const auto at = [&](int dx, int dy) { return picture.canvas.At(x * 2 + dx, y * 2 + dy); };
            return Vec4(Vec3(at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1)) / (4 * factor), 1);
        });
        sides.push_back(std::move(side));
    }
    return sides;
}

std::vector<Canvas> Soften(const std::vector<Canvas>& sides, float degrees) {
    const int size = sides.front().width;
    const auto lightFrom = [&](Vec3 way) {
        const auto seen =
            std::ranges::max_element(Faces, {}, [&](const Face& face) { return glm::dot(face.ahead, way); });
        const Vec2 at = Vec2(glm::dot(way, seen->right), -glm::dot(way, seen->down)) / glm::dot(way, seen->ahead);
        const IVec2 pixel = glm::clamp(IVec2((at * 0.5f + 0.5f) * float(size)), 0, size - 1);
        return Vec3(sides[std::size_t(seen - std::begin(Faces))].At(pixel.x, pixel.y));
    };
    constexpr int Samples = 96;
    const float reach = std::tan(glm::radians(degrees));
    std::vector<Canvas> soft = sides;
    EachAtOnce(sides.size(), [&](std::size_t side) {
        soft[side].Paint(soft[side].All(), [&](int x, int y, Vec4) {
            const Vec2 at = (Vec2(x, y) + 0.5f) * (2.0f / float(size)) - 1.0f;
            const Vec3 way = glm::normalize(Faces[side].ahead + Faces[side].right * at.x - Faces[side].down * at.y);
            const Vec3 aside = glm::normalize(glm::cross(way, std::abs(way.y) < 0.9f ? Up : Right)),
                       over = glm::cross(aside, way);
            Vec3 sum{0};
            for (int k = 0; k < Samples; ++k) {
                const float out = reach * std::sqrt((float(k) + 0.5f) / Samples), turn = float(k) * 2.39996f;
                sum += lightFrom(way + (aside * std::cos(turn) + over * std::sin(turn)) * out);
            }
            return Vec4(sum / float(Samples), 1);
        });
    });
    return soft;
}

std::vector<Canvas> SeeAround(const District& district, const std::vector<Canvas>& cityLayers, Vec3 eye) {
    const auto sky = [&](Vec3 way) { return glm::pow(SkyColour(district.Plan().Light, way), Vec3{2.2f}); };
    // Wet tarmac: the lamps' light on dark stone.
    const auto ground = [&](Vec2 place) { return district.LightAt(place) * 0.08f + Vec3(0.012f, 0.01f, 0.022f); };
    return LookAround(district.Model(), cityLayers, eye, sky, ground);
}

}  // namespace cook
