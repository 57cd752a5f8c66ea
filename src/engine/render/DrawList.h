// What one view shows, sorted for drawing: low queues first, solid things from near to far, others from far to near.
#pragma once
#include <limits>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/render/View.h"

class DrawList {
public:
    explicit DrawList(const View& view) : _view(view) {}
    const View& GetView() const { return _view; }

    void Collect();  // everything in the loaded scenes that the view shows
    // Each sub-mesh with the renderer's material for it.
    void Add(const Renderer& renderer, const Mesh& mesh, const Mat4& toWorld);
    void Sort();
    void Draw(int firstQueue = 0, int endQueue = std::numeric_limits<int>::max()) const;
    bool Uses(PropertyId property) const;  // a shader among them reads it

private:
    struct Entry {
        int queue;
        float order;
        const Renderer* renderer;
        const Mesh* mesh;
        const Material* material;
        int subMesh, pass;
        Mat4 toWorld;
    };
    const View& _view;
    float _distance = 0;
    std::vector<Entry> _entries;
};
