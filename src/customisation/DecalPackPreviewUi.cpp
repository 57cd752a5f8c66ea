/*
 * Shows one preview of a decal pack in a raw image, drawn with a material of its own. A changed
 * pack or index leads to Refresh, which sets texture, aspect ratio and the SDF flag. UpdateValues
 * carries that flag into the material, whichever of the two is there first.
 */
#include "customisation/DecalPackPreviewUi.h"

#include "engine/render/Texture.h"

REGISTER_TYPE(DecalPackPreviewUi);

void DecalPackPreviewUi::SetDecalPackDefinition(const Ref<::DecalPackDefinition>& pack) {
    if (_decalPackDefinition == pack) return;
    _decalPackDefinition = pack;
    Refresh();
}

void DecalPackPreviewUi::SetIndex(int index) {
    if (_index == index) return;
    _index = index;
    Refresh();
}

void DecalPackPreviewUi::Refresh() {
    if (!_image || !_aspectRatioFitter) return;
    if (!_decalPackDefinition || _decalPackDefinition->PreviewEntries.empty()) {
        _image->SetTexture(nullptr);
        return _shown.Set({});
    }
    const auto& entries = _decalPackDefinition->PreviewEntries;
    // Wraps the index round the entries: with 3 of them, index 4 shows entry 1. The test for an
    // empty pack above keeps the divisor from being 0.
    const auto& entry = entries[std::size_t(_index) % entries.size()];
    _shown.Set(entry.Sprite);
    _image->SetTexture(_shown.Get());
    _aspectRatioFitter->SetAspectRatio(entry.AspectRatio);
    _sdf = entry.TreatAsSdf;
    UpdateValues();
}

Material* DecalPackPreviewUi::ModifiedMaterial(Material* base) {
    if (!_decalImagePreviewShader) return base;
    _material = CopyWith(*_decalImagePreviewShader, base, "Decal Pack Image Preview");
    // The new material has not been given the flag yet; Refresh may have run before it was made.
    UpdateValues();
    return _material.get();
}

void DecalPackPreviewUi::UpdateValues() const {
    static const PropertyId SdfFactorId = "_SdfFactor";
    if (_material) _material->SetFloat(SdfFactorId, _sdf ? 1 : 0);
}

void DecalPackPreviewUi::OnDisable() {
    GraphicEffect::OnDisable();
    _material.reset();
}
