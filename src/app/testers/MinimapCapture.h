// Draws the road pieces around it from above, for maps.
#pragma once
#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/scene/Component.h"

class MinimapCapture final : public Component {
public:
    bool AutoCapture = false;  // in every frame; by hand a picture is saved too
    float _nearClip = 0, _farClip = 200, _yOffset = -100;
    Ref<Material> _minimapCaptureMaterial;
    int _captureResolution = 1024;  // none or less: nothing is drawn
    float _captureAreaSize = 500;   // metres
    FIELDS(MinimapCapture, AutoCapture, _nearClip, _farClip, _yOffset, _minimapCaptureMaterial, _captureResolution,
           _captureAreaSize)

    Owned<RenderTexture> CapturedTexture;  // heights lie in its depth

    void SetCaptureResolution(int pixels);  // the nearest power of two, 64 or more
    void Update() override;
    void Capture();
};
