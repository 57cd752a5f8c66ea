// Shows a picture out of focus. The picture needs smaller copies of itself, as cooked ones have.
#pragma once
#include "ui/effects/GraphicEffect.h"

class PictureBlur final : public GraphicEffect {
public:
    float Factor() const { return _factor; }
    void SetFactor(float factor);  // 0: sharp, 1: as far as it reaches

    Material* ModifiedMaterial(Material* base) override;
    FIELDS(PictureBlur, _blurShader, _reach, _factor)

private:
    void WriteValues(Material& material) const override;
    Ref<Shader> _blurShader;
    float _reach = 0.02f;  // how far a point spreads at most, as a share of the picture's width
    float _factor = 1;
};
