// What one view shows, sorted for drawing: low queues first, solid things from near to far, others from far to near.
#pragma once
#include <deque>
#include <limits>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/render/Sightlines.h"
#include "engine/render/View.h"

class DrawList {
public:
    explicit DrawList(const View& view) : _view(view) {}
    const View& GetView() const { return _view; }

    void Collect();  // everything in the loaded scenes that the view shows
    // A mesh that no renderer holds, in every view of this frame alone.
    static void AddForFrame(const Mesh& mesh, const Mat4& toWorld, const Material& material,
                            Layer layer = Layer::Default);
    static void EndFrame();
    // Each sub-mesh with the renderer's material for it. Of a mesh in pieces, those that the view shows.
    void Add(const Renderer& renderer, const Mesh& mesh, const Mat4& toWorld);
    void Sort();
    void Draw(int firstQueue = 0, int endQueue = std::numeric_limits<int>::max()) const;
    bool Uses(PropertyId property) const;  // a shader among them reads it

private:
    // Some of the ranges, one after the other.
    struct Ranges {
        std::size_t first = 0, count = 0;
    };
    Ranges PiecesSeen(const Renderer& renderer, const Mesh& mesh, const Mat4& toWorld);
    void AddCloseUp(const CloseShapes& shapes, const CloseUp& closeUp, float share, const Mat4& toWorld);
    Ranges SubMeshOf(const Mesh& mesh, std::size_t number);
    void Add(const Mesh& mesh, Ranges ranges, const Material& material, const Mat4& toWorld, const ShaderValues& values,
             Vec3 lightPlace);

    struct Entry {
        int queue;
        float order;
        const Mesh* mesh;
        const Material* material;
        Ranges ranges;
        int pass;
        const ShaderValues* values;
        Mat4 toWorld;
        Vec3 lightPlace;
    };
    const View& _view;
    Sightlines::View _sight;
    float _distance = 0, _reach = 0;  // of the renderer that adds itself
    std::vector<Entry> _entries;
    std::vector<IndexRange> _ranges;
    std::deque<ShaderValues> _closeUps;
};
