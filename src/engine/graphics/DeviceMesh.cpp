#include "engine/graphics/DeviceMesh.h"

#include <epoxy/gl.h>

#include "engine/graphics/GraphicsDevice.h"

DeviceMesh& DeviceMesh::Of(const Mesh& mesh) {
    if (!mesh.OnDevice) mesh.OnDevice = std::make_unique<DeviceMesh>(mesh.OnDevice);
    auto& copy = static_cast<DeviceMesh&>(*mesh.OnDevice);
    if (copy.isOutdated) copy.Upload(mesh);
    return copy;
}

DeviceMesh::DeviceMesh(Holder& holder) : DeviceCopy(holder) {
    glGenVertexArrays(1, &_array);
    glGenBuffers(1, &_vertices);
    glGenBuffers(1, &_indices);
}

DeviceMesh::~DeviceMesh() {
    GraphicsDevice::Current().ForgetArray(_array);
    glDeleteVertexArrays(1, &_array);
    const GLuint buffers[]{_vertices, _indices};
    glDeleteBuffers(2, buffers);
}

void DeviceMesh::Upload(const Mesh& mesh) {
    GraphicsDevice::Current().UseArray(_array);
    // What changes once will change again.
    const GLenum use = std::exchange(_hasChanged, true) ? GL_STREAM_DRAW : GL_STATIC_DRAW;
    const auto fill = [&](GLenum kind, GLuint buffer, const auto& data) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(data.size_bytes()), data.data(), use);
    };
    fill(GL_ARRAY_BUFFER, _vertices, mesh.Vertices());
    fill(GL_ELEMENT_ARRAY_BUFFER, _indices, mesh.Indices());
    SetLayout(mesh.Layout());
    isOutdated = false;
}

// Only where it differs: software drivers compile every shader anew for a vertex whose parts were described again.
void DeviceMesh::SetLayout(const VertexLayout& layout) {
    if (std::exchange(_layout, &layout) == &layout) return;
    for (GLuint input = 0; input <= GLuint(VertexInput::Uv1); ++input) glDisableVertexAttribArray(input);
    for (const auto& part : layout.parts) {
        const GLenum types[]{GL_FLOAT, GL_BYTE, GL_SHORT, GL_UNSIGNED_BYTE};
        const auto input = GLuint(part.input);
        glEnableVertexAttribArray(input);
        glVertexAttribPointer(input, part.count, types[int(part.number)],
                              part.number == VertexNumber::UnsignedByteShare, layout.size,
                              reinterpret_cast<const void*>(std::intptr_t(part.offset)));
    }
}

void DeviceMesh::Draw(IndexRange range) const {
    GraphicsDevice::Current().UseArray(_array);
    glDrawElements(GL_TRIANGLES, GLsizei(range.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::uintptr_t(range.first) * sizeof(std::uint32_t)));
}
