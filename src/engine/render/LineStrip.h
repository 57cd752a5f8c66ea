// A flat ribbon through points of the world.
#pragma once
#include <vector>

#include "engine/render/Renderer.h"

class LineStrip final : public Renderer {
public:
    float Width = 1;
    bool IsLoop = false;
    bool FacesCamera = false;  // otherwise the object's forward axis stands upright on it
    FIELDS_OF_DERIVED(LineStrip, Renderer, Width, IsLoop, FacesCamera)

    // The texture is stretched once from the first to the last.
    void SetPoints(std::vector<Vec3> points);
    const std::vector<Vec3>& Points() const { return _points; }

    // What is drawn of it, by shares of its points. A loop may run on over its end.
    void ShowPart(float from, float to) {
        _shownFrom = from;
        _shownTo = to;
    }

    Bounds WorldBounds() const override { return _bounds; }
    void AddTo(DrawList& list) override;

private:
    void Build(Vec3 flat, Vec3 eye);

    std::vector<Vec3> _points;
    Owned<Mesh> _mesh;
    Bounds _bounds;
    Vec3 _builtFlat{0};
    bool _isBuilt = false;
    float _shownFrom = 0, _shownTo = 1;
};
