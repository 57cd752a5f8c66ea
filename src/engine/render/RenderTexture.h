// A texture that is drawn into. It begins transparent black.
#pragma once
#include "engine/render/Texture.h"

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
    ~RenderTexture() override;

    int Samples() const { return _samples; }
    const Texture* Depth() const { return _depthPicture.get(); }  // none unless it was asked for
    std::uint32_t FrameToRead() const { return _frame; }          // the device's number

private:
    friend struct GraphicsDevice;
    bool _hasDepth;
    int _samples;
    mutable std::uint32_t _frame = 0;         // its framebuffer
    mutable std::uint32_t _depth = 0;         // its depth buffer
    Owned<Texture> _depthPicture;             // or this in its place
    mutable std::uint32_t _sampledFrame = 0;  // where several samples are drawn, before they are joined
    mutable std::uint32_t _sampledColour = 0;
};
