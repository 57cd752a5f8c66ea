#include "engine/graphics/ShaderProgram.h"

#include <epoxy/gl.h>
#include <fmt/format.h>

#include <cstring>
#include <stdexcept>

#include "engine/graphics/DeviceTexture.h"
#include "engine/graphics/GraphicsDevice.h"

namespace {

constexpr const char* Prelude = R"(
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DArray;
precision highp samplerCube;
uniform mat4 _ObjectToWorld;
uniform mat4 _WorldToClip;
uniform vec4 _Eye;     // where it is
uniform float _Pixel;  // how large one is a metre away
uniform vec4 _Time;    // game seconds; frame seconds
)";
constexpr const char* VertexPrelude = R"(
layout(location = 0) in vec3 inPosition;
layout(location = 1) in vec4 inNormal;
layout(location = 2) in vec4 inUv;
layout(location = 3) in vec4 inColour;
layout(location = 4) in vec4 inUv1;
)";
constexpr const char* FragmentPrelude = R"(
layout(location = 0) out vec4 outColour;
)";

// "varying vec2 uv;" leaves the vertices and enters the fragments.
std::string WithVaryings(std::string text, std::string_view direction) {
    constexpr std::string_view word = "varying ";
    for (std::size_t at = 0; (at = text.find(word, at)) != std::string::npos; at += direction.size())
        text.replace(at, word.size(), direction);
    return text;
}

struct Stage {
    Stage(GLenum kind, const std::string& text) : id(glCreateShader(kind)) {
        const char* start = text.c_str();
        glShaderSource(id, 1, &start, nullptr);
        glCompileShader(id);
        GLint isGood = 0;
        glGetShaderiv(id, GL_COMPILE_STATUS, &isGood);
        if (isGood) return;
        char message[4096] = "";
        glGetShaderInfoLog(id, sizeof message, nullptr, message);
        glDeleteShader(id);
        // One mistake brings many words after it.
        std::string_view words = message;
        std::size_t end = 0;
        for (int lines = 0; lines < 4 && end != words.npos; ++lines) end = words.find('\n', end + 1);
        throw std::runtime_error(std::string(kind == GL_VERTEX_SHADER ? "vertex" : "fragment") +
                                 " code: " + std::string(words.substr(0, end)));
    }
    ~Stage() { glDeleteShader(id); }
    Stage(const Stage&) = delete;
    GLuint id;
};

std::uint32_t FloatsIn(GLenum type) {
    switch (type) {
        case GL_FLOAT_VEC2:
            return 2;
        case GL_FLOAT_VEC3:
            return 3;
        case GL_FLOAT_VEC4:
            return 4;
        case GL_FLOAT_MAT4:
            return 16;
        default:
            return 1;
    }
}

bool IsSampler(GLenum type) { return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_ARRAY || type == GL_SAMPLER_CUBE; }

}  // namespace

ShaderCode::ShaderCode(const ShaderSource& source, int pass, std::uint64_t keywords, int settled) {
    const auto& code = source.passes.at(std::size_t(pass));
    std::string head = "#version 300 es\n";
    for (std::size_t i = 0; i < source.keywords.size(); ++i)
        if (keywords >> i & 1) head += "#define " + source.keywords[i].Name() + " 1\n";
    head += Prelude;
    if (settled >= 0) head += fmt::format("#define {} {}\n", source.settled.Name(), settled);
    vertex = head + VertexPrelude + WithVaryings(code.shared, "out ") + code.vertex;
    fragment = head + FragmentPrelude + WithVaryings(code.shared, "in ") + code.fragment;
}

ShaderProgram::ShaderProgram(const ShaderSource& source, int pass, std::uint64_t keywords, int settled)
    : state(source.passes.at(std::size_t(pass)).state) {
    const ShaderCode code(source, pass, keywords, settled);
    const Stage vertex(GL_VERTEX_SHADER, code.vertex), fragment(GL_FRAGMENT_SHADER, code.fragment);
    id = glCreateProgram();
    glAttachShader(id, vertex.id);
    glAttachShader(id, fragment.id);
    glLinkProgram(id);
    GLint isGood = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &isGood);
    if (!isGood) {
        char message[4096] = "";
        glGetProgramInfoLog(id, sizeof message, nullptr, message);
        glDeleteProgram(id);
        throw std::runtime_error(std::string("the two parts do not fit: ") + message);
    }

    GraphicsDevice::Current().UseProgram(id);
    GLint count = 0;
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    int unit = 0;
    for (GLint i = 0; i < count; ++i) {
        char name[128];
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(id, GLuint(i), sizeof name, nullptr, &size, &type, name);
        const int location = glGetUniformLocation(id, name);
        if (char* bracket = std::strchr(name, '[')) *bracket = '\0';
        _uniforms.push_back(
            {name, location, type, FloatsIn(type) * std::uint32_t(size), IsSampler(type) ? unit : -1, {}});
        if (IsSampler(type)) glUniform1i(location, unit++);
    }
}

ShaderProgram::~ShaderProgram() { glDeleteProgram(id); }

void ShaderProgram::SetTexture(const Uniform& uniform, Texture* texture) {
    const auto kind = uniform.type == GL_SAMPLER_CUBE       ? TextureKind::Cube
                      : uniform.type == GL_SAMPLER_2D_ARRAY ? TextureKind::Array
                                                            : TextureKind::Flat;
    if (!texture || texture->Shape().kind != kind) {
        static auto& noLayers = *Object::New<Texture>(TextureShape{.kind = TextureKind::Array});
        texture = kind == TextureKind::Cube    ? &Texture::BlackCube()
                  : kind == TextureKind::Array ? &noLayers
                                               : &Texture::White();
    }
    DeviceTexture::Of(*texture).Bind(uniform.unit);
}

// What is too short is filled up with zeros.
static void Read(const ShaderValues& holder, const ShaderValues::Entry& entry, bool wantsWhole,
                 std::span<float> numbers) {
    const bool isWhole = entry.kind == ShaderValues::Kind::Int;
    if (isWhole && !wantsWhole) {
        numbers[0] = holder.GetFloat(entry.id);
    } else if (wantsWhole && !isWhole) {
        const int whole = holder.GetInt(entry.id);
        std::memcpy(numbers.data(), &whole, sizeof whole);
    } else {
        const auto found = holder.GetFloats(entry.id);
        std::copy_n(found.begin(), std::min(found.size(), numbers.size()), numbers.begin());
    }
}

static void Send(int location, GLenum type, std::span<const float> numbers) {
    const float* data = numbers.data();
    const auto count = GLsizei(numbers.size() / FloatsIn(type));
    switch (type) {
        case GL_FLOAT:
            return glUniform1fv(location, count, data);
        case GL_FLOAT_VEC2:
            return glUniform2fv(location, count, data);
        case GL_FLOAT_VEC3:
            return glUniform3fv(location, count, data);
        case GL_FLOAT_VEC4:
            return glUniform4fv(location, count, data);
        case GL_FLOAT_MAT4:
            return glUniformMatrix4fv(location, count, GL_FALSE, data);
        default:
            return glUniform1iv(location, count, reinterpret_cast<const GLint*>(data));
    }
}

void ShaderProgram::SetValues(std::initializer_list<const ShaderValues*> layers) {
    for (auto& uniform : _uniforms) {
        const ShaderValues* holder = nullptr;
        const ShaderValues::Entry* entry = nullptr;
        for (const auto* layer : layers) {
            if (layer && (entry = layer->Find(uniform.property))) {
                holder = layer;
                break;
            }
        }
        if (uniform.unit >= 0) {
            SetTexture(uniform, entry ? holder->GetTexture(uniform.property) : nullptr);
            continue;
        }
        _scratch.assign(uniform.floatCount, 0);
        if (entry) Read(*holder, *entry, uniform.type == GL_INT || uniform.type == GL_BOOL, _scratch);
        if (uniform.last == _scratch) continue;
        uniform.last = _scratch;
        Send(uniform.location, uniform.type, _scratch);
    }
}
