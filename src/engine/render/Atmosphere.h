// The light and air of a place: what its sky, haze and reflections look like, and how bright it is on the ground.
#pragma once
#include "engine/graphics/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

class Atmosphere final : public ListedComponent<Atmosphere> {
public:
    float SunHeading = 250, SunHeight = 6;  // degrees: clockwise from north, above the horizon
    Colour Sky = Colour::FromHex(0x3B2E5A), Horizon = Colour::FromHex(0xE88B5A), Fog = Colour::FromHex(0x5A4A6E);
    Colour Sun = Colour::FromHex(0xFFB27A), Lamps = Colour::FromHex(0xFFC46B);
    float FogDensity = 1;
    float Exposure = 1;
    Ref<Texture> Panorama;      // of the sky, for what mirrors it; it lies as the Sky shader shows it
    Ref<Texture> Surroundings;  // a cube: what cars mirror here; none: a street below the sky
    // The light of all lamps, signs and shop windows, seen from above: sqrt(light / 4). It covers a square of the
    // ground, north at the top.
    Ref<Texture> LightMap;
    Vec2 LightMapCentre{0};
    float LightMapSize = 2048;  // metres
    FIELDS(Atmosphere, SunHeading, SunHeight, Sky, Horizon, Fog, Sun, Lamps, FogDensity, Exposure, Panorama,
           Surroundings, LightMap, LightMapCentre, LightMapSize)

    static const Atmosphere& Current();    // of the loaded scenes; a plain one where they have none
    static Vec3 LightAt(Vec3 worldPoint);  // linear, from the lamps around

    Vec3 TowardsSun() const;
    Vec3 SkyLight() const;  // linear, from above on everything
    void TellShaders() const;
};
