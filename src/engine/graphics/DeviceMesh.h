// A mesh on the graphics device.
#pragma once
#include "engine/graphics/Mesh.h"

class DeviceMesh final : public DeviceCopy {
public:
    static DeviceMesh& Of(const Mesh& mesh);  // as it is now

    explicit DeviceMesh(Holder& holder);
    ~DeviceMesh() override;
    void Draw(IndexRange range) const;

private:
    void Upload(const Mesh& mesh);
    void SetLayout(const VertexLayout& layout);

    std::uint32_t _array = 0, _vertices = 0, _indices = 0;
    const VertexLayout* _layout = nullptr;  // that the array knows
    bool _hasChanged = false;
};
