// A texture that is drawn into. It begins transparent black.
#pragma once
#include "engine/graphics/Texture.h"

struct RenderTextureShape {
    int width = 1, height = 1;
    TextureFormat format = TextureFormat::Rgba8;  // also RgbaFloat, where the device can draw into it
    bool hasDepth = false;                        // 24 bits, with a stencil
    bool isDepthRead = false;                     // shaders can read the depth afterwards
    int samples = 1;                              // 4 smooths edges
    bool hasMips = false;                         // made when asked for, after drawing
    TextureKind kind = TextureKind::Flat;         // or Cube

    friend bool operator==(const RenderTextureShape&, const RenderTextureShape&) = default;
};

class RenderTexture final : public Texture {
public:
    explicit RenderTexture(const RenderTextureShape& shape);
    RenderTexture(int width, int height, bool hasDepth = false)
        : RenderTexture(RenderTextureShape{.width = width, .height = height, .hasDepth = hasDepth}) {}

    int Samples() const { return _samples; }
    bool HasDepth() const { return _hasDepth; }
    Texture* Depth() const { return _depth.get(); }  // none unless it is to be read
    // Whether something was drawn into it. What was is lost when the device stops.
    bool IsDrawn() const { return FrameOnDevice != nullptr; }

    DeviceCopy::Holder FrameOnDevice;  // for the graphics device: what it is drawn into through

private:
    bool _hasDepth;
    int _samples;
    Owned<Texture> _depth;
};
