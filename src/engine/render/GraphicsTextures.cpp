// Textures on the graphics device.
#include <epoxy/gl.h>
#include <fmt/format.h>

#include <bit>
#include <stdexcept>

#include "engine/render/Graphics.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/RenderQuality.h"

namespace {

// Any kind other than Cube and Array ends up as a plain 2D texture. Every bind and parameter call
// for a texture takes its target from here, since GL ties a texture id to the target of its first
// bind.
GLenum TargetOf(TextureKind kind) {
    return kind == TextureKind::Cube    ? GL_TEXTURE_CUBE_MAP
           : kind == TextureKind::Array ? GL_TEXTURE_2D_ARRAY
                                        : GL_TEXTURE_2D;
}

// How GL keeps the texels (stored), and how the pixels handed over are laid out in memory (given
// and type).
struct GlFormat {
    GLenum stored, given, type;
};
GlFormat FormatOf(const TextureShape& shape) {
    switch (shape.format) {
        case TextureFormat::R8:
            return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
        case TextureFormat::Rgb8:
            // The cast is needed because the choice is made at run time and yields an int, which
            // braces refuse to narrow to GLenum. With an sRGB format GL turns colours linear when
            // a shader reads them.
            return {GLenum(shape.isSrgb ? GL_SRGB8 : GL_RGB8), GL_RGB, GL_UNSIGNED_BYTE};
        case TextureFormat::RgbaFloat:
            return {GL_RGBA32F, GL_RGBA, GL_FLOAT};
        case TextureFormat::Depth:
            return {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8};
        default:
            return {GLenum(shape.isSrgb ? GL_SRGB8_ALPHA8 : GL_RGBA8), GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

// A full chain of mips adds about a third, hence 4 / 3. At 4 bytes a pixel, 256 x 256 with mips
// gives 262144 * 4 / 3 = 349525. Free subtracts the same sum again, so the shape must not change
// while the texture is on the device.
std::size_t BytesOf(const TextureShape& shape) {
    const auto flat = std::size_t(shape.width) * std::size_t(shape.height) * std::size_t(BytesPerPixel(shape.format));
    return flat * std::size_t(shape.layers) * (shape.hasMips ? 4 : 3) / 3;
}

// The new renderbuffer stays bound, but the caller still has to attach it to a framebuffer. A
// sample count of 0 gives ordinary storage, so 1 is passed on as 0.
GLuint MakeBuffer(GLenum format, const RenderTexture& texture, int samples) {
    GLuint buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, texture.Width(),
                                     texture.Height());
    return buffer;
}

}  // namespace

// Called before each use. It creates the texture the first time, sends the pixels again when
// _isUploaded has been cleared and they are readable, and otherwise only brings the sampling up to
// date.
std::uint32_t GraphicsDevice::Upload(const Texture& texture) {
    if (texture._isHalved && !RenderQuality::IsLow()) const_cast<Texture&>(texture).ReadWhole();
    const auto& shape = texture._shape;
    const GLenum target = TargetOf(shape.kind);
    // Storage made by glTexStorage can't be made again for the same id, so allocation and the byte
    // count belong to new textures alone. A later upload writes into the storage that is there.
    const bool isNew = texture._gpuTexture == 0;
    if (isNew || (!texture._isUploaded && texture.IsReadable())) {
        if (isNew) {
            glGenTextures(1, &texture._gpuTexture);
            textures.insert(&texture);
            textureBytes += BytesOf(shape);
        }
        glActiveTexture(GL_TEXTURE0 + 15);  // no shader reads from there
        // _unit and _bound mirror what GL has active and bound. They must follow each direct GL
        // call, or BindTexture would skip binds that are needed.
        _unit = 15;
        glBindTexture(target, texture._gpuTexture);
        _bound[15] = texture._gpuTexture;
        const auto format = FormatOf(shape);
        // GL expects rows to start at multiples of 4 bytes unless told otherwise. An Rgb8 row of 3
        // pixels has 9 bytes and would be read as 12, which slants the picture.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        if (isNew) {
            // Counts the levels down to 1 x 1: for 256 x 64, bit_width(256) = 9, from 256 to 1.
            const int levels = shape.hasMips ? std::bit_width(unsigned(std::max(shape.width, shape.height))) : 1;
            if (shape.kind == TextureKind::Array)
                glTexStorage3D(target, levels, format.stored, shape.width, shape.height, shape.layers);
            else
                glTexStorage2D(target, levels, format.stored, shape.width, shape.height);
        }
        if (texture.IsReadable()) {
            // For a cube the layers are its faces, whose GL constants follow one another from
            // POSITIVE_X. Only level 0 is sent; the smaller ones are generated from it afterwards.
            for (int layer = 0; layer < shape.layers; ++layer) {
                const auto* pixels = texture.Pixels(layer).data();
                if (shape.kind == TextureKind::Array)
                    glTexSubImage3D(target, 0, 0, 0, layer, shape.width, shape.height, 1, format.given, format.type,
                                    pixels);
                else
                    glTexSubImage2D(
                        shape.kind == TextureKind::Cube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + GLenum(layer) : target, 0, 0,
                        0, shape.width, shape.height, format.given, format.type, pixels);
            }
            if (shape.hasMips) glGenerateMipmap(target);
        }
        texture._isUploaded = true;
        // No packed settings are ever 0, so SetSampling will surely apply them.
        texture._gpuSettings = 0;
        // Swapping with an empty vector gives the memory back, whereas clear() would keep the
        // capacity.
        if (texture._dropsPixels) std::vector<std::uint8_t>().swap(const_cast<Texture&>(texture)._pixels);
    }
    SetSampling(texture);
    return texture._gpuTexture;
}

void GraphicsDevice::SetSampling(const Texture& texture) {
    // Packs the settings into one number to compare with the last ones applied. The lowest bit is
    // always set, which keeps 0 free for "none yet". Anisotropy counts in sixteenths, so 4 adds 4
    // * 16 << 4 = 1024, and changes finer than a sixteenth may go unnoticed.
    const auto settings = 1u | std::uint32_t(texture.Filter) << 1 | std::uint32_t(texture.Wrap) << 2 |
                          std::uint32_t(texture.Anisotropy * 16) << 4;
    if (texture._gpuSettings == settings) return;
    texture._gpuSettings = settings;
    const GLenum target = TargetOf(texture._shape.kind);
    // glTexParameter acts on what is bound to the active unit, so both the unit and its texture
    // must be right.
    if (_bound[15] != texture._gpuTexture || _unit != 15) {
        glActiveTexture(GL_TEXTURE0 + 15);
        _unit = 15;
        glBindTexture(target, texture._gpuTexture);
        _bound[15] = texture._gpuTexture;
    }
    const bool isSmooth = texture.Filter == TextureFilter::Smooth, hasMips = texture._shape.hasMips;
    const int wrap = texture.Wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    // Without mips the filter must not ask for them, or GL treats the texture as incomplete.
    // Enlarging never uses mips.
    const int shrunk = hasMips ? (isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST)
                               : (isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(target, GL_TEXTURE_MIN_FILTER, shrunk);
    glTexParameteri(target, GL_TEXTURE_MAG_FILTER, isSmooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(target, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(target, GL_TEXTURE_WRAP_T, wrap);
    if (mostAnisotropy > 1)
        glTexParameterf(target, GL_TEXTURE_MAX_ANISOTROPY_EXT, std::min(texture.Anisotropy, mostAnisotropy));
}

void GraphicsDevice::BindTexture(int unit, const Texture& texture) {
    // Must come first, since it may switch to unit 15 and change _bound.
    const auto id = Upload(texture);
    // The active unit may be another one after this return; only the binding counts for drawing.
    if (_bound[std::size_t(unit)] == id) return;
    if (std::exchange(_unit, unit) != unit) glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    glBindTexture(TargetOf(texture._shape.kind), id);
    _bound[std::size_t(unit)] = id;
}

void GraphicsDevice::Free(const Texture& texture) {
    if (texture._gpuTexture == 0) return;
    // GL unbinds a deleted texture and may hand out its id again. A stale entry here would make
    // BindTexture take a new texture with that id for bound.
    for (auto& bound : _bound)
        if (bound == texture._gpuTexture) bound = 0;
    glDeleteTextures(1, &texture._gpuTexture);
    texture._gpuTexture = 0;
    texture._isUploaded = false;
    textures.erase(&texture);
    textureBytes -= BytesOf(texture._shape);
}

// ----------------------------------------------------------------------------------------------------- drawn textures

void GraphicsDevice::Make(const RenderTexture& texture) {
    if (texture._shape.format == TextureFormat::RgbaFloat && !drawsFloats)
        throw std::runtime_error("This graphics device cannot draw into textures of 32-bit floats (" +
                                 texture.DisplayName() + ")");
    // The texture must have its storage before it can be attached to a framebuffer.
    Upload(texture);
    const GLenum format = FormatOf(texture._shape).stored;
    const bool isCube = texture._shape.kind == TextureKind::Cube;
    // Judges whichever framebuffer is bound, so it has to run after the attachments and before
    // another is bound.
    const auto check = [&] {
        if (const auto status = glCheckFramebufferStatus(GL_FRAMEBUFFER); status != GL_FRAMEBUFFER_COMPLETE)
            throw std::runtime_error(
                fmt::format("This graphics device cannot draw into \"{}\" (0x{:x})", texture.DisplayName(), status));
    };
    const int samples = std::min(texture._samples, mostSamples);
    // There is a single _depth buffer. It goes to _frame when there is one sample and to
    // _sampledFrame otherwise, because the attachments of a framebuffer must agree in their
    // samples.
    const auto attachDepth = [&] {
        texture._depth = MakeBuffer(GL_DEPTH24_STENCIL8, texture, samples);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, texture._depth);
    };
    glGenFramebuffers(1, &texture._frame);
    glBindFramebuffer(GL_FRAMEBUFFER, texture._frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0,
                           isCube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X : GL_TEXTURE_2D, texture._gpuTexture, 0);
    if (const auto* depth = texture.Depth())
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, Upload(*depth), 0);
    else if (texture._hasDepth && samples <= 1)
        attachDepth();
    check();
    constexpr GLbitfield Everything = GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    glClearColor(0, 0, 0, 0);
    // glClear obeys the masks, so they are opened first. New storage holds undefined contents
    // until it is cleared.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glClear(Everything);
    // The clear colour and masks were set directly, so what is remembered of the state no longer
    // holds.
    _isStateKnown = false;
    // _sampledFrame stays 0 here, by which SetTarget and FinishTarget know that there is nothing
    // to resolve.
    if (samples <= 1) return;
    glGenFramebuffers(1, &texture._sampledFrame);
    glBindFramebuffer(GL_FRAMEBUFFER, texture._sampledFrame);
    texture._sampledColour = MakeBuffer(format, texture, samples);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, texture._sampledColour);
    if (texture._hasDepth) attachDepth();
    check();
    glClear(Everything);
}

void GraphicsDevice::SetTarget(RenderTexture* texture, int face) {
    // Must run while target is still the old one, whose samples it resolves. A null texture then
    // leads back to the screen.
    FinishTarget();
    target = texture;
    if (!texture) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        const Vec2 size = Graphics::ScreenSize();
        glViewport(0, 0, int(size.x), int(size.y));
        return;
    }
    if (texture->_frame == 0) Make(*texture);
    // Keeps Upload from writing readable pixels over what is drawn.
    texture->_isUploaded = true;
    glBindFramebuffer(GL_FRAMEBUFFER, texture->_sampledFrame ? texture->_sampledFrame : texture->_frame);
    if (texture->_shape.kind == TextureKind::Cube)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_CUBE_MAP_POSITIVE_X + GLenum(face),
                               texture->_gpuTexture, 0);
    glViewport(0, 0, texture->Width(), texture->Height());
}

// Resolves the samples into the texture that shaders read; without several samples there is
// nothing to do. It leaves different framebuffers bound for reading and drawing, so the caller
// must bind its own afterwards, as SetTarget does.
void GraphicsDevice::FinishTarget() {
    if (!target || !target->_sampledFrame) return;
    const int width = target->Width(), height = target->Height();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target->_sampledFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target->_frame);
    // Depth is copied only where a depth texture receives it. GL allows no filter but GL_NEAREST
    // for depth.
    const GLbitfield parts = GL_COLOR_BUFFER_BIT | (target->Depth() ? GL_DEPTH_BUFFER_BIT : 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, parts, GL_NEAREST);
}

void GraphicsDevice::FreeFrame(const RenderTexture& texture) {
    // Otherwise the next FinishTarget would resolve from deleted framebuffers.
    if (target == &texture) target = nullptr;
    const GLuint frames[]{texture._frame, texture._sampledFrame}, buffers[]{texture._depth, texture._sampledColour};
    // GL ignores zeros in these lists, so a missing sampled frame or depth buffer does no harm.
    // With _frame back at 0, SetTarget makes everything anew.
    if (texture._frame) glDeleteFramebuffers(2, frames);
    if (texture._depth || texture._sampledColour) glDeleteRenderbuffers(2, buffers);
    texture._frame = texture._sampledFrame = texture._depth = texture._sampledColour = 0;
}
