// The OpenGL context: what it offers and what it is set to. For the files of this folder that talk to it.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "engine/graphics/ShaderSource.h"

struct GraphicsDevice {
    static GraphicsDevice& Current();

    bool isReady = false;
    bool isSoftware = false;
    bool drawsFloats = false;      // into textures
    bool brightensWindow = false;  // whatever is drawn there, and cannot be told not to
    float mostAnisotropy = 1;
    int mostSamples = 1;
    std::string name, vendor, version, shaderLevel;

    void Start();  // asks the context that is current; throws where it lacks what is needed

    // Nothing is said twice to the context. Its objects and kinds go by OpenGL's numbers.
    void UseProgram(std::uint32_t program);
    void UseState(const PassState& state, int stencilReference, bool isTurned);  // turned: triangles run the other way
    void UseArray(std::uint32_t array);
    void BindTexture(int unit, std::uint32_t kind, std::uint32_t texture);
    void EditTexture(std::uint32_t kind, std::uint32_t texture);  // what is said of textures from now on means this one

    void ForgetArray(std::uint32_t array);  // it is gone: its number may come again
    void ForgetTexture(std::uint32_t texture);
    void ForgetState();  // somebody else changed it

private:
    void Activate(int unit);

    std::uint32_t _program = 0, _array = 0;
    int _unit = 0;
    std::array<std::uint32_t, 16> _bound{};
    bool _isStateKnown = false;
    PassState _state;
    int _stencilReference = 0;
    bool _isTurned = false;
};
