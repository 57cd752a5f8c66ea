// Meshes and shaders on the graphics device, and how one is drawn with the other.
#include <epoxy/gl.h>

#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/render/Graphics.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/ShaderProgram.h"

std::uint32_t GraphicsDevice::Upload(const Mesh& mesh) {
    const bool isNew = mesh._gpuArray == 0;
    if (isNew) {
        glGenVertexArrays(1, &mesh._gpuArray);
        glGenBuffers(1, &mesh._gpuVertices);
        glGenBuffers(1, &mesh._gpuIndices);
        meshes.insert(&mesh);
    }
    if (mesh._isUploaded) return mesh._gpuArray;
    UseArray(mesh._gpuArray);
    // What changes once will change again.
    const GLenum use = isNew ? GL_STATIC_DRAW : GL_STREAM_DRAW;
    glBindBuffer(GL_ARRAY_BUFFER, mesh._gpuVertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh._vertices.size()), mesh._vertices.data(), use);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh._gpuIndices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh._indices.size() * sizeof(std::uint32_t)),
                 mesh._indices.data(), use);
    for (GLuint input = 0; input <= GLuint(VertexInput::Uv1); ++input) glDisableVertexAttribArray(input);
    for (const auto& part : mesh._layout->parts) {
        const GLenum types[]{GL_FLOAT, GL_BYTE, GL_SHORT, GL_UNSIGNED_BYTE};
        const auto input = GLuint(part.input);
        glEnableVertexAttribArray(input);
        glVertexAttribPointer(input, part.count, types[int(part.number)],
                              part.number == VertexNumber::UnsignedByteShare, mesh._layout->size,
                              reinterpret_cast<const void*>(std::intptr_t(part.offset)));
    }
    mesh._isUploaded = true;
    return mesh._gpuArray;
}

MeshTriangles GraphicsDevice::TrianglesOf(const Mesh& mesh) {
    if (mesh._layout != &VertexLayout::Cooked()) return {};
    return {{reinterpret_cast<const MeshVertex*>(mesh._vertices.data()), mesh._vertices.size() / sizeof(MeshVertex)},
            mesh._indices};
}
MeshTriangles MeshTriangles::Of(const Mesh& mesh) { return GraphicsDevice::TrianglesOf(mesh); }

void GraphicsDevice::Free(const Mesh& mesh) {
    if (mesh._gpuArray == 0) return;
    if (_array == mesh._gpuArray) _array = 0;
    glDeleteVertexArrays(1, &mesh._gpuArray);
    const GLuint buffers[]{mesh._gpuVertices, mesh._gpuIndices};
    glDeleteBuffers(2, buffers);
    mesh._gpuArray = mesh._gpuVertices = mesh._gpuIndices = 0;
    mesh._isUploaded = false;
    meshes.erase(&mesh);
}

void GraphicsDevice::Free(const Shader& shader) {
    shader._programs.clear();
    shaders.erase(&shader);
}

ShaderProgram* GraphicsDevice::ProgramFor(const Material& material, int pass) {
    const auto& shader = material.GetShader();
    const auto& keywords = shader._source->keywords;
    std::uint64_t on = 0;
    for (std::size_t i = 0; i < keywords.size(); ++i)
        if (material.HasKeyword(keywords[i]) || Shader::IsGlobalKeyword(keywords[i])) on |= std::uint64_t(1) << i;
    const auto [entry, isNew] = shader._programs.try_emplace(on << 8 | std::uint64_t(pass));
    if (isNew) {
        shaders.insert(&shader);
        try {
            entry->second = std::make_unique<ShaderProgram>(*shader._source, pass, on);
        } catch (const std::runtime_error& error) {
            // Said once; what is drawn with it is left out from now on.
            Log::Error("Shader \"" + shader.DisplayName() + "\", pass \"" +
                       shader._source->passes.at(std::size_t(pass)).name + "\", " + error.what());
        }
    }
    return entry->second.get();
}

void GraphicsDevice::Draw(const Mesh& mesh, int subMesh, const Mat4& toWorld, const Material& material, int pass,
                          const ShaderValues* own) {
    static const PropertyId ObjectToWorld = "_ObjectToWorld";
    if (mesh.IsEmpty()) return;
    auto* found = ProgramFor(material, pass);
    if (!found) return;
    auto& program = *found;
    UseProgram(program.id);
    const auto& state = program.state;
    const bool usesStencil = state.stencilTest != StencilTest::Off;
    const auto reference = [&] {
        return own && own->Has(state.stencilReference) ? own->GetInt(state.stencilReference)
                                                       : material.GetInt(state.stencilReference);
    };
    UseState(state, usesStencil ? reference() : 0, glm::determinant(glm::mat3(toWorld)) < 0);
    _perDraw.SetMatrix(ObjectToWorld, toWorld);
    program.SetValues({&_perDraw, own, &material, &Graphics::Globals(), &material.GetShader()._source->defaults});
    UseArray(Upload(mesh));
    const auto draw = [&](const SubMesh& part) {
        glDrawElements(GL_TRIANGLES, GLsizei(part.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::uintptr_t(part.firstIndex) * sizeof(std::uint32_t)));
        ++Graphics::Drawn().calls;
        Graphics::Drawn().triangles += int(part.indexCount / 3);
    };
    if (subMesh >= 0)
        draw(mesh._subMeshes.at(std::size_t(subMesh)));
    else
        draw({"", 0, std::uint32_t(mesh._indices.size())});
}
