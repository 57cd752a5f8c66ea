#include "engine/graphics/CommandBuffer.h"

#include <stdexcept>

#include "engine/graphics/Graphics.h"

CommandBuffer::CommandBuffer(std::string name) : _name(std::move(name)) {
    auto& pool = Pool();
    if (pool.empty()) return;
    _commands = std::move(pool.back());
    pool.pop_back();
}

CommandBuffer::~CommandBuffer() {
    Reset();
    Pool().push_back(std::move(_commands));
}

std::vector<std::vector<CommandBuffer::Command>>& CommandBuffer::Pool() {
    static auto& pool = *new std::vector<std::vector<Command>>;
    return pool;
}

void CommandBuffer::SetTarget(RenderTexture* target, Contents before, int face) {
    _commands.push_back([wanted = Ref(target), isScreen = !target, before, face] {
        if (!wanted && !isScreen) return;
        Graphics::SetActiveTarget(wanted.Get(), face);
        if (before == Contents::Discard) Graphics::Discard(false);
    });
}
void CommandBuffer::Clear(Colour colour, bool clearsColour, bool clearsDepth) {
    _commands.push_back([=] { Graphics::Clear(colour, clearsColour, clearsDepth); });
}
void CommandBuffer::SetViewAndProjection(const Mat4& view, const Mat4& projection) {
    _commands.push_back([=] { Graphics::SetViewAndProjection(view, projection); });
}
void CommandBuffer::SetGlobals(const ShaderValues& values) {
    _commands.push_back([values] { Graphics::Globals().SetAll(values); });
}
void CommandBuffer::DrawMesh(const Mesh& mesh, const Mat4& toWorld, const Material& material, int subMesh, int pass,
                             const ShaderValues* values) {
    _commands.push_back([mesh = Ref(&mesh), material = Ref(&material), toWorld, subMesh, pass,
                         own = values ? *values : ShaderValues{}] {
        if (mesh && material) Graphics::DrawMesh(*mesh, toWorld, *material, subMesh, pass, &own);
    });
}
void CommandBuffer::Blit(const Texture* source, RenderTexture* target, const Material* material, int pass) {
    _commands.push_back([source = Ref(source), target = Ref(target), material = Ref(material), pass, isEmpty = !source,
                         isScreen = !target, isPlain = !material] {
        if ((source || isEmpty) && (target || isScreen) && (material || isPlain))
            Graphics::Blit(source.Get(), target.Get(), material.Get(), pass);
    });
}
void CommandBuffer::GenerateMips(RenderTexture& texture) {
    _commands.push_back([texture = Ref(&texture)] {
        if (texture) Graphics::GenerateMips(*texture);
    });
}

void CommandBuffer::Execute() {
    if (!Graphics::IsReady()) return;
    try {
        for (const auto& command : _commands) command();
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(_name + ": " + error.what());
    }
}

void CommandBuffer::Reset() { _commands.clear(); }
