#include "ui/DecalPicture.h"

#include "engine/render/Texture.h"

void DecalPicture::Show(const AssetReference<Texture>& artwork, float aspectRatio, bool treatAsSdf) {
    if (!_image || !_aspectRatioFitter) return;
    _shown.Set(artwork);
    _image->SetTexture(_shown.Get());
    _aspectRatioFitter->SetAspectRatio(aspectRatio);
    _sdf = treatAsSdf;
    UpdateValues();
}

void DecalPicture::ShowNothing() {
    if (_image) _image->SetTexture(nullptr);
    _shown.Set({});
}

Material* DecalPicture::ModifiedMaterial(Material* base) {
    if (!_decalImagePreviewShader) return base;
    _material = CopyWith(*_decalImagePreviewShader, base, "Decal Image Preview");
    UpdateValues();
    return _material.get();
}

void DecalPicture::UpdateValues() const {
    static const PropertyId SdfFactorId = "_SdfFactor";
    if (_material) _material->SetFloat(SdfFactorId, _sdf ? 1 : 0);
}

void DecalPicture::OnDisable() {
    GraphicEffect::OnDisable();
    _material.reset();
}
