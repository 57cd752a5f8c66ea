// How something is drawn: GLSL for one or more passes, the values that it reads and the keywords that change it.
//
//   #pragma keywords _GLOW _QVR_LOW_QUALITY    each is a #define where the material has it on; _QVR_LOW_QUALITY and
//                                              _SPARING where the whole game has (RenderQuality)
//   #pragma pass Main                          more passes may follow; what stands before the first belongs to all
//   #pragma queue Opaque + 10                  drawn from low to high: Opaque, Ground, Sky, Marks, Translucent, Overlay
//   #pragma blend premultiplied                none, alpha, premultiplied, add, multiply
//   #pragma colour light                       write, off; light leaves what may bloom as it was
//   #pragma depth read                         write, read, write always, off
//   #pragma cull off                           back, front, off
//   #pragma offset -1 -4                       towards the eye
//   #pragma stencil notequal replace _Reference 255
//   #pragma settle _Count 2                    a whole number of renderers and materials. Where the processor draws,
//                                              which works out both sides of every `if`, it is a #define from 0 to 2
//   #pragma mirrored                           wet roads and water show it
//   #pragma everywhere                         drawn wherever the eye looks, like the sky
//   #pragma include "World"                    a part that several shaders share
//   uniform float _Opacity = 1.0;              what it is where nobody sets it; pictures: white, black, clear
//   varying vec2 uv;                           goes from the vertices to the fragments
//   #pragma vertex
//   void main() { gl_Position = _WorldToClip * _ObjectToWorld * vec4(inPosition, 1.0); }
//   #pragma fragment
//   void main() { outColour = vec4(_Opacity); }
//
// It is found by its name, built in or from content, and compiled when it is first drawn.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/graphics/DeviceCopy.h"
#include "engine/graphics/ShaderSource.h"

class Shader final : public Asset {
public:
    static Shader& Get(const std::string& name);  // throws an error that names it
    static bool Exists(const std::string& name);
    static std::vector<Shader*> All();  // those that come with the program, and those of content that were asked for
    // For shaders that come with the program. Give a static's value to it.
    static bool AddBuiltIn(std::string name, std::string_view source);
    static Shader* Read(const std::string& key, std::string_view source);  // throws where it is no shader

    explicit Shader(ShaderSource source) : _source(std::move(source)) {}

    const ShaderSource& Source() const { return _source; }
    bool HasProperty(PropertyId id) const;
    std::string_view TypeOf(PropertyId id) const;  // as in GLSL, "vec4"; empty where it has no such value
    const std::vector<PropertyId>& Keywords() const { return _source.keywords; }
    bool HasKeyword(PropertyId keyword) const;
    int PassCount() const { return int(_source.passes.size()); }
    int PassNamed(std::string_view name) const;  // -1 where there is none
    int Queue() const { return _source.queue; }
    bool IsMirrored() const { return _source.isMirrored; }
    bool IsEverywhere() const { return _source.isEverywhere; }
    std::string DisplayName() const override { return _source.name; }

    DeviceCopy::Holder OnDevice;  // for the graphics device

private:
    ShaderSource _source;
};
