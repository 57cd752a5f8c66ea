#include "engine/graphics/DeviceTexture.h"

#include <epoxy/gl.h>

#include <bit>

#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/Mips.h"

namespace {

GLenum KindOf(const TextureShape& shape) {
    return shape.kind == TextureKind::Cube    ? GL_TEXTURE_CUBE_MAP
           : shape.kind == TextureKind::Array ? GL_TEXTURE_2D_ARRAY
                                              : GL_TEXTURE_2D;
}

GLenum FormatOf(const TextureShape& shape) {
    switch (shape.format) {
        case TextureFormat::R8:
            return GL_R8;
        case TextureFormat::Rgb8:
            return shape.isSrgb ? GL_SRGB8 : GL_RGB8;
        case TextureFormat::RgbaFloat:
            return GL_RGBA32F;
        case TextureFormat::Depth:
            return GL_DEPTH24_STENCIL8;
        default:
            return shape.isSrgb ? GL_SRGB8_ALPHA8 : GL_RGBA8;
    }
}

std::size_t BytesOf(const TextureShape& shape) {
    const auto flat = std::size_t(shape.width) * std::size_t(shape.height) * std::size_t(BytesPerPixel(shape.format));
    return flat * std::size_t(shape.layers) * (shape.hasMips ? 4 : 3) / 3;
}

}  // namespace

DeviceTexture& DeviceTexture::Of(Texture& texture) {
    texture.FollowQuality();
    if (!texture.OnDevice) texture.OnDevice = std::make_unique<DeviceTexture>(texture);
    auto& copy = static_cast<DeviceTexture&>(*texture.OnDevice);
    if (copy.isOutdated && texture.IsReadable()) {
        copy.Upload(texture);
        texture.PixelsArrived();
    }
    copy.SetSampling(texture);
    return copy;
}

DeviceTexture::DeviceTexture(Texture& texture)
    : DeviceCopy(texture.OnDevice),
      _kind(KindOf(texture.Shape())),
      _format(FormatOf(texture.Shape())),
      _bytes(BytesOf(texture.Shape())) {
    const auto& shape = texture.Shape();
    glGenTextures(1, &_number);
    GraphicsDevice::Current().EditTexture(_kind, _number);
    const int levels = shape.hasMips ? std::bit_width(unsigned(std::max(shape.width, shape.height))) : 1;
    if (shape.kind == TextureKind::Array)
        glTexStorage3D(_kind, levels, _format, shape.width, shape.height, shape.layers);
    else
        glTexStorage2D(_kind, levels, _format, shape.width, shape.height);
}

DeviceTexture::~DeviceTexture() {
    GraphicsDevice::Current().ForgetTexture(_number);
    glDeleteTextures(1, &_number);
}

void DeviceTexture::Upload(Texture& texture) {
    auto shape = texture.Shape();
    GraphicsDevice::Current().EditTexture(_kind, _number);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    UploadLevel(0, shape, texture.Pixels().data());
    int level = 0;
    for (const auto& pixels : texture.TakeMips()) {
        const IVec2 half = HalfOf({shape.width, shape.height});
        shape.width = half.x, shape.height = half.y;
        UploadLevel(++level, shape, pixels.data());
    }
    isOutdated = false;
}

void DeviceTexture::UploadLevel(int level, const TextureShape& shape, const std::uint8_t* pixels) const {
    const GLenum channels = shape.format == TextureFormat::R8     ? GL_RED
                            : shape.format == TextureFormat::Rgb8 ? GL_RGB
                                                                  : GL_RGBA;
    const GLenum number = shape.format == TextureFormat::RgbaFloat ? GL_FLOAT : GL_UNSIGNED_BYTE;
    if (shape.kind == TextureKind::Array) {
        glTexSubImage3D(_kind, level, 0, 0, 0, shape.width, shape.height, shape.layers, channels, number, pixels);
        return;
    }
    const int size = shape.width * shape.height * BytesPerPixel(shape.format);
    for (int layer = 0; layer < shape.layers; ++layer, pixels += size)
        glTexSubImage2D(shape.kind == TextureKind::Cube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + GLenum(layer) : _kind, level,
                        0, 0, shape.width, shape.height, channels, number, pixels);
}

void DeviceTexture::SetSampling(const Texture& texture) {
    const auto wanted = 1u | std::uint32_t(texture.Filter) << 1 | std::uint32_t(texture.Wrap) << 2 |
                        std::uint32_t(texture.Anisotropy * 16) << 4;
    if (std::exchange(_sampling, wanted) == wanted) return;
    auto& device = GraphicsDevice::Current();
    device.EditTexture(_kind, _number);
    const bool isSmooth = texture.Filter == TextureFilter::Smooth, hasMips = texture.Shape().hasMips;
    const int wrap = texture.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    const int shrunk = hasMips ? (isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST)
                               : (isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(_kind, GL_TEXTURE_MIN_FILTER, shrunk);
    glTexParameteri(_kind, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(_kind, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(_kind, GL_TEXTURE_WRAP_T, wrap);
    if (device.mostAnisotropy > 1)
        glTexParameterf(_kind, GL_TEXTURE_MAX_ANISOTROPY_EXT, std::min(texture.Anisotropy, device.mostAnisotropy));
}

void DeviceTexture::Bind(int unit) const { GraphicsDevice::Current().BindTexture(unit, _kind, _number); }

void DeviceTexture::GenerateMips() const {
    GraphicsDevice::Current().EditTexture(_kind, _number);
    glGenerateMipmap(_kind);
}
