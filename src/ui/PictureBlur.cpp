/*
 * Draws the graphic with a copy of its material whose reach is _reach times the factor.
 */
#include "ui/PictureBlur.h"

REGISTER_TYPE(PictureBlur);

void PictureBlur::SetFactor(float factor) {
    if (_factor == factor) return;
    _factor = factor;
    UpdateValues();
}

Material* PictureBlur::ModifiedMaterial(Material* base) {
    if (!_blurShader) return base;
    _material = CopyWith(*_blurShader, base, "Picture blur");
    UpdateValues();
    return _material.get();
}

void PictureBlur::UpdateValues() const {
    static const PropertyId Reach = "_Reach";
    // Before the copy exists, the factor is only kept for ModifiedMaterial.
    if (_material) _material->SetFloat(Reach, _reach * _factor);
}
