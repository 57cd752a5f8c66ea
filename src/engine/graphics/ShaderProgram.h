// A pass of a shader with one choice of keywords, compiled for the device.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/graphics/ShaderSource.h"

// What the device's compiler reads of a pass: with those of the shader's keywords whose bits are set, and with a number
// built in (ShaderSource::settled) unless that is below 0.
struct ShaderCode {
    ShaderCode(const ShaderSource& source, int pass, std::uint64_t keywords, int settled);
    std::string vertex, fragment;
};

struct ShaderProgram {
    // Throws std::runtime_error with the compiler's words.
    ShaderProgram(const ShaderSource& source, int pass, std::uint64_t keywords, int settled);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;

    // Takes each value from the first of these that has it.
    void SetValues(std::initializer_list<const ShaderValues*> layers);

    std::uint32_t id = 0;
    const PassState& state;

private:
    struct Uniform {
        PropertyId property;
        int location;
        std::uint32_t type;
        std::uint32_t floatCount;
        int unit;                 // of a texture
        std::vector<float> last;  // what the device has
    };
    void SetTexture(const Uniform& uniform, Texture* texture);
    std::vector<Uniform> _uniforms;
    std::vector<float> _scratch;
};
