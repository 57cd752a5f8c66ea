// Fills a graphic from left to right, with an edge that glows and moves.
#pragma once
#include "ui/effects/GraphicEffect.h"

// Keeps the values of the effect and lets each be changed on its own. SetFillAmount holds the fill
// within 0 and 1, while the other setters take their values as given. The numbers start at zero
// and the glow fully transparent.
class RacePassFillUiEffect final : public GraphicEffect {
public:
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);  // 0 to 1
    float GlowSize() const { return _glowSize; }
    void SetGlowSize(float size) { Set(_glowSize, size); }
    Colour GlowColor() const { return _glowColor; }
    void SetGlowColor(const Colour& color);
    Vec2 EffectScale() const { return _effectScale; }
    void SetEffectScale(Vec2 scale);
    float EffectSpeed() const { return _effectSpeed; }
    void SetEffectSpeed(float speed) { Set(_effectSpeed, speed); }
    float EffectNoiseScale() const { return _effectNoiseScale; }
    void SetEffectNoiseScale(float scale) { Set(_effectNoiseScale, scale); }

    void ModifyMesh(UiMesh& mesh) override;
    Material* ModifiedMaterial(Material* base) override;
    FIELDS(RacePassFillUiEffect, _racePassFillShader, _fillAmount, _glowSize, _glowColor, _effectScale, _effectSpeed,
           _effectNoiseScale)

private:
    // Behind the float setters; colour and scale have comparisons of their own, as their values
    // have several parts.
    void Set(float& value, float wanted);
    void WriteValues(Material& material) const override;
    Ref<Shader> _racePassFillShader;
    float _fillAmount = 0, _glowSize = 0;
    Colour _glowColor{0, 0, 0, 0};
    Vec2 _effectScale{0};
    float _effectSpeed = 0, _effectNoiseScale = 0;
};
