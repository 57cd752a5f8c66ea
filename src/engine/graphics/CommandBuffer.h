// Drawing that is written down first and carried out later, in order. What a command refers to may be gone by then: it
// is left out. Without a graphics device nothing happens.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"

enum class Contents { Load, Discard };  // of a target, when drawing into it begins

class CommandBuffer {
public:
    explicit CommandBuffer(std::string name);  // the name stands in errors and graphics debuggers
    ~CommandBuffer();
    CommandBuffer(const CommandBuffer&) = delete;

    void SetTarget(RenderTexture* target, Contents before = Contents::Load, int face = 0);  // none: the screen
    void Clear(Colour colour, bool clearsColour = true, bool clearsDepth = true);
    void SetViewAndProjection(const Mat4& view, const Mat4& projection);
    void SetGlobals(const ShaderValues& values);  // for everything that follows, also after this buffer
    void DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material, int subMesh = -1, int pass = 0,
                  const ShaderValues* values = nullptr);
    // Fills the target with the source, which the material's shader reads as _Source.
    void Blit(const Texture* source, RenderTexture* target, const Material* material = nullptr, int pass = 0);
    void GenerateMips(RenderTexture& texture);

    void Execute();  // it can be executed again
    void Reset();    // forgets its commands

private:
    using Command = std::function<void()>;
    static std::vector<std::vector<Command>>& Pool();  // memory for others to come

    std::string _name;
    std::vector<Command> _commands;
};
