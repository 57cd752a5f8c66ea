// What cooked cities and rooms and the shaders that draw them agree on. Everything is a MeshVertex; materials are
// assets, and name the shader with its textures. Light that lies in a vertex is sqrt(light / 4), as in the light map.
//
//   City    walls, props, signs, rooms         _Textures, an array: alpha is what shines by itself (windows)
//           colour: baked light; its alpha: how much of the texture's alpha counts. 0 for signs and lamps, whose whole
//           picture shines as bright as the baked light says. uv: UvScale
//           ThinAlpha: a post or cable that stays a pixel thick. normal: away from its middle; uv.x: its radius
//           PersonAlpha: people step aside from cars. uv: how far east and north of the feet it is. SkinAlpha: so
//           does their skin, which takes less colour from signs
//   Road    tarmac, pavements, floors, water   _Textures, an array: alpha is how wet it gets
//           colour: tint, as it is; its alpha: 1 on land, 0 on open water. uv: UvScale
//           layer + LiesOnGround: the same picture once more, drawn over the ground that has it
//   Halo    lamps and neon                     position: its middle; normal: the corner (+-127, +-127, 0)
//           layer: HaloKind; uv.x: its radius in millimetres; colour: light
//   Cone    light beneath lamps                uv.x: UvScale at the lamp, 0 at its foot; colour: light
//   Sky     a dome of radius 1                 _Panorama; uv: SkyUvScale. It shows its colours as they are
#pragma once
#include <algorithm>
#include <cmath>

#include "engine/graphics/MeshData.h"

namespace WorldLook {

inline constexpr float UvScale = 2048, SkyUvScale = 16384;

inline constexpr int LiesOnGround = 32;

inline constexpr float ThinRadius = 0.13f;  // thicker things need no help
inline constexpr std::uint8_t ThinAlpha = 128, PersonAlpha = 64, SkinAlpha = 70;

enum HaloKind : std::int8_t {
    Glow,     // air around something bright
    Lamp,     // never smaller than two pixels
    Traffic,  // a far car's lamp: seen from 130 m on
};

inline std::uint8_t PackLight(float light) {
    return std::uint8_t(std::min(std::sqrt(std::max(light, 0.0f) / 4), 1.0f) * 255 + 0.5f);
}
inline float UnpackLight(std::uint8_t packed) { return float(packed) * float(packed) * (4 / (255.0f * 255.0f)); }

}  // namespace WorldLook
