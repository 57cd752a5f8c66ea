// Light is baked: lamps, signs and shop windows are splatted onto a map from above; walls and things take it from
// there, fading with their height.
#include "cooker/Parallel.h"
#include "cooker/city/District.h"

namespace cook {

Vec3 District::LightAt(Vec2 place) const {
    constexpr float Texel = 2;
    const Vec2 at = place / Texel + float(LightMapSize) / 2 - 0.5f, corner = glm::floor(at), part = at - corner;
    const auto light = [&](int x, int y) {
        const int column = std::clamp(int(corner.x) + x, 0, LightMapSize - 1);
        const int row = std::clamp(int(corner.y) + y, 0, LightMapSize - 1);
        return _lightMap[std::size_t(row * LightMapSize + column)];
    };
    return glm::mix(glm::mix(light(0, 0), light(1, 0), part.x), glm::mix(light(0, 1), light(1, 1), part.x), part.y);
}

void District::Bake() {
    constexpr float Texel = 2;
    _lightMap.assign(std::size_t(LightMapSize) * LightMapSize, Vec3{0});
    for (const auto& [position, colour, radius] : _model.lights) {
        const Vec2 middle = OnGround(position) / Texel + float(LightMapSize) / 2;
        const int reach = int(radius / Texel) + 1;
        for (int y = std::max(int(middle.y) - reach, 0); y <= std::min(int(middle.y) + reach, LightMapSize - 1); ++y)
            for (int x = std::max(int(middle.x) - reach, 0); x <= std::min(int(middle.x) + reach, LightMapSize - 1);
                 ++x) {
                const float share = glm::length(Vec2(x, y) + 0.5f - middle) * Texel / radius;
                if (share < 1) {
                    const float fall = 1 - share * share;
                    _lightMap[std::size_t(y * LightMapSize + x)] += colour * fall * fall;
                }
            }
    }
    const float heading = glm::radians(_plan.Light.SunHeading), lift = glm::radians(_plan.Light.SunHeight);
    const Vec3 sun(std::sin(heading) * std::cos(lift), std::sin(lift), std::cos(heading) * std::cos(lift));
    const Vec3 sunlight = Vec3(Linear(0xFF7A55)) * 0.85f;
    const auto bake = [&](std::size_t start) {
        for (std::size_t i = start; i < _model.chunks.size(); i += 8)
            for (const auto part : {Part::Walls, Part::Props, Part::Life}) {
                Vec2 last{1e9f};
                float ground = 0;
                for (auto& vertex : _model.chunks[i].parts[std::size_t(part)].vertices) {
                    if (vertex.colour[3] == 0) continue;
                    const Vec3 normal = Vec3(vertex.normal[0], vertex.normal[1], vertex.normal[2]) / 127.0f;
                    const Vec2 place = OnGround(vertex.position);
                    if (glm::distance(place, last) > 2) last = place, ground = _shape.Height(place);
                    const float height = std::max(vertex.position.y - ground, 0.0f);
                    float open = 1;
                    if (std::abs(normal.y) < 0.5f) open = glm::mix(0.62f, 1.0f, std::min(height / 11, 1.0f));
                    const Vec3 sky =
                        glm::mix(Vec3(0.05f, 0.042f, 0.085f), Vec3(0.1f, 0.11f, 0.26f), normal.y * 0.5f + 0.5f);
                    const Vec3 lamps = LightAt(place + Vec2(normal.x, normal.z) * 2.4f) *
                                       (std::exp(-std::max(height - 1, 0.0f) / 8.5f) * 0.95f);
                    const Vec3 dusk = sunlight * std::max(glm::dot(normal, sun), 0.0f) * Smoothly(5, 30, height);
                    Vec3 around = sky * open * 1.9f + lamps + dusk;
                    // As CloseUp.shader lights faces.
                    if (vertex.colour[3] == WorldLook::SkinAlpha)
                        around = glm::mix(around, Vec3(glm::dot(around, Vec3(0.35f, 0.5f, 0.15f))), 0.6f);
                    for (int k = 0; k < 3; ++k) {
                        const float tint = WorldLook::UnpackLight(vertex.colour[k]);
                        vertex.colour[k] = WorldLook::PackLight(tint * around[k]);
                    }
                }
            }
    };
    EachAtOnce(8, bake);
}

}  // namespace cook
