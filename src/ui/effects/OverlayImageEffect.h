// Lays a second picture over a graphic: once over all of it, or in tiles, which may drift.
#pragma once
#include "engine/graphics/Texture.h"
#include "ui/effects/GraphicEffect.h"

class OverlayImageEffect final : public GraphicEffect {
public:
    bool RepeatsOnBothAxes() const { return _repeatHorizontally && _repeatVertically; }

    void ModifyMesh(UiMesh& mesh) override;
    Material* ModifiedMaterial(Material* base) override;
    void Update() override { UpdateValues(); }
    FIELDS(OverlayImageEffect, _overlayShader, _image, _color, _intensity, _repeatHorizontally,
           _horizontalRepeatInterval, _repeatVertically, _verticalRepeatInterval, _horizontalPanSpeed,
           _verticalPanSpeed, _offsetSecondRow, _rotation, _cropIn)

private:
    Vec2 TileSize() const;  // in the graphic's units
    void WriteValues(Material& material) const override;
    Ref<Shader> _overlayShader;
    Ref<Texture> _image;
    Colour _color;
    float _intensity = 1;
    bool _repeatHorizontally = false;
    float _horizontalRepeatInterval = 0;  // 0: as wide as the picture
    bool _repeatVertically = false;
    float _verticalRepeatInterval = 0;
    float _horizontalPanSpeed = 0, _verticalPanSpeed = 0;  // units a second
    bool _offsetSecondRow = false;
    float _rotation = 0, _cropIn = 0;
};
