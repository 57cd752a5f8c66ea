#include "engine/graphics/GraphicsDevice.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

GraphicsDevice& GraphicsDevice::Current() {
    static auto& device = *new GraphicsDevice;
    return device;
}

void GraphicsDevice::Start() {
    const auto text = [](GLenum what) {
        const auto* found = reinterpret_cast<const char*>(glGetString(what));
        return std::string(found ? found : "unknown");
    };
    name = text(GL_RENDERER);
    vendor = text(GL_VENDOR);
    version = text(GL_VERSION);
    shaderLevel = text(GL_SHADING_LANGUAGE_VERSION);
    isSoftware = std::ranges::any_of(std::array{"llvmpipe", "softpipe", "swrast", "SwiftShader", "Software"},
                                     [&](const char* known) { return name.find(known) != std::string::npos; });
    if (epoxy_is_desktop_gl() || epoxy_gl_version() < 30)
        throw std::runtime_error("The game needs OpenGL ES 3.0; " + name + " offers " + version);
    // Colours are drawn as screens show them; the buffer that some drivers give a window would brighten them once more.
    GLint coding = GL_LINEAR;
    if (epoxy_has_gl_extension("GL_EXT_sRGB_write_control"))
        glDisable(GL_FRAMEBUFFER_SRGB_EXT);
    else
        glGetFramebufferAttachmentParameteriv(GL_FRAMEBUFFER, GL_BACK, GL_FRAMEBUFFER_ATTACHMENT_COLOR_ENCODING,
                                              &coding);
    brightensWindow = coding == GL_SRGB;
    drawsFloats = epoxy_has_gl_extension("GL_EXT_color_buffer_float");
    // A processor takes seconds for single pixels of it, where a texture is seen all along.
    if (epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic") && !isSoftware)
        glGetFloatv(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT, &mostAnisotropy);
    glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
    isReady = true;
    ForgetState();
}

void GraphicsDevice::UseProgram(std::uint32_t program) {
    if (std::exchange(_program, program) != program) glUseProgram(program);
}

void GraphicsDevice::UseArray(std::uint32_t array) {
    if (std::exchange(_array, array) != array) glBindVertexArray(array);
}

void GraphicsDevice::Activate(int unit) {
    if (std::exchange(_unit, unit) != unit) glActiveTexture(GL_TEXTURE0 + GLenum(unit));
}

void GraphicsDevice::BindTexture(int unit, std::uint32_t kind, std::uint32_t texture) {
    if (std::exchange(_bound[std::size_t(unit)], texture) == texture) return;
    Activate(unit);
    glBindTexture(kind, texture);
}

void GraphicsDevice::EditTexture(std::uint32_t kind, std::uint32_t texture) {
    constexpr int unit = 15;  // no shader reads from there
    BindTexture(unit, kind, texture);
    Activate(unit);
}

void GraphicsDevice::ForgetArray(std::uint32_t array) {
    if (_array == array) _array = 0;
}
void GraphicsDevice::ForgetTexture(std::uint32_t texture) { std::ranges::replace(_bound, texture, 0u); }

void GraphicsDevice::ForgetState() {
    _isStateKnown = false;
    _program = _array = 0;
    _bound = {};
    _unit = -1;
}

static void Switch(GLenum what, bool isOn) { isOn ? glEnable(what) : glDisable(what); }

void GraphicsDevice::UseState(const PassState& state, int stencilReference, bool isTurned) {
    if (!_isStateKnown || isTurned != _isTurned) glFrontFace(isTurned ? GL_CCW : GL_CW);
    _isTurned = isTurned;
    if (_isStateKnown && state == _state && stencilReference == _stencilReference) return;
    const bool isNew = !_isStateKnown;
    const auto differs = [&](auto PassState::* part) { return isNew || state.*part != _state.*part; };

    if (differs(&PassState::blend)) {
        Switch(GL_BLEND, state.blend != BlendMode::None);
        switch (state.blend) {
            case BlendMode::None:
                break;
            case BlendMode::Alpha:
                glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
                break;
            case BlendMode::Premultiplied:
                glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
                break;
            case BlendMode::Add:
                glBlendFunc(GL_ONE, GL_ONE);
                break;
            case BlendMode::Multiply:
                glBlendFunc(GL_DST_COLOR, GL_ZERO);
                break;
        }
    }
    if (differs(&PassState::depth)) {
        Switch(GL_DEPTH_TEST, state.depth != DepthMode::Off);
        glDepthMask(state.depth == DepthMode::Write || state.depth == DepthMode::Always);
        glDepthFunc(state.depth == DepthMode::Always ? GL_ALWAYS : GL_LEQUAL);
    }
    if (differs(&PassState::cull)) {
        Switch(GL_CULL_FACE, state.cull != CullMode::Off);
        glCullFace(state.cull == CullMode::Front ? GL_FRONT : GL_BACK);
    }
    if (differs(&PassState::offsetFactor) || differs(&PassState::offsetUnits)) {
        Switch(GL_POLYGON_OFFSET_FILL, state.offsetFactor != 0 || state.offsetUnits != 0);
        glPolygonOffset(state.offsetFactor, state.offsetUnits);
    }
    if (differs(&PassState::writesColour) || differs(&PassState::writesAlpha)) {
        const GLboolean isOn = state.writesColour;
        glColorMask(isOn, isOn, isOn, isOn && state.writesAlpha);
    }
    Switch(GL_STENCIL_TEST, state.stencilTest != StencilTest::Off);
    if (state.stencilTest != StencilTest::Off) {
        const GLenum tests[]{GL_ALWAYS, GL_ALWAYS, GL_EQUAL, GL_NOTEQUAL};
        const GLenum actions[]{GL_KEEP, GL_REPLACE, GL_INVERT};
        glStencilFunc(tests[int(state.stencilTest)], stencilReference, state.stencilMask);
        glStencilMask(state.stencilMask);
        glStencilOp(GL_KEEP, GL_KEEP, actions[int(state.stencilAction)]);
    }
    _state = state;
    _stencilReference = stencilReference;
    _isStateKnown = true;
}
