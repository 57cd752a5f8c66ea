/*
 * The blur is a single shader value, the reach times the factor: 0.02 with a factor of 0.5 gives
 * 0.01 of the width.
 */
#include "ui/effects/PictureBlur.h"

REGISTER_TYPE(PictureBlur);

void PictureBlur::SetFactor(float factor) {
    if (_factor == factor) return;
    _factor = factor;
    UpdateValues();
}

Material* PictureBlur::ModifiedMaterial(Material* base) { return DrawWith(_blurShader, base, "Picture blur"); }

void PictureBlur::WriteValues(Material& material) const {
    static const PropertyId Reach = "_Reach";
    material.SetFloat(Reach, _reach * _factor);
}
