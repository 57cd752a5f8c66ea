#include "engine/render/GraphicsDevice.h"

#include <epoxy/gl.h>

#include <utility>

GraphicsDevice& GraphicsDevice::Current() {
    static auto& device = *new GraphicsDevice;
    return device;
}

void GraphicsDevice::UseProgram(std::uint32_t program) {
    if (std::exchange(_program, program) != program) glUseProgram(program);
}

void GraphicsDevice::UseArray(std::uint32_t array) {
    if (std::exchange(_array, array) != array) glBindVertexArray(array);
}

void GraphicsDevice::ForgetState() {
    _isStateKnown = false;
    _program = _array = 0;
    _bound = {};
    _unit = -1;
}

static void Switch(GLenum what, bool isOn) { isOn ? glEnable(what) : glDisable(what); }

void GraphicsDevice::UseState(const PassState& state, int stencilReference, bool isMirrored) {
    // Render textures lie upside down, so that their first row is the top one: what turned right turns left there.
    const GLenum front = ((target != nullptr) != areFacesInverted) != isMirrored ? GL_CCW : GL_CW;
    if (!_isStateKnown || int(front) != _frontFace) glFrontFace(front);
    _frontFace = int(front);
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
    if (differs(&PassState::writesColour)) {
        const GLboolean isOn = state.writesColour;
        glColorMask(isOn, isOn, isOn, isOn);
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
