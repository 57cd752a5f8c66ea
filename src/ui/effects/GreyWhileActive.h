// Takes the colours of all that lies below another object for as long as its own object is active: what is over.
#pragma once
#include "ui/effects/GraphicEffect.h"

class GreyEffect final : public GraphicEffect {
public:
    Ref<Shader> GreyShader;
    Material* ModifiedMaterial(Material* base) override { return DrawWith(GreyShader, base, "Grey"); }
    FIELDS(GreyEffect, GreyShader)
};

class GreyWhileActive final : public Component {
public:
    Ref<SceneObject> Target;
    Ref<Shader> GreyShader;

    void OnEnable() override;
    void OnDisable() override;
    FIELDS(GreyWhileActive, Target, GreyShader)

private:
    std::vector<Ref<GreyEffect>> _effects;
};
