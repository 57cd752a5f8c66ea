#include "engine/render/Atmosphere.h"

#include <algorithm>

#include "engine/graphics/Graphics.h"

REGISTER_TYPE(Atmosphere);

const Atmosphere& Atmosphere::Current() {
    static const auto& plain = *Object::New<Atmosphere>();
    return All().empty() ? plain : *All().back();
}

Vec3 Atmosphere::TowardsSun() const {
    const float heading = glm::radians(SunHeading), height = glm::radians(SunHeight);
    return {std::sin(heading) * std::cos(height), std::sin(height), std::cos(heading) * std::cos(height)};
}

void Atmosphere::TellShaders() const {
    static const PropertyId Map = "_LightMap", Place = "_LightMapPlace", SunDirection = "_SunDirection",
                            Density = "_FogDensity", Brightness = "_Exposure", FromSky = "_SkyLight",
                            FromSun = "_SunColour";
    const Vec2 shift = LightMapCentre / LightMapSize;
    Graphics::Globals().SetVector(SunDirection, Vec4(TowardsSun(), 0));
    Graphics::Globals().SetVector(FromSky, Vec4(SkyLight(), 1));
    Graphics::Globals().SetVector(FromSun, Vec4(glm::pow(Sun.Rgb(), Vec3{2.2f}), 1));
    Graphics::Globals().SetFloat(Density, FogDensity);
    Graphics::Globals().SetFloat(Brightness, Exposure);
    Graphics::Globals().SetTexture(Map, LightMap.Get());
    Graphics::Globals().SetVector(Place, {1 / LightMapSize, -1 / LightMapSize, 0.5f - shift.x, 0.5f + shift.y});
}

Vec3 Atmosphere::SkyLight() const {
    // What falls from a sky of this colour; others give more or less.
    constexpr Vec3 usual{0.1f, 0.096f, 0.19f};
    static const Vec3 colour = Colour::FromHex(0x3B2A78).Rgb();
    return usual * Sky.Rgb() / colour;
}

Vec3 Atmosphere::LightAt(Vec3 worldPoint) {
    const auto& atmosphere = Current();
    const auto* map = atmosphere.LightMap.Get();
    if (!map || !map->IsReadable()) return Vec3{0.5f};
    const Vec2 share = (Vec2(worldPoint.x, worldPoint.z) - atmosphere.LightMapCentre) / atmosphere.LightMapSize;
    const Vec2 place = Vec2(share.x + 0.5f, 0.5f - share.y) * Vec2(map->Width(), map->Height()) - 0.5f;
    const Vec2 corner = glm::floor(place), part = place - corner;
    const auto light = [&](int x, int y) {
        const Vec3 stored = map->PixelAt(int(corner.x) + x, int(corner.y) + y).Rgb();
        return stored * stored * 4.0f;
    };
    return glm::mix(glm::mix(light(0, 0), light(1, 0), part.x), glm::mix(light(0, 1), light(1, 1), part.x), part.y);
}
