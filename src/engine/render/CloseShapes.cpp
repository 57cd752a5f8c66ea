#include "engine/render/CloseShapes.h"

#include "engine/render/Atmosphere.h"

REGISTER_TYPE(CloseShapes);

Mat4 CloseShapes::PlaceOf(const CloseUp& closeUp) {
    const Vec2 ahead = closeUp.forward * closeUp.size;
    const auto along = [&](Vec2 way) { return Vec4(way.x, glm::dot(way, closeUp.slope), way.y, 0); };
    return {along({ahead.y, -ahead.x}), Vec4(0, closeUp.size, 0, 0), along(ahead), Vec4(closeUp.place, 1)};
}

ShaderValues CloseShapes::ValuesOf(const CloseUp& closeUp, float share) {
    static const PropertyId Paints = "_Paints", Lamps = "_LampsAround", StepsAside = "_StepsAside", Fading = "_Fading",
                            Share = "_Share";
    // Its own colours are the first of them.
    std::array<Vec4, CloseUp::Paints + 1> paints{Vec4(1)};
    for (std::size_t i = 0; i < CloseUp::Paints; ++i)
        paints[i + 1] = Vec4(glm::pow(Colour::FromHex(closeUp.paints[i]).Rgb(), Vec3{2.2f}) * 2.0f, 1);
    // As the lamps, signs and windows of the street light its sides.
    constexpr float Aside = 2.4f;
    std::array<Vec4, 5> lamps;
    for (std::size_t i = 0; const Vec3& side : {Vec3{0}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}})
        lamps[i++] = Vec4(Atmosphere::LightAt(closeUp.place + side * Aside), 0);

    ShaderValues values;
    values.SetVectors(Paints, paints);
    values.SetVectors(Lamps, lamps);
    values.SetFloat(StepsAside, float(closeUp.stepsAside));
    values.SetInt(Fading, share < 1 ? 1 : 0);
    values.SetFloat(Share, share);
    return values;
}
