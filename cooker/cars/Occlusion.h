// How much open sky each corner of a part sees between the other parts and the ground.
#pragma once
#include "cooker/cars/CarMesh.h"

namespace cook {

class Occlusion {
public:
    void Add(const CarMesh& mesh);
    void Prepare();
    // One value for each corner of each face: 1 open, 0 closed in.
    std::vector<float> Of(const CarMesh& mesh, int rays = 40) const;

private:
    struct Triangle {
        Vec3 corner, a, b;
    };
    struct Node {
        Bounds bounds;
        int first, count;  // of triangles; or count 0 and the right child in first
    };
    void Split(int first, int count);
    float DistanceToHit(Vec3 origin, Vec3 direction, float reach) const;  // the reach where there is none

    std::vector<Triangle> _triangles;
    std::vector<Node> _nodes;
};

}  // namespace cook
