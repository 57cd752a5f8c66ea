#include "engine/render/RenderTexture.h"

#include "engine/render/GraphicsDevice.h"

RenderTexture::RenderTexture(const RenderTextureShape& shape)
    : Texture(TextureShape{.width = shape.width,
                           .height = shape.height,
                           .format = shape.format,
                           .kind = shape.kind,
                           .layers = shape.kind == TextureKind::Cube ? 6 : 1,
                           .hasMips = shape.hasMips},
              std::vector<std::uint8_t>()),
      _hasDepth(shape.hasDepth),
      _samples(shape.samples) {
    if (!shape.isDepthRead) return;
    _depthPicture =
        MakeOwned<Texture>(TextureShape{.width = shape.width, .height = shape.height, .format = TextureFormat::Depth},
                           std::vector<std::uint8_t>());
    _depthPicture->Filter = TextureFilter::Point;
}

RenderTexture::~RenderTexture() { GraphicsDevice::Current().FreeFrame(*this); }
