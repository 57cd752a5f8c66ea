// A flat ribbon through points.
#pragma once
#include <vector>

#include "engine/render/Renderer.h"

class LineStrip final : public Renderer {
public:
    float Width = 1;
    bool IsLoop = false;
    bool FacesCamera = false;  // otherwise it lies in the plane that the object's forward axis stands on
    FIELDS_OF_DERIVED(LineStrip, Renderer, Width, IsLoop, FacesCamera)

    // In the object's own space. The texture is stretched once from the first to the last.
    void SetPoints(std::vector<Vec3> points);
    const std::vector<Vec3>& Points() const { return _points; }

    Bounds WorldBounds() const override;
    void AddTo(DrawList& list) override;

private:
    std::vector<Vec3> _points;
    Owned<Mesh> _mesh;
    Bounds _bounds;
    float _builtWidth = -1;
    bool _isLoopBuilt = false;
};
