// What the text of a shader says, before any graphics device has seen it. Shader.h explains the text.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/ShaderValues.h"

enum class BlendMode : std::uint8_t { None, Alpha, Premultiplied, Add, Multiply };
enum class DepthMode : std::uint8_t { Write, Read, Always, Off };
enum class CullMode : std::uint8_t { Back, Front, Off };
enum class StencilTest : std::uint8_t { Off, Always, Equal, NotEqual };
enum class StencilAction : std::uint8_t { Keep, Replace, Invert };

struct PassState {
    BlendMode blend = BlendMode::None;
    DepthMode depth = DepthMode::Write;
    CullMode cull = CullMode::Back;
    float offsetFactor = 0, offsetUnits = 0;
    bool writesColour = true, writesAlpha = true;
    StencilTest stencilTest = StencilTest::Off;
    StencilAction stencilAction = StencilAction::Keep;
    PropertyId stencilReference = "";  // the integer that it compares with and writes
    std::uint8_t stencilMask = 255;
    friend bool operator==(const PassState&, const PassState&) = default;
};

struct ShaderSource {
    struct Pass {
        std::string name = "Main";
        PassState state;
        std::string shared, vertex, fragment;
    };
    struct Property {
        PropertyId id;
        std::string type;  // as in GLSL: "vec4", "sampler2D"
    };
    std::string name;
    std::vector<Pass> passes;
    std::vector<PropertyId> keywords;
    std::vector<Property> properties;
    ShaderValues defaults;
    int queue = 2000;
    PropertyId settled = "";  // a number that is built in where the processor draws
    int mostSettled = 0;
    bool isMirrored = false;    // wet roads and water show it
    bool isEverywhere = false;  // drawn wherever the eye looks

    // Throws std::runtime_error, which names the line.
    static ShaderSource Parse(std::string name, std::string_view text);
    // A part for #pragma include.
    static bool AddPart(std::string name, std::string_view text);
};
