// A texture on the graphics device.
#pragma once
#include "engine/graphics/Texture.h"

class DeviceTexture final : public DeviceCopy {
public:
    static DeviceTexture& Of(Texture& texture);  // as it is now

    explicit DeviceTexture(Texture& texture);
    ~DeviceTexture() override;

    void Bind(int unit) const;  // where a shader reads it
    void GenerateMips() const;
    std::uint32_t Number() const { return _number; }  // OpenGL's
    std::uint32_t Format() const { return _format; }
    std::size_t Bytes() const { return _bytes; }

private:
    void Upload(Texture& texture);
    void UploadLevel(int level, const TextureShape& shape, const std::uint8_t* pixels) const;
    void SetSampling(const Texture& texture);

    std::uint32_t _number = 0, _kind, _format;
    std::size_t _bytes;
    std::uint32_t _sampling = 0;  // what filter, wrap and anisotropy were last set to
};
