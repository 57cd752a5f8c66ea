/*
 * Puts a decal's artwork on the picture and tells the preview shader whether to treat it as a
 * distance field.
 */
#include "ui/DecalPicture.h"

#include "engine/graphics/Texture.h"

void DecalPicture::Show(const AssetReference<Texture>& artwork, float aspectRatio, bool treatAsSdf) {
    if (!_image || !_aspectRatioFitter) return;
    _shown.Set(artwork);
    _image->SetTexture(_shown.Get());
    _aspectRatioFitter->SetAspectRatio(aspectRatio);
    // Set before UpdateValues(), as WriteValues() reads it.
    _sdf = treatAsSdf;
    UpdateValues();
}

void DecalPicture::ShowNothing() {
    // The picture lets go of the texture before the hold on the asset is dropped.
    if (_image) _image->SetTexture(nullptr);
    _shown.Set({});
}

Material* DecalPicture::ModifiedMaterial(Material* base) {
    return DrawWith(_decalImagePreviewShader, base, "Decal Image Preview");
}

void DecalPicture::WriteValues(Material& material) const {
    static const PropertyId SdfFactorId = "_SdfFactor";
    material.SetFloat(SdfFactorId, _sdf ? 1 : 0);
}
