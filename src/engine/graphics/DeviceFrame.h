// Through this a render texture is drawn into.
#pragma once
#include "engine/graphics/RenderTexture.h"

class DeviceFrame final : public DeviceCopy {
public:
    static DeviceFrame& Of(RenderTexture& texture);  // throws where the device cannot draw into it

    explicit DeviceFrame(RenderTexture& texture);
    ~DeviceFrame() override;

    void Use(int face) const;  // what is drawn from now on goes into it
    void Finish() const;       // joins the samples of what was drawn, so that it can be read
    void UseToRead() const;

private:
    void Make();
    void Check() const;
    void AttachDepth(int samples);
    std::uint32_t MakeBuffer(std::uint32_t format, int samples) const;

    RenderTexture& _texture;
    std::uint32_t _frame = 0;
    std::uint32_t _depth = 0;
    std::uint32_t _sampledFrame = 0;  // where several samples are drawn, before they are joined
    std::uint32_t _sampledColour = 0;
};
