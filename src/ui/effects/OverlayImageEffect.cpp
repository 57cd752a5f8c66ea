/*
 * Places tiles over the graphic through the second texture coordinates and moves them through a
 * shader offset. TileSize serves both, so mesh and offset count in the same unit; Update rewrites
 * the material's values each frame, which makes the tiles drift.
 */
#include "ui/effects/OverlayImageEffect.h"

#include "engine/core/Time.h"

REGISTER_TYPE(OverlayImageEffect);

Vec2 OverlayImageEffect::TileSize() const {
    const auto interval = [](float authored, int pictureSize) {
        // An interval of 0 takes the picture's size, or 64 where there is no picture.
        return authored > 0 ? authored : float(pictureSize > 0 ? pictureSize : 64);
    };
    // An axis that does not repeat keeps the graphic's full size, so one tile spans it.
    Vec2 size = Graphic()->Rectangle().Size();
    if (_repeatHorizontally) size.x = interval(_horizontalRepeatInterval, _image ? _image->Width() : 0);
    if (_repeatVertically) size.y = interval(_verticalRepeatInterval, _image ? _image->Height() : 0);
    return size;
}

void OverlayImageEffect::ModifyMesh(UiMesh& mesh) {
    const Rect area = Graphic()->Rectangle().GetRect();
    WritePlaces(mesh, {area.x, area.y}, TileSize());
}

Material* OverlayImageEffect::ModifiedMaterial(Material* base) {
    return DrawWith(_overlayShader, base, "Overlay Effect");
}

void OverlayImageEffect::WriteValues(Material& material) const {
    static const PropertyId OverlayTexId = "_OverlayTex", OverlayTexColorId = "_OverlayTexColor",
                            OverlayTexIntensityId = "_OverlayTexIntensity", OffsetId = "_Offset",
                            RotationId = "_Rotation", OffsetSecondRowId = "_OffsetSecondRow", CropInId = "_CropIn";
    material.SetTexture(OverlayTexId, _image.Get());
    material.SetColour(OverlayTexColorId, _color);
    material.SetFloat(OverlayTexIntensityId, _intensity);
    material.SetFloat(OffsetSecondRowId, _offsetSecondRow ? 1 : 0);
    material.SetFloat(RotationId, _rotation);
    material.SetFloat(CropInId, _cropIn);
    const Vec2 tile = TileSize(), passed = Vec2{_horizontalPanSpeed, _verticalPanSpeed} * float(Time::UnscaledNow());
    // Speeds are in units, the offset in tiles: 32 units a second over a tile of 64 gives -0.5
    // after one second.
    material.SetVector(OffsetId, {tile.x > 0 ? -passed.x / tile.x : 0, tile.y > 0 ? -passed.y / tile.y : 0, 0, 0});
}
