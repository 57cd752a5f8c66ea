#include "engine/graphics/RenderTexture.h"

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
    _depth =
        MakeOwned<Texture>(TextureShape{.width = shape.width, .height = shape.height, .format = TextureFormat::Depth},
                           std::vector<std::uint8_t>());
    _depth->Filter = TextureFilter::Point;
}
