#include "engine/graphics/DeviceFrame.h"

#include <epoxy/gl.h>
#include <fmt/format.h>

#include <stdexcept>

#include "engine/graphics/DeviceTexture.h"
#include "engine/graphics/GraphicsDevice.h"

DeviceFrame& DeviceFrame::Of(RenderTexture& texture) {
    if (!texture.FrameOnDevice) {
        auto frame = std::make_unique<DeviceFrame>(texture);
        frame->Make();
        texture.FrameOnDevice = std::move(frame);
    }
    return static_cast<DeviceFrame&>(*texture.FrameOnDevice);
}

DeviceFrame::DeviceFrame(RenderTexture& texture) : DeviceCopy(texture.FrameOnDevice), _texture(texture) {}

DeviceFrame::~DeviceFrame() {
    const GLuint frames[]{_frame, _sampledFrame}, buffers[]{_depth, _sampledColour};
    glDeleteFramebuffers(2, frames);
    glDeleteRenderbuffers(2, buffers);
}

void DeviceFrame::Make() {
    auto& device = GraphicsDevice::Current();
    if (_texture.Shape().format == TextureFormat::RgbaFloat && !device.drawsFloats)
        throw std::runtime_error("This graphics device cannot draw into textures of 32-bit floats (" +
                                 _texture.DisplayName() + ")");
    const auto& colour = DeviceTexture::Of(_texture);
    const int samples = std::min(_texture.Samples(), device.mostSamples);
    constexpr GLbitfield Everything = GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;

    glGenFramebuffers(1, &_frame);
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0,
                           _texture.Shape().kind == TextureKind::Cube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X : GL_TEXTURE_2D,
                           colour.Number(), 0);
    if (auto* depth = _texture.Depth())
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D,
                               DeviceTexture::Of(*depth).Number(), 0);
    else if (_texture.HasDepth() && samples <= 1)
        AttachDepth(samples);
    Check();
    glClearColor(0, 0, 0, 0);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glClear(Everything);
    device.ForgetState();
    if (samples <= 1) return;

    glGenFramebuffers(1, &_sampledFrame);
    glBindFramebuffer(GL_FRAMEBUFFER, _sampledFrame);
    _sampledColour = MakeBuffer(colour.Format(), samples);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _sampledColour);
    if (_texture.HasDepth()) AttachDepth(samples);
    Check();
    glClear(Everything);
}

void DeviceFrame::Check() const {
    if (const auto status = glCheckFramebufferStatus(GL_FRAMEBUFFER); status != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error(
            fmt::format("This graphics device cannot draw into \"{}\" (0x{:x})", _texture.DisplayName(), status));
}

void DeviceFrame::AttachDepth(int samples) {
    _depth = MakeBuffer(GL_DEPTH24_STENCIL8, samples);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _depth);
}

std::uint32_t DeviceFrame::MakeBuffer(std::uint32_t format, int samples) const {
    GLuint buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, _texture.Width(),
                                     _texture.Height());
    return buffer;
}

void DeviceFrame::Use(int face) const {
    glBindFramebuffer(GL_FRAMEBUFFER, _sampledFrame ? _sampledFrame : _frame);
    if (_texture.Shape().kind == TextureKind::Cube)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_CUBE_MAP_POSITIVE_X + GLenum(face),
                               DeviceTexture::Of(_texture).Number(), 0);
    glViewport(0, 0, _texture.Width(), _texture.Height());
}

void DeviceFrame::Finish() const {
    if (!_sampledFrame) return;
    const int width = _texture.Width(), height = _texture.Height();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _sampledFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _frame);
    const GLbitfield parts = GL_COLOR_BUFFER_BIT | (_texture.Depth() ? GL_DEPTH_BUFFER_BIT : 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, parts, GL_NEAREST);
}

void DeviceFrame::UseToRead() const { glBindFramebuffer(GL_READ_FRAMEBUFFER, _frame); }
