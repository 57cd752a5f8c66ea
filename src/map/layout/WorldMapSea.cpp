/*
 * Hands the shader a distance texture and an area for each shore, numbered from 1.
 */
#include "map/layout/WorldMapSea.h"

#include <fmt/format.h>

REGISTER_TYPE(WorldMapSea);

Material* WorldMapSea::ModifiedMaterial(Material* base) { return DrawWith(_shader, base, "WorldMapSea"); }

void WorldMapSea::WriteValues(Material& material) const {
    const auto& sea = *Owner().GetComponent<RectTransform>();
    for (std::size_t i = 0; i < _shores.size(); ++i) {
        const auto& [district, distances] = _shores[i];
        const Vec2 size = Vec2(distances->Width(), distances->Height()) * _metresPerPixel;
        // The texture is centred on the district, measured from the sea's position. With 200 by
        // 100 pixels at 10 metres each and no offset, the corner is (-1000, -500).
        const Vec2 corner = district->AnchoredPosition() - sea.AnchoredPosition() - size * 0.5f;
        material.SetTexture(fmt::format("_Shore{}", i + 1), distances.Get());
        material.SetVector(fmt::format("_Area{}", i + 1), {corner, size});
    }
}
