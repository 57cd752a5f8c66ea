// Lets a graphic appear bit by bit, in the order that a gradient picture gives: a gauge of any shape.
#pragma once
#include "engine/graphics/Texture.h"
#include "ui/effects/GraphicEffect.h"

class GradientProgressEffect final : public GraphicEffect {
public:
    float Progress() const { return _progress; }
    void SetProgress(float progress);

    void ModifyMesh(UiMesh& mesh) override;
    Material* ModifiedMaterial(Material* base) override;
    FIELDS(GradientProgressEffect, _progressGradientShader, _gradientTexture, _progress, _edgeSmoothing)

private:
    void WriteValues(Material& material) const override;
    Ref<Shader> _progressGradientShader;
    Ref<Texture> _gradientTexture;
    float _progress = 0, _edgeSmoothing = 0.005f;
};
