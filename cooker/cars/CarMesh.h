// Collects the triangles of a car part. MeshPacking makes meshes of them.
#pragma once
#include <functional>
#include <span>
#include <vector>

#include "cars/visuals/CarSurface.h"
#include "engine/math/Math.h"

namespace cook {

struct Finish {
    CarSurface surface = CarSurface::Paint;
    Vec3 colour{1};  // linear; paint has none of its own

    bool HasLivery() const { return surface == CarSurface::Paint || surface == CarSurface::Glass; }
};

struct Corner {
    Vec3 position;
    Vec2 metres{0};   // place in its island of the texture
    Vec3 normal{0};   // none: from the faces around it
    float light = 1;  // 0 in the depth of a gap
};

struct Face {
    Corner corners[3];
    Finish finish;
    int island = -1;
    int smoothing = 0;  // normals are shared within a group
};

class CarMesh {
public:
    std::vector<Face> faces;

    // Its own place in the livery's texture; none for what carries no livery.
    int NewIsland(const Finish& finish) { return finish.HasLivery() ? _islands++ : -1; }
    int NewSmoothing() { return ++_smoothings; }
    // Turned round if it does not face outwards, where normals say what that is; else `out` does.
    void Triangle(Corner a, Corner b, Corner c, const Finish& finish, int island, int smoothing);
    void Quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, const Finish& finish, int island,
              int smoothing);

    // A smooth patch. Its front is on the left of u with v upwards, seen from outside, unless flipped.
    void Patch(int columns, int rows, const std::function<Vec3(float u, float v)>& place, const Finish& finish,
               bool isFlipped = false);
    void Box(const Pose& pose, Vec3 halfSize, const Finish& finish, float taper = 1, float bevel = 0);
    // Turns a profile (distance from the axis, place along it) round an axis. Seen with the axis upwards and the
    // profile on its right, the outside lies on the left of the way.
    void Lathe(const Pose& pose, std::span<const Vec2> profile, int sides, const Finish& finish, float from = 0,
               float to = 360, bool isSmooth = true);
    // Outlines in the pose's x and y, raised to `thickness`, with their edges; all but the first are holes.
    void Plate(const Pose& pose, const std::vector<std::vector<Vec2>>& outlines, float thickness, const Finish& finish,
               float bevel = 0, bool hasBack = false);

    void Add(const CarMesh& other);
    void AddMirrored(std::size_t firstFace);  // the faces from there on again, on the other side
    void Transform(std::size_t firstFace, const std::function<Vec3(Vec3)>& move);
    std::size_t Count() const { return faces.size(); }
    Bounds GetBounds() const;

private:
    int _islands = 0, _smoothings = 0;
};

}  // namespace cook
