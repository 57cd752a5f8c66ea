// What the OpenGL context holds and is set to. For the files of this folder that talk to it.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <unordered_set>

#include "engine/render/MeshTriangles.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/ShaderSource.h"

class Material;
class Shader;
struct ShaderProgram;

struct GraphicsDevice {
    static GraphicsDevice& Current();

    bool isReady = false;
    bool isSoftware = false;
    bool drawsFloats = false;  // into textures
    float mostAnisotropy = 1;
    int mostSamples = 1;
    std::string name, vendor, version, shaderLevel;

    std::unordered_set<const Texture*> textures;
    std::unordered_set<const Mesh*> meshes;
    std::unordered_set<const Shader*> shaders;
    std::size_t textureBytes = 0;

    RenderTexture* target = nullptr;
    bool areFacesInverted = false;

    // Each is uploaded where that was not done yet or is out of date.
    std::uint32_t Upload(const Texture& texture);
    std::uint32_t Upload(const Mesh& mesh);
    static MeshTriangles TrianglesOf(const Mesh& mesh);
    ShaderProgram* ProgramFor(const Material& material, int pass);  // none where it does not compile
    void Free(const Texture& texture);
    void Free(const Mesh& mesh);
    void Free(const Shader& shader);
    void FreeFrame(const RenderTexture& texture);

    void SetTarget(RenderTexture* texture, int face = 0);
    void FinishTarget();  // joins the samples of what was drawn
    void Draw(const Mesh& mesh, int subMesh, const Mat4& toWorld, const Material& material, int pass,
              const ShaderValues* own);

    void UseProgram(std::uint32_t program);
    void UseState(const PassState& state, int stencilReference, bool isMirrored);
    void UseArray(std::uint32_t array);
    void BindTexture(int unit, const Texture& texture);
    void ForgetState();  // somebody else changed it

private:
    void Make(const RenderTexture& texture);
    void SetSampling(const Texture& texture);

    std::uint32_t _program = 0, _array = 0;
    int _unit = 0;
    std::array<std::uint32_t, 16> _bound{};
    bool _isStateKnown = false;
    PassState _state;
    int _stencilReference = 0;
    int _frontFace = 0;
    ShaderValues _perDraw;
};
